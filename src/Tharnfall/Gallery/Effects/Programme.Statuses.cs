using System.Numerics;
using Engine;
using Tharn.Common;
using Tharn.Content;
using Tharn.Settings.FactionMechanic;
using Tharn.Sim.Systems;

namespace Tharnfall.Gallery;

internal sealed partial class Programme
{
    /// <summary>Low enough for armour to protect.</summary>
    private const float Wounded = 0.25f;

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
        var healing = See("flash", flashes?.HealPrefab, 0.3);
        yield return Afflict("status-heal", CreatureWith<FactionMechanicForceProtectionSettings>(), EffectType.HealOverTime, healing, 5)
            with
        { Health = Wounded };
        yield return Afflict("status-heal-carapace", CreatureWith<FactionMechanicCarapaceSettings>(), EffectType.HealOverTime, healing, 5)
            with
        { Health = Wounded };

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
            See("flash", fx.MarkApplication.PrefabName, 0.15), See("target", fx.MarkTarget.PrefabName, 1),
            See("source", fx.MarkSource.PrefabName, 1),
        ]),
        Mechanic<FactionMechanicArmorSettings>("regen", fx => [See("lasting", fx.HealthRegen.PrefabName, 1.5)], _ => true)
            with { Health = Wounded },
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
        if (id == 0) return Unplayable("faction-" + name);
        return new Act("faction-" + name, id, Fight, sights(_db.GetFactionFx(id) ?? new())) { Distance = 12 };

        void Fight(Duel duel) => duel.Own.Input.FireButtonPressed = duel.Enemy.Input.FireButtonPressed = isEnough?.Invoke(duel) != true;
    }
}
