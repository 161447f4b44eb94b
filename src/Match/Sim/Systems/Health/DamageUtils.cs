using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>
/// The only way to hurt or heal somebody: every hit and every heal of any origin is booked here and resolved later in the tick.
/// </summary>
public static class DamageUtils
{
    private const DamageFlags ProtectiveMechanicMask = DamageFlags.ForceProtection;

    /// <summary>Books a hit of <paramref name="delay"/> ticks from now; hits of one tick, target, type and ability merge.</summary>
    public static Damage CreateDamage(
        GameState state, uint sourceId, uint targetId, float amount, int damageTypeIndex, uint abilityId, int delay)
    {
        var world = state.WorldState;
        var list = (delay < 1 ? world.OutgoingDamage : world.OutgoingDamageDelayed).Insert(sourceId);

        // A hit on a weak spot is booked on its owner.
        var weakSpotId = 0u;
        if (world.TharnWeakSpot[targetId] is { } weakSpot) (weakSpotId, targetId) = (targetId, weakSpot.AvatarId);
        else if (world.TowerWeakSpot[targetId] is { } towerSpot) (weakSpotId, targetId) = (targetId, towerSpot.TowerId);

        var tick = state.Time + delay;
        for (var i = 0; i < list.Count; i++)
        {
            var booked = list.CmpAt(i);
            if (booked.Tick != tick || booked.TargetId != targetId || booked.DamageTypeIndex != damageTypeIndex
                || booked.AbilityId != abilityId || booked.WeakSpotId != weakSpotId)
            {
                continue;
            }

            booked.Amount += amount;
            booked.HitCount++;
            return booked;
        }

        var damage = list.Add();
        damage.Amount = amount;
        damage.DamageTypeIndex = damageTypeIndex;
        damage.AbilityId = abilityId;
        damage.HitCount = 1;
        damage.TargetId = targetId;
        damage.Tick = tick;
        damage.WeakSpotId = weakSpotId;
        return damage;
    }

    public static Heal CreateHeal(GameState state, uint sourceId, uint targetId, float amount, HealType type, uint abilityId, int delay)
    {
        var list = (delay < 1 ? state.WorldState.IncomingHealing : state.WorldState.IncomingHealingDelayed).Insert(targetId);
        var tick = state.Time + delay;
        for (var i = 0; i < list.Count; i++)
        {
            var booked = list.CmpAt(i);
            if (booked.Tick != tick || booked.Source != sourceId || booked.Type != type || booked.AbilityId != abilityId) continue;
            booked.Amount += amount;
            return booked;
        }

        var heal = list.Add();
        heal.Amount = amount;
        heal.Source = sourceId;
        heal.Tick = tick;
        heal.Type = type;
        heal.AbilityId = abilityId;
        return heal;
    }

    /// <summary>Which protection the hit met: none, armour, carapace or force protection.</summary>
    public static DamageFlags GetProtectiveMechanic(DamageFlags flags) => flags & ProtectiveMechanicMask;

    public static bool IsProtectiveMechanic(DamageFlags flags) => GetProtectiveMechanic(flags) != 0;

    public static string GetProtectiveMechanicString(DamageFlags flags) => GetProtectiveMechanic(flags) switch
    {
        DamageFlags.Armor => "armor",
        DamageFlags.Carapace => "carapace",
        DamageFlags.ForceProtection => "force_protection",
        _ => "",
    };

    /// <summary>How the victim's display shows the hit.</summary>
    public static IncomingDamageType ToIncomingDamageType(DamageFlags flags) => flags switch
    {
        DamageFlags.WeakMark or DamageFlags.WeakCritical or DamageFlags.WeakRage => IncomingDamageType.Weak,
        DamageFlags.StrongRage or DamageFlags.StrongMark or DamageFlags.StrongCritical => IncomingDamageType.Strong,
        _ => IncomingDamageType.Regular,
    };
}

public enum IncomingDamageType
{
    Regular = 0,
    Weak = 1,
    Strong = 2,
}
