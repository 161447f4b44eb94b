using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>Counts the shots of weapons whose owner holds the trigger. The projectiles follow later in the tick.</summary>
public sealed class WeaponFireSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        foreach (var (id, shot) in gs.WorldState.WeaponShot) Fire(gs, gs.WorldState.Weapon[id]!, id, shot);
    }

    public override void Execute(GameState gs, uint clientId, bool isRollback)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        foreach (var (id, shot) in gs.WorldState.WeaponShot)
        {
            if (gs.WorldState.Weapon[id] is { } weapon && weapon.OwnerId == clientId) Fire(gs, weapon, id, shot);
        }
    }

    private static void Fire(GameState gs, Weapon weapon, uint weaponId, WeaponShot shot)
    {
        var input = gs.WorldState.Input[weapon.OwnerId]!;
        if (!input.FireButtonPressed) return;

        var mods = gs.WorldState.EffectModifiers[weapon.OwnerId]!;
        if (gs.WorldState.WeaponCharge[weapon.ChargeId] is { } charge)
        {
            if (mods.BlockReloading) charge.CurrentChargeCount = gs.RuleBook.DropTeamWeaponCharge[charge.RulesId]!.MaxChargeCount;
            if (charge.CurrentChargeCount > 0 && TryShoot(gs, weapon, weaponId, shot, input, mods)) charge.DecreasedAt = gs.Time;
        }
        else
        {
            TryShoot(gs, weapon, weaponId, shot, input, mods);
        }
    }

    private static bool TryShoot(GameState gs, Weapon weapon, uint weaponId, WeaponShot shot, Input input, EffectModifiers mods)
    {
        if (shot.CooldownTillTick < -1 || gs.Time < shot.CooldownTillTick || !gs.WorldState.WeaponTransform[weaponId]!.CanShoot)
            return false;

        var shooter = gs.WorldState.AvatarVolatile[weapon.OwnerId]!;
        shooter.LastDisclosureTick = Math.Max(gs.Time, shooter.LastDisclosureTick);

        var rules = gs.RuleBook.DropTeamProjectile[weapon.StatsId]!;
        var cooldown = MathF.Max(
            (mods.AttackCooldownReductionFlat + rules.CooldownTicks) * mods.AttackCooldownReductionMultiplier,
            EffectUtils.MinWeaponShotCooldown);
        if (cooldown < 1)
        {
            // More than one shot a tick is paid out as extra projectiles.
            shot.ProjectileDebt += (1 - cooldown) / cooldown * rules.ProjectilesPerShot;
            cooldown = 1;
        }

        shot.CooldownTillTick = gs.Time + (int)cooldown;
        shot.ShotsFired++;
        shot.TargetPosition = input.LookPoint;
        return true;
    }
}

/// <summary>Switches lasers on and off and burns their charges. The end of the match lets go of the button, and they go out.</summary>
public sealed class LaserFireSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var (id, laser) in gs.WorldState.Laser) Fire(gs, id, gs.WorldState.Weapon[id]!, laser);
    }

    public override void Execute(GameState gs, uint clientId, bool isRollback)
    {
        foreach (var (id, laser) in gs.WorldState.Laser)
        {
            if (gs.WorldState.Weapon[id] is { } weapon && weapon.OwnerId == clientId) Fire(gs, id, weapon, laser);
        }
    }

    private static void Fire(GameState gs, uint weaponId, Weapon weapon, Laser laser)
    {
        var charge = gs.WorldState.WeaponCharge[weapon.ChargeId];
        if (!gs.WorldState.Input[weapon.OwnerId]!.FireButtonPressed || !gs.WorldState.WeaponTransform[weaponId]!.CanShoot
            || charge is { CurrentChargeCount: 0 })
        {
            laser.IsActive = false;
            return;
        }

        if (!laser.IsActive) laser.ActivationTick = gs.Time;
        laser.IsActive = true;
        if (charge is not null && charge.DecreasedAt < gs.Time)
        {
            charge.CurrentChargeCount--;
            charge.DecreasedAt = gs.Time;
        }

        var shooter = gs.WorldState.AvatarVolatile[weapon.OwnerId]!;
        shooter.LastDisclosureTick = Math.Max(gs.Time, shooter.LastDisclosureTick);
    }
}
