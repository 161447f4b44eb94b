using Tharn.Common.WorldState;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net.Prediction;

/// <summary>
/// Which data of a state are the client's own. They go from one predicted state to the next, over what the server says of them; everything
/// else is always the server's.
/// </summary>
public static class LocalGamestateCopier
{
    /// <summary>Lays the player's predicted data over a fresh server state.</summary>
    public static void CopyPrediction(GameState fromClientState, GameState toServerState, uint avatarId)
    {
        var (from, to) = (fromClientState.WorldState, toServerState.WorldState);
        CopyCommon(from, to, avatarId);
        MergeEffects(from, to, avatarId);
        CopyHits(from, to);
        CopyShots(from, to);
        CopyMines(from, to, avatarId);
        WeaponHitCountdownPerk.CopyWeaponHitCountdownPerkPassive(from, to, avatarId);
        CopyEffectModifiers(from, to);
        CopySawBlades(from, to, avatarId);
    }

    /// <summary>
    /// Corrects an old predicted state by the server's state of the same tick. What only the client counts stays as it counted it last:
    /// otherwise it would fire every shot again.
    /// </summary>
    public static void RollbackPrediction(
        GameState fromCorrectServerState, GameState toIncorrectClientState, GameState lastPredictedState, uint avatarId)
    {
        var (server, stale, newest) = (fromCorrectServerState.WorldState, toIncorrectClientState.WorldState, lastPredictedState.WorldState);
        CopyCommon(server, stale, avatarId);
        CopyShots(newest, stale);
        CopyMines(newest, stale, avatarId);
        CopyEffects(server, stale, avatarId);
        RollbackRapidShotPassive(newest, stale, avatarId);
        WeaponHitCountdownPerk.CopyWeaponHitCountdownPerkPassive(newest, stale, avatarId);
    }

    private static void CopyCommon(TableSet from, TableSet to, uint avatarId)
    {
        to.NextId = Math.Max(from.NextId, to.NextId);
        Movement.CopyMovementPassive(from, to, avatarId);
        CTransform.CopyCTransformPassive(from, to, avatarId);
        CopyAbilities(from, to, avatarId);
        CopyWeapons(from, to, avatarId);
        ExplodingLaser.CopyExplodingLaserPassive(from, to, avatarId);
        RapidFirePerk.CopyRapidFirePerkPassive(from, to, avatarId);
        WeaponCharge.CopyWeaponChargePassive(from, to, avatarId);
        DamageModifierByCharge.CopyDamageModifierByChargePassive(from, to, avatarId);
    }

    private static void CopyAbilities(TableSet from, TableSet to, uint avatarId)
    {
        foreach (var (id, ability) in from.Ability)
        {
            if (ability.AvatarId != avatarId) continue;
            Ability.CopyAbilityPassive(from, to, id);
            ChargeAbility.CopyChargeAbilityPassive(from, to, id);
            BlinkAbility.CopyBlinkAbilityPassive(from, to, id);
        }
    }

    private static void CopyWeapons(TableSet from, TableSet to, uint avatarId)
    {
        foreach (var (id, weapon) in from.Weapon)
        {
            if (weapon.OwnerId != avatarId || to.Weapon[id] is null) continue;
            WeaponShot.CopyWeaponShotPassive(from, to, id);
            WeaponTransform.CopyWeaponTransformPassive(from, to, id);
            WeaponCharge.CopyWeaponChargePassive(from, to, id);
            DamageModifierByCharge.CopyDamageModifierByChargePassive(from, to, id);
            Laser.CopyLaserPassive(from, to, id);
        }
    }

    /// <summary>The client's predicted effects in place of the server's; the others stay.</summary>
    private static void MergeEffects(TableSet client, TableSet server, uint avatarId)
    {
        if (client.EffectList[avatarId] is not { } from || server.EffectList[avatarId] is not { } to) return;
        for (var i = to.Count - 1; i >= 0; i--)
        {
            if (EffectUtils.IsPredicted(to.CmpAt(i).Type)) to.DeleteAt(i);
        }

        foreach (var effect in from)
        {
            if (EffectUtils.IsPredicted(effect.Type)) to.Add().CopyFrom(effect);
        }

        KnockBackEffect.CopyKnockBackEffect(client, server, avatarId);
    }

    private static void CopyEffects(TableSet from, TableSet to, uint avatarId)
    {
        if (from.EffectList[avatarId] is not { } source || to.EffectList[avatarId] is not { } target) return;
        TableSet.CopyEffectList(target, source);
        KnockBackEffect.CopyKnockBackEffect(from, to, avatarId);
    }

    /// <summary>Whom abilities have hit is never sent.</summary>
    private static void CopyHits(TableSet from, TableSet to)
    {
        for (var i = 0; i < from.AbilityHits.Count; i++)
        {
            var (id, hits) = from.AbilityHits.At(i);
            if (to.Ability[id] is not null) TableSet.CopyAbilityHits(to.AbilityHits.Insert(id), hits);
        }
    }

    private static void CopyShots(TableSet from, TableSet to)
    {
        foreach (var (id, shot) in from.WeaponShot)
        {
            if (to.WeaponShot[id] is { } target) target.ShotsHandled = shot.ShotsHandled;
        }
    }

    private static void CopyMines(TableSet from, TableSet to, uint avatarId)
    {
        if (from.MineList[avatarId] is { } source && to.MineList[avatarId] is { } target) TableSet.CopyMineList(target, source);
    }

    /// <summary>Never sent: each side works them out from the effects.</summary>
    private static void CopyEffectModifiers(TableSet from, TableSet to)
    {
        foreach (var id in from.EffectModifiers.ComponentIds) EffectModifiers.CopyEffectModifiers(from, to, id);
    }

    private static void CopySawBlades(TableSet from, TableSet to, uint avatarId)
    {
        foreach (var (id, blade) in from.WeaponSawBlade)
        {
            if (to.WeaponSawBlade[id] is not { } target) continue;
            target.SawProjectileId = blade.SawProjectileId;
            if (from.Weapon[id]?.OwnerId == avatarId) target.IsActive = blade.IsActive;
        }
    }

    private static void RollbackRapidShotPassive(TableSet newest, TableSet stale, uint avatarId)
    {
        if (newest.RapidFirePerk[avatarId] is { } source && stale.RapidFirePerk[avatarId] is { } target) target.HitCount = source.HitCount;
    }
}
