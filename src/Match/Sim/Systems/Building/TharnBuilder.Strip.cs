/*
 * Removes a creature's rows from the world so that the same avatar can get another one. Strip
 * deletes what is keyed by the avatar itself, and its helpers scan for weak spots, weapons and
 * abilities, which are entities of their own that point back to the avatar. It also clears entries
 * about this avatar from lists that others hold. The slots are left alone, so PreBuild and
 * PostBuild find the same reserved ids again.
 */
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

public sealed partial class TharnBuilder
{
    /// <summary>Takes the creature off the avatar. Client, team, statistics, input, histories and spawn lists stay.</summary>
    public void Strip(GameState gs, Entity entity)
    {
        var world = gs.WorldState;
        var avatarId = entity.Id;
        Delete(avatarId, world.CTransform, world.Movement, world.TharnDimensions, world.AimAssist);
        StripWeakSpots(world, avatarId);
        Delete(
            avatarId, world.Combat, world.HealingAreaTimer, world.Health, world.IncomingDamageList, world.OutgoingDamage,
            world.OutgoingDamageDelayed, world.IncomingHealing, world.IncomingHealingDelayed, world.AssistList, world.EffectList,
            world.EffectModifiers, world.DelayedEffectList, world.KnockBackEffect);
        StripWeapons(world, avatarId);
        StripAbilities(world, avatarId);

        foreach (var flags in world.TokensForContestTowerFlags.Values)
        {
            // Backwards, because DeleteAt shifts the later entries down and a forward loop would
            // skip the one after each deletion.
            for (var i = flags.Count - 1; i >= 0; i--)
            {
                if (flags.CmpAt(i).PlayerId == avatarId) flags.DeleteAt(i);
            }
        }

        // The next creature begins without what this one has suffered.
        foreach (var counters in world.MarkDamageCounterList.Values)
        {
            // These lists can belong to other avatars, so only the entries that name this one as
            // target go. The avatar's own list is deleted whole below.
            for (var i = counters.Count - 1; i >= 0; i--)
            {
                if (counters.CmpAt(i).TargetId == avatarId) counters.DeleteAt(i);
            }
        }

        Delete(
            avatarId, world.MarkOwner, world.MarkDamageCounterList, world.Armor, world.HealthRegen, world.Rage, world.Carapace,
            world.CarapaceRegen, world.ForceProtection);
    }

    /// <summary>
    /// Weak spots get fresh ids at each spawn and no slot records them, so their AvatarId is the
    /// only way to find them. Running backwards lets rows be deleted during the scan.
    /// </summary>
    private static void StripWeakSpots(TableSet world, uint avatarId)
    {
        for (var i = world.TharnWeakSpot.Count - 1; i >= 0; i--)
        {
            var (id, spot) = world.TharnWeakSpot.At(i);
            if (spot.AvatarId != avatarId) continue;
            Delete(id, world.TharnWeakSpot, world.Combat, world.Health, world.HealthRegen, world.TeamRef, world.AimAssist);
        }
    }

    private static void StripWeapons(TableSet world, uint avatarId)
    {
        for (var i = world.Weapon.Count - 1; i >= 0; i--)
        {
            var (id, weapon) = world.Weapon.At(i);
            if (weapon.OwnerId != avatarId) continue;
            Delete(
                id, world.Weapon, world.WeaponShot, world.WeaponShotMods, world.WeaponTransform, world.Laser, world.WeaponSawBlade,
                world.WeaponCharge, world.DamageModifierByCharge);
        }

        // WeaponCharge and its damage modifier are deleted here as well as per weapon, because a
        // shared pool lies on the avatar and a separate one on the weapon.
        Delete(
            avatarId, world.MineList, world.ExplodingLaser, world.WeaponStacks, world.WeaponEffect, world.WeaponCharge,
            world.DamageModifierByCharge, world.CriticalRoll);
    }

    /// <summary>
    /// Two directions are cleared: the hits collected by this avatar's abilities go with the
    /// abilities, and then hits of the remaining abilities lose the entries that target this
    /// avatar.
    /// </summary>
    private static void StripAbilities(TableSet world, uint avatarId)
    {
        for (var i = world.Ability.Count - 1; i >= 0; i--)
        {
            var (id, ability) = world.Ability.At(i);
            if (ability.AvatarId != avatarId) continue;
            Delete(
                id, world.Ability, world.AbilityHits, world.ChargeAbility, world.BlinkAbility, world.SwarmTransform, world.CriticalRoll);
        }

        // Only the inner lists change, not the table being enumerated.
        foreach (var hits in world.AbilityHits.Values)
        {
            for (var i = hits.Count - 1; i >= 0; i--)
            {
                if (hits.CmpAt(i).TargetId == avatarId) hits.DeleteAt(i);
            }
        }
    }

    /// <summary>
    /// Expects tables that share the same id as key. Callers pass tables in which the creature may
    /// have no row, for instance Armor or Rage.
    /// </summary>
    private static void Delete(uint id, params ReadOnlySpan<ITable> tables)
    {
        foreach (var table in tables) table.Delete(id);
    }
}
