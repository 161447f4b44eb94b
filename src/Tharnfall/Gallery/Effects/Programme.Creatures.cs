using System.Numerics;
using Client.Battle;
using Engine;
using Tharn.Common;
using Tharn.Content;
using Tharn.Settings.FactionMechanic;
using Tharn.Sim.Systems;

namespace Tharnfall.Gallery;

internal sealed partial class Programme
{
    private const float Near = 9;
    private const string CellBlast = "cell_blast.prefab";

    private IEnumerable<Act> Abilities() => Enum.GetValues<AbilityType>().Where(type => type != AbilityType.None).SelectMany(Ability);

    private IEnumerable<Act> Ability(AbilityType type)
    {
        var name = "ability-" + NameOf(type);
        var owner = theatre.Content.Game.Catalog.Tharns.FirstOrDefault(
            creature => creature.Abilities.Any(ability => _db.GetAbilitySettings(ability.AbilityDbId)?.Type == type));
        if (owner is null) return [Unplayable(name)];

        var id = owner.TharnDbId;
        var stages = _db.GetAbilityFx(id)?.Stages.Where(fx => fx.AbilityType == type) ?? [];
        var (seconds, distance) = type switch
        {
            AbilityType.Pterodactyls => (3.2, 26),
            AbilityType.Roar => (1.2, 18),
            AbilityType.Charge or AbilityType.Bite or AbilityType.Haste => (0.4, 22),
            AbilityType.Blink => (0.15, 20),
            AbilityType.Artillery or AbilityType.Sniper => (1.4, 14),
            AbilityType.TailSweep => (0.2, Near),
            _ => (0.2, 16),
        };
        List<Sight> sights = [.. stages.Select(fx => See(NameOf(fx.AbilityStage), fx.Prefab, fx.AbilityStage == AbilityStage.FirstStage ? seconds : 0.17))];
        // The strike's own template draws only its flock.
        if (type == AbilityType.Pterodactyls && sights is [var strike]) sights.Add(strike with { Name = "rays", Seconds = 0.5 });
        if (sights.Count == 0) sights.Add(new Sight("stage", null, 0));
        if (type == AbilityType.SummonShield) sights.Add(See("summon", _db.GetSummonSettings(SummonType.Shield)?.RenderPrefabName, 1));
        Sight[] aids = type == AbilityType.Bite ? [See("sector", SectorViewUpdater.FileName, 0.25)] : [];
        return
        [
            new Act(name + "-own", id, duel => Attack(duel.Own, duel.Enemy, duel), [.. sights, .. aids]) { Seat = Seat.Player, Distance = distance },
            new Act(name + "-enemy", id, duel => Attack(duel.Enemy, duel.Own, duel), [.. sights]) { Distance = distance },
        ];

        void Attack(Puppet user, Puppet victim, Duel duel)
        {
            var way = victim.Position - user.Position;
            var isThere = way.Length() < 7;
            // A charge ends with a second press.
            user.Use(type, isThere && type == AbilityType.Charge ? AbilityStage.FirstStage : AbilityStage.Idle);
            if (duel.Seconds < 0.1) user.Input.LookPoint = victim.Chest + (way * 0.5f);
            var runs = type is AbilityType.Bite or AbilityType.Charge or AbilityType.Haste && !isThere;
            user.Input.MoveDirection = runs ? new Vector2(way.X, way.Z) : default;
        }
    }

    /// <summary>On both sides at once. An entry without a template says that the effect is not meant to be seen by itself.</summary>
    private IEnumerable<Act> Statuses()
    {
        var creatures = Creatures.ToArray();
        foreach (var type in Enum.GetValues<EffectType>())
        {
            // Bodies of all shapes take turns.
            var id = creatures[(int)type % creatures.Length];
            var fx = _db.GetEffectFx(id)?.Find(type);
            var isVeil = type is EffectType.Invisibility or EffectType.HiddenInBush;
            if (fx is { Prefab: "" } && !isVeil) continue;
            var sight = isVeil ? new Sight("lasting", null, 1) { IsThere = IsEnemyHidden } : See("lasting", fx?.Prefab, 1.5);
            yield return Afflict("status-" + NameOf(type), id, type, sight) with { Distance = isVeil ? 22 : 11 };
        }

        var flashes = _db.GetEffectFx(creatures[0])?.EffectApplicationFx;
        yield return Afflict("status-gain", creatures[0], EffectType.DamageBoost, See("flash", flashes?.PositivePrefab, 0.2));
        yield return Afflict("status-loss", creatures[0], EffectType.Slow, See("flash", flashes?.NegativePrefab, 0.2));
        yield return Afflict("status-heal", creatures[0], EffectType.HealOverTime, See("flash", flashes?.HealPrefab, 0.4), 5);

        static bool IsEnemyHidden(Duel duel) => !AvatarHelpers.IsVisibleByEnemy(duel.Shown.Model.GameState, duel.Own.Id, duel.Enemy.Id);
    }

    private static Act Afflict(string name, int id, EffectType type, Sight sight, float strength = 0)
    {
        var hasBegun = false;
        return new Act(name, id, Begin, sight) { Distance = 11 };

        void Begin(Duel duel)
        {
            if (hasBegun) return;
            hasBegun = true;
            duel.Own.Suffer(type, strength);
            duel.Enemy.Suffer(type, strength);
        }
    }

    private IEnumerable<Act> Factions() =>
    [
        Mechanic<FactionMechanicRageSettings>("rage", fx => [See("lasting", fx.Rage.PrefabName, 1)], IsRaging),
        Mechanic<FactionMechanicMarkSettings>("mark", fx =>
        [
            See("flash", fx.MarkApplication.PrefabName, 0.15), See("target", fx.MarkTarget.PrefabName, 1), See("source", fx.MarkSource.PrefabName, 1),
        ]),
        Mechanic<FactionMechanicArmorSettings>("regen", fx => [See("lasting", fx.HealthRegen.PrefabName, 1.5)], _ => true),
        Mechanic<FactionMechanicArmorSettings>("armor", fx => [See("hit", fx.ArmorHit.FxId, 0.08)]),
        Mechanic<FactionMechanicCarapaceSettings>("carapace", fx => [See("hit", fx.CarapaceHit.FxId, 0.08)]),
        Mechanic<FactionMechanicForceProtectionSettings>("force", fx => [See("hit", fx.ForceProtectionHit.FxId, 0.08)]),
    ];

    private static bool IsRaging(Duel duel) => duel.Game.CurrentGameState.WorldState.Rage[duel.Own.Id] is { IsActive: true };

    /// <summary>Both fire at each other, until they have done enough.</summary>
    private Act Mechanic<TPart>(string name, Func<FactionFxSettings, Sight[]> sights, Func<Duel, bool>? isEnough = null)
    {
        var id = Creatures.FirstOrDefault(id => _db.GetFaction(id)?.LogicSettings?.GetAllSettings().OfType<TPart>().Any() == true);
        return id == 0 ? Unplayable("faction-" + name) : new Act("faction-" + name, id, Fight, sights(_db.GetFactionFx(id) ?? new())) { Distance = 12 };

        void Fight(Duel duel) => duel.Own.Input.FireButtonPressed = duel.Enemy.Input.FireButtonPressed = isEnough?.Invoke(duel) != true;
    }

    private IEnumerable<Act> Bodies()
    {
        var (light, heavy) = (Creatures.First(), Creatures.Last());
        yield return new Act("body-light", light, Walk, See("step", BodyFxView.LightStep, 0.4));
        yield return new Act("body-heavy", heavy, Walk, See("step", BodyFxView.HeavyStep, 0.4));
        yield return new Act("body", light, ComeAndGo, See("fall", BodyFxView.Fall, 0.3), See("arrival", BodyFxView.Arrival, 0.3));
        yield return new Act("tower-cell", light, BreakCell, See("blast", CellBlast, 0.25)) { Prepare = WalkToTower };
        yield return new Act("ability", light, static _ => { }, See("target", AbilityTargetUpdater.FileName, 0.2)) { Prepare = MarkEnemy };

        static void Walk(Duel duel) => duel.Own.Input.MoveDirection = Vector2.UnitX;

        static void BreakCell(Duel duel)
        {
            var state = duel.Game.CurrentGameState.WorldState;
            foreach (var cell in state.TowerWeakSpot.Ids)
            {
                if (duel.Seconds > 0.5 && state.Health[cell] is { CurrentHealth: > 0 } health)
                    DamageUtils.CreateDamage(duel.Game.CurrentGameState, duel.Enemy.Id, cell, health.MaxHealth, 0, 0, 0);
            }
        }

        static void ComeAndGo(Duel duel)
        {
            if (duel.Seconds < 0.1) duel.Game.CheatHandler.Kill(duel.Enemy.Id, CheatKillCommandType.Self);
            else duel.Enemy.Spawn();
            if (duel.Game.CurrentGameState.WorldState.BlockedTransform[duel.Enemy.Id] is { } place)
                duel.Outlook = (place.Position + (Rotations.Forward(place.Rotation) * 10) + new Vector3(0, 5, 0), place.Position + new Vector3(0, 2, 0));
        }
    }

    /// <summary>No ability asks for these markers yet, so the tour does.</summary>
    private void MarkEnemy(Duel duel)
    {
        var markers = new AbilityTargetUpdater(theatre.Library.Load<SceneObject>(AbilityTargetUpdater.FileName));
        markers.Init();
        markers.ShowTarget(duel.Game.CurrentGameState, duel.Enemy.Id);
        duel.Props.Add(markers);
    }
}
