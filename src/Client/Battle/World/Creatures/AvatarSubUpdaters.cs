/*
 * Carries the state of a player's model over to the shown body, with one small updater per
 * concern. They all expect data.Body to be set. To notice changes, some remember the previous
 * update: ability stages by ability id, shots and health by avatar index. The arrays therefore
 * need a bodyCount above the highest AvatarIndex in use.
 */
using System.Numerics;
using Engine;
using Tharn.Common;
using Tharn.Net.Gameplay;

namespace Client.Battle;

/// <summary>Tells a body's animator what the creature does.</summary>
internal sealed class AvatarAnimationUpdater
{
    private readonly int _speed = NameId.Of("Speed");
    private readonly int _death = NameId.Of("Death");
    /// <summary>
    /// The order must follow AbilityStage from FirstStageCharge on, because OnUpdate adds the index
    /// to that value.
    /// </summary>
    private readonly int[] _stages =
    [
        NameId.Of("AbilityFirstStageCharge"), NameId.Of("AbilityFirstStage"), NameId.Of("AbilitySecondStageCharge"), NameId.Of("AbilitySecondStage"),
    ];

    private readonly Dictionary<uint, AbilityStage> _lastStages = new(1024);

    public void OnUpdate(GameStateModel gsm, in PlayerModel player, in TharnBodyData data)
    {
        if (data.Body!.Animator is { } animator)
        {
            if (player.Abilities is { Count: > 0 } abilities)
            {
                var stage = abilities[0].Stage;
                // At most one flag is true. Stage FirstStageCharge + 2 sets only
                // AbilitySecondStageCharge, and a stage outside these four clears them all.
                for (var index = 0; index < _stages.Length; index++) animator.SetBool(_stages[index], stage == AbilityStage.FirstStageCharge + index);
            }

            // Height is left out, so falling doesn't look like running: a velocity of (3, 5, 4)
            // gives a speed of 5.
            animator.SetFloat(_speed, new Vector2(player.Velocity.X, player.Velocity.Z).Length());
        }

        // Stands outside the animator check, so abilities are also shown on a body without an
        // animator. Unlike the flags above, it looks at all abilities and not just the first.
        ShowNewStages(gsm, player, data);
        data.Body.UpdateAnimation();
    }

    /// <summary>The animator may have been off while nobody saw the body, and all of the body while it looked through its scope.</summary>
    public void OnDeath(in TharnBodyData data)
    {
        data.Body!.SetZoomed(false);
        data.Body.SetAnimatorActive(true);
        data.Body.Animator?.SetTrigger(_death);
    }

    private void ShowNewStages(GameStateModel gsm, in PlayerModel player, in TharnBodyData data)
    {
        var abilities = player.Abilities;
        for (var index = 0; index < abilities.Count; index++)
        {
            ref var ability = ref abilities[index];
            // An unknown ability leaves the enum's default in before, so one that starts in that
            // stage counts as unchanged.
            _lastStages.TryGetValue(ability.AbilityId, out var before);
            if (before == ability.Stage) continue;
            // Charge stages and the rest are stored too. That is why an ability that returns to
            // FirstStage later is shown again.
            _lastStages[ability.AbilityId] = ability.Stage;
            if (ability.Stage is AbilityStage.FirstStage or AbilityStage.SecondStage && gsm.GameState.RuleBook.AbilityRules[ability.RulesId] is { } rules)
                data.Body!.GetComponent<TharnMotion>()?.ShowAbility(rules.Type);
        }
    }
}

/// <summary>Turns the weapons, and lets them kick.</summary>
internal sealed class AvatarGunsUpdater(int bodyCount)
{
    /// <summary>
    /// Total shots of all handled weapons at the last update, by avatar index.
    /// </summary>
    private readonly int[] _shots = new int[bodyCount];

    public void OnUpdate(GameStateModel gsm, in PlayerModel player, in TharnBodyData data)
    {
        var weapons = player.Weapons;
        var motion = data.Body!.GetComponent<TharnMotion>();
        var shots = 0;
        for (var index = 0; index < Math.Min(weapons.Count, data.Weapons.Count); index++)
        {
            ref var weapon = ref weapons[index];
            var behaviour = data.Weapons[index];
            var isVisible = player.Visibility == PlayerVisibility.Visible;
            behaviour.SetVisibility(isVisible);
            // Counted before the visibility check, so shots fired while hidden don't cause a late
            // kick when the creature appears.
            shots += gsm.GameState.WorldState.WeaponShot[weapon.WeaponId]?.ShotsFired ?? 0;
            if (!isVisible || behaviour.MountPoint is not { } mount) continue;
            if (weapon.CanShoot) mount.SetRotation(weapon.LeverAngleY, weapon.GunAngleX);
            else mount.ResetRotation();
            // Only the first weapon steers the body's aim; the others just turn their own mounts.
            if (index > 0) continue;
            // Pitch changes its sign for the body: a GunAngleX of 10 degrees becomes -10, about
            // -0.175 radians. A weapon that can't shoot aims straight ahead.
            var (yaw, pitch) = weapon.CanShoot ? (weapon.LeverAngleY, -weapon.GunAngleX) : (0, 0);
            motion?.Aim(yaw * Vectors.RadiansPerDegree, pitch * Vectors.RadiansPerDegree);
        }

        // Any rise gives one kick, so going from 5 to 8 shots kicks once. A lower total just
        // becomes the new base.
        if (shots > _shots[player.AvatarIndex]) motion?.Shoot();
        _shots[player.AvatarIndex] = shots;
    }
}

/// <summary>Outlines the creature that the player aims at.</summary>
internal sealed class AvatarSelectionUpdater(ITargetingController targeting)
{
    public void OnUpdate(in PlayerModel player, in TharnBodyData data)
    {
        // Without a current target the comparison with null is false, which clears the outline.
        var isTarget = !player.IsClient && player.IsSpawnFinished && targeting.CurrentTarget?.EntityId == player.AvatarId;
        (data.Body!.Materials as TharnMaterialManager)?.SetTharnAsSelection(isTarget);
    }
}

/// <summary>Hides who hides. Friends walk through each other and must not fill the view; an enemy in the back has to be seen.</summary>
internal sealed class AvatarVisibilityUpdater
{
    public void OnUpdate(GameStateModel gsm, in PlayerModel player, in TharnBodyData data)
    {
        data.Body!.UpdateVisibility(player.Visibility == PlayerVisibility.Visible);
        (data.Body.Materials as TharnMaterialManager)?.SetGivesWay(!player.IsCurrentPlayer && player.IsAlly == gsm.CurrentPlayer.IsAlly);
    }
}

/// <summary>Shows a creature's arrival, once.</summary>
internal sealed class AvatarMaterialUpdater
{
    public void OnUpdate(in PlayerModel player, in TharnBodyData data)
    {
        if (data.Body!.IsAlreadySpawned) return;
        // Set even if the spawn is already over, so a body that is built late appears without the
        // effect. The flag lives on the body, so a new body starts afresh.
        data.Body.IsAlreadySpawned = true;
        if (!player.IsSpawnFinished) (data.Body.Materials as TharnMaterialManager)?.PlaySpawnFx(player.SpawnProgress);
    }
}

/// <summary>Lets a body feel its hits: whoever loses health flinches away from where it came from.</summary>
internal sealed class AvatarInjuryUpdater(int bodyCount)
{
    private readonly float[] _health = new float[bodyCount];

    public void OnUpdate(GameStateModel gsm, in PlayerModel player, in TharnBodyData data)
    {
        var health = gsm.GameState.WorldState.Health[player.AvatarId];
        var (before, now) = (_health[player.AvatarIndex], health?.CurrentHealth ?? 0);
        _health[player.AvatarIndex] = now;
        // The first update compares with 0 and can't cause a flinch. Falling from 100 to 75 with a
        // maximum of 100 hurts with strength 0.25.
        if (health is null || before <= now || health.MaxHealth <= 0) return;
        data.Body!.GetComponent<TharnMotion>()?.Hurt((before - now) / health.MaxHealth, FindAttacker(gsm, player.AvatarId));
    }

    public void OnDeath(GameStateModel gsm, in PlayerModel player, in TharnBodyData data)
    {
        // Cleared for the next creature in this slot, whose lower health would otherwise look like
        // a hit.
        _health[player.AvatarIndex] = 0;
        var killerId = gsm.GameState.WorldState.Dead[player.AvatarId]?.KillerId ?? 0;
        data.Body!.GetComponent<TharnMotion>()?.Hurt(0.2f, FindPosition(gsm, killerId));
    }

    private static Vector3? FindAttacker(GameStateModel gsm, uint avatarId)
    {
        if (gsm.GameState.WorldState.IncomingDamageList[avatarId] is not { Count: > 0 } damages) return null;
        // Uses the last entry of the damage list as the source. Without entries or without a
        // transform the position is null, and Hurt is still called.
        return FindPosition(gsm, damages.CmpAt(damages.Count - 1).SourceId);
    }

    private static Vector3? FindPosition(GameStateModel gsm, uint entityId) => gsm.GameState.WorldState.CTransform[entityId]?.Position;
}
