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
        to.WeaponHitCountdownPerk.Update(from.WeaponHitCountdownPerk, avatarId);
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
        stale.WeaponHitCountdownPerk.Update(newest.WeaponHitCountdownPerk, avatarId);
    }

    private static void CopyCommon(TableSet from, TableSet to, uint avatarId)
    {
        to.NextId = Math.Max(from.NextId, to.NextId);
        to.Movement.Update(from.Movement, avatarId);
        to.CTransform.Update(from.CTransform, avatarId);
        CopyAbilities(from, to, avatarId);
        CopyWeapons(from, to, avatarId);
        to.ExplodingLaser.Update(from.ExplodingLaser, avatarId);
        to.RapidFirePerk.Update(from.RapidFirePerk, avatarId);
        to.WeaponCharge.Update(from.WeaponCharge, avatarId);
        to.DamageModifierByCharge.Update(from.DamageModifierByCharge, avatarId);
    }

    private static void CopyAbilities(TableSet from, TableSet to, uint avatarId)
    {
        foreach (var (id, ability) in from.Ability)
        {
            if (ability.AvatarId != avatarId) continue;
            to.Ability.Update(from.Ability, id);
            to.ChargeAbility.Update(from.ChargeAbility, id);
            to.BlinkAbility.Update(from.BlinkAbility, id);
        }
    }

    private static void CopyWeapons(TableSet from, TableSet to, uint avatarId)
    {
        foreach (var (id, weapon) in from.Weapon)
        {
            if (weapon.OwnerId != avatarId || to.Weapon[id] is null) continue;
            to.WeaponShot.Update(from.WeaponShot, id);
            to.WeaponTransform.Update(from.WeaponTransform, id);
            to.WeaponCharge.Update(from.WeaponCharge, id);
            to.DamageModifierByCharge.Update(from.DamageModifierByCharge, id);
            to.Laser.Update(from.Laser, id);
        }
    }

    /// <summary>The client's predicted effects in place of the server's, each until its later end; the others stay.</summary>
    private static void MergeEffects(TableSet client, TableSet server, uint avatarId)
    {
        if (client.EffectList[avatarId] is not { } from || server.EffectList[avatarId] is not { } to) return;
        for (var i = to.Count - 1; i >= 0; i--)
        {
            var effect = to.CmpAt(i);
            if (!EffectUtils.IsPredicted(effect.Type)) continue;

            // Others prolong what they do to the player by doing it again, which only the server knows.
            if (EffectUtils.FindEffect(from, effect.EffectRulesId) is { } known) known.EndTick = Math.Max(known.EndTick, effect.EndTick);
            to.DeleteAt(i);
        }

        foreach (var effect in from)
        {
            if (EffectUtils.IsPredicted(effect.Type)) to.Add().CopyFrom(effect);
        }

        server.KnockBackEffect.Replace(client.KnockBackEffect, avatarId);
    }

    private static void CopyEffects(TableSet from, TableSet to, uint avatarId)
    {
        if (from.EffectList[avatarId] is not { } source || to.EffectList[avatarId] is not { } target) return;
        TableSet.CopyEffectList(target, source);
        to.KnockBackEffect.Replace(from.KnockBackEffect, avatarId);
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
        foreach (var (id, modifiers) in from.EffectModifiers)
        {
            if (to[id] is not null) to.EffectModifiers.Insert(id).CopyFrom(modifiers);
        }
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
