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

    /// <summary>Low enough for armour to protect.</summary>
    private const float Wounded = 0.25f;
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
            AbilityType.Charge or AbilityType.Bite or AbilityType.Haste => (0.4, 24),
            AbilityType.Blink => (0.15, 20),
            AbilityType.Artillery or AbilityType.Sniper => (0.25, 14),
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
            var isThere = way.Length() < 8;
            user.Use(type);
            if (isThere && type == AbilityType.Charge) user.Stumble();
            if (type is not (AbilityType.Bite or AbilityType.Charge or AbilityType.Haste or AbilityType.Blink)) return;
            // Past the victim, so that the camera does not swing round on arrival.
            if (duel.Seconds < 0.1) user.Input.LookPoint = victim.Chest + (way * 0.5f);
            user.Input.MoveDirection = isThere ? default : new Vector2(way.X, way.Z);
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
            if (fx is not { Prefab: "" }) yield return Afflict("status-" + NameOf(type), id, type, See("lasting", fx?.Prefab, 1.5));
        }

        var veil = new Sight("lasting", null, 1) { IsThere = IsEnemyHidden };
        yield return Afflict("status-invisibility", creatures[0], EffectType.Invisibility, veil);
        yield return new Act("status-hidden-in-bush", creatures[0], static _ => { }, veil) { Prepare = WalkIntoBushes };

        var flashes = _db.GetEffectFx(creatures[0])?.EffectApplicationFx;
        yield return Afflict("status-gain", creatures[0], EffectType.DamageBoost, See("flash", flashes?.PositivePrefab, 0.2));
        yield return Afflict("status-loss", creatures[0], EffectType.Slow, See("flash", flashes?.NegativePrefab, 0.2));
        // Who has a carapace is healed there, and is never wounded.
        var patient = CreatureWith<FactionMechanicForceProtectionSettings>();
        yield return Afflict("status-heal", patient, EffectType.HealOverTime, See("flash", flashes?.HealPrefab, 0.3), 5) with { Health = Wounded };

        static bool IsEnemyHidden(Duel duel) => !AvatarHelpers.IsVisibleByEnemy(duel.Shown.Model.GameState, duel.Own.Id, duel.Enemy.Id);
    }

    private static void WalkIntoBushes(Duel duel)
    {
        var bushes = duel.Game.World.Map!.Bushes;
        var own = ((Component)bushes[0]).Transform.Position;
        duel.Own.Stand(own, Vector3.Zero);
        duel.Enemy.Stand(((Component)bushes[^1]).Transform.Position, Vector3.Zero);
        duel.Outlook = (own + new Vector3(5, 6, -8), own + Vector3.UnitY);
    }

    private static Act Afflict(string name, int id, EffectType type, Sight sight, float strength = 0)
    {
        var hasBegun = false;
        return new Act(name, id, Begin, sight) { Distance = 12 };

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
        Mechanic<FactionMechanicArmorSettings>("regen", fx => [See("lasting", fx.HealthRegen.PrefabName, 1.5)], _ => true) with { Health = Wounded },
        Mechanic<FactionMechanicArmorSettings>("armor", fx => [See("hit", fx.ArmorHit.FxId, 0.08)]) with { Health = Wounded },
        Mechanic<FactionMechanicCarapaceSettings>("carapace", fx => [See("hit", fx.CarapaceHit.FxId, 0.08)]),
        Mechanic<FactionMechanicForceProtectionSettings>("force", fx => [See("hit", fx.ForceProtectionHit.FxId, 0.08)]),
    ];

    /// <summary>0 where none has it.</summary>
    private int CreatureWith<TPart>() =>
        Creatures.FirstOrDefault(id => _db.GetFaction(id)?.LogicSettings?.GetAllSettings().OfType<TPart>().Any() == true);

    private static bool IsRaging(Duel duel) => duel.Game.CurrentGameState.WorldState.Rage[duel.Own.Id] is { IsActive: true };

    /// <summary>Both fire at each other, until they have done enough.</summary>
    private Act Mechanic<TPart>(string name, Func<FactionFxSettings, Sight[]> sights, Func<Duel, bool>? isEnough = null)
    {
        var id = CreatureWith<TPart>();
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
