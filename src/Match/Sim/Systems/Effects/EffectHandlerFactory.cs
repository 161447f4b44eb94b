using Tharn.Common.Logger;

namespace Tharn.Sim.Systems;

/// <summary>The one table that says what each kind of effect does.</summary>
public sealed class EffectHandlerFactory(IEffectFactory effects) : IEffectHandlerFactory
{
    public EffectHandler CreateHandler(EffectType type)
    {
        switch (type)
        {
            case EffectType.Haste: return new ModifierHandler((m, v) => EffectUtils.UpdateMultiplier(v, ref m.HasteMultiplier));
            case EffectType.Slow
                or EffectType.SelfSlow:
                return new ModifierHandler((m, v) => EffectUtils.UpdateMultiplier(v, ref m.SlowMultiplier));
            case EffectType.RotationSpeed:
                return new ModifierHandler((m, v) =>
                EffectUtils.UpdateMultiplier(v, ref m.SlowRotationMultiplier));
            case EffectType.DamageBoost: return new ModifierHandler((m, v) => EffectUtils.UpdateMultiplier(v, ref m.DamageBoostMultiplier));
            case EffectType.MTharnDamageBoost:
                return new ModifierHandler((m, v) => EffectUtils.UpdateMultiplier(v, ref m.MTharnDamageBoostMultiplier));
            case EffectType.LTharnDamageBoost:
                return new ModifierHandler((m, v) => EffectUtils.UpdateMultiplier(v, ref m.LTharnDamageBoostMultiplier));
            case EffectType.DamageReduction:
                return new ModifierHandler((m, v) =>
                EffectUtils.UpdateMultiplier(v, ref m.DamageReductionMultiplier));
            case EffectType.DamageVulnerability:
                return new ModifierHandler((m, v) => EffectUtils.UpdateMultiplier(v, ref m.DamageVulnerabilityMultiplier));
            case EffectType.DamageResistance or EffectType.DamageResistanceFlak or EffectType.DamageResistanceRockets:
                return new ModifierHandler((m, v) => EffectUtils.UpdateMultiplier(v, ref m.DamageResistanceMultiplier));
            case EffectType.AttackCooldownReduction:
                return new ModifierHandler((m, v) => EffectUtils.UpdateMultiplier(v, ref m.AttackCooldownReductionMultiplier));
            case EffectType.DispersionMultiplierV:
                return new ModifierHandler(
                    (m, v) => EffectUtils.UpdateMultiplier(v, ref m.DispersionIncreaseMultiplierV, ref m.DispersionDecreaseMultiplierV));
            case EffectType.DispersionMultiplierH:
                return new ModifierHandler(
                    (m, v) => EffectUtils.UpdateMultiplier(v, ref m.DispersionIncreaseMultiplierH, ref m.DispersionDecreaseMultiplierH));

            case EffectType.LifeSteal:
                return new ModifierHandler((m, v) =>
                {
                    EffectUtils.UpdateMaxValue(v, ref m.WeaponLifeStealRatio);
                    EffectUtils.UpdateMaxValue(v, ref m.AbilityLifeStealRatio);
                });
            case EffectType.WeaponLifeSteal:
                return new ModifierHandler((m, v) =>
                EffectUtils.UpdateMaxValue(v, ref m.WeaponLifeStealRatio));
            case EffectType.AbilityLifeSteal:
                return new ModifierHandler((m, v) =>
                EffectUtils.UpdateMaxValue(v, ref m.AbilityLifeStealRatio));

            case EffectType.ExplosionRadiusMultiplier: return new ModifierHandler((m, v) => m.ExplosionRadiusMultiplier *= v);
            case EffectType.WeaponRangeModify: return new ModifierHandler((m, v) => m.WeaponRangeMultiplier *= v);
            case EffectType.ProjectileSpeedMultiplier: return new ModifierHandler((m, v) => m.ProjectileSpeedMultiplier *= v);
            case EffectType.AdditionalBulletsPerShot: return new ModifierHandler((m, v) => m.AdditionalBulletsPerShot = v);
            case EffectType.ProjectileGravity: return new ModifierHandler((m, v) => m.ProjectileGravityFlat = v);

            case EffectType.Root: return new FlagHandler(m => m.Root = true);
            case EffectType.Sniper: return new FlagHandler(m => m.SniperMode = true);
            case EffectType.DontStop: return new FlagHandler(m => m.DontStop = true);
            case EffectType.BlockReloading: return new FlagHandler(m => m.BlockReloading = true);
            case EffectType.HiddenInBush: return new FlagHandler(m => m.Invisible = true);
            case EffectType.Invisibility: return new FlagHandler(m => m.Invisible = m.InvisibleByAbility = true);
            case EffectType.ArtilleryMode: return new FlagHandler(m => m.ArtilleryMode = m.IgnoreWeaponRotationRestrictions = true);

            case EffectType.KnockBack: return new KnockBackHandler();
            case EffectType.DamageOverTime: return new DamageOverTimeHandler();
            case EffectType.BurnPercentage: return new BurnHandler();
            case EffectType.HealOverTime: return new HealOverTimeHandler();
            case EffectType.HealByPercentageOfAbsentHealth: return new HealByPercentageOfAbsentHealthHandler();
            case EffectType.EffectSpread: return new EffectSpreadHandler(effects);
            case EffectType.SlowEmpathy: return new SlowEmpathyHandler();
            case EffectType.VulnerabilityEmpathy: return new VulnerabilityEmpathyHandler();
            default:
                if (Enum.IsDefined(type)) Log.Warning($"EffectHandler for {type} is not implemented!");
                return new EffectHandler();
        }
    }
}
