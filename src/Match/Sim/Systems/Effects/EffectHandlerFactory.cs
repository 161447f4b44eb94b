using Tharn.Common.Logger;
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>The one table that says what each kind of effect does.</summary>
public sealed class EffectHandlerFactory(IEffectFactory effects) : IEffectHandlerFactory
{
    private delegate ref float Field(EffectModifiers mods);

    public EffectHandler CreateHandler(EffectType type) => type switch
    {
        EffectType.Haste => Change(m => ref m.HasteMultiplier),
        EffectType.Slow or EffectType.SelfSlow => Change(m => ref m.SlowMultiplier),
        EffectType.RotationSpeed => Change(m => ref m.SlowRotationMultiplier),
        EffectType.DamageBoost => Change(m => ref m.DamageBoostMultiplier),
        EffectType.MTharnDamageBoost => Change(m => ref m.MTharnDamageBoostMultiplier),
        EffectType.LTharnDamageBoost => Change(m => ref m.LTharnDamageBoostMultiplier),
        EffectType.DamageReduction => Change(m => ref m.DamageReductionMultiplier),
        EffectType.DamageVulnerability => Change(m => ref m.DamageVulnerabilityMultiplier),
        EffectType.DamageResistance or EffectType.DamageResistanceFlak or EffectType.DamageResistanceRockets =>
            Change(m => ref m.DamageResistanceMultiplier),
        EffectType.AttackCooldownReduction => Change(m => ref m.AttackCooldownReductionMultiplier),
        EffectType.DispersionMultiplierV => new ModifierHandler((m, v) =>
            EffectUtils.UpdateMultiplier(v, ref m.DispersionIncreaseMultiplierV, ref m.DispersionDecreaseMultiplierV)),
        EffectType.DispersionMultiplierH => new ModifierHandler((m, v) =>
            EffectUtils.UpdateMultiplier(v, ref m.DispersionIncreaseMultiplierH, ref m.DispersionDecreaseMultiplierH)),

        EffectType.WeaponLifeSteal => new ModifierHandler((m, v) => EffectUtils.UpdateMaxValue(v, ref m.WeaponLifeStealRatio)),
        EffectType.AbilityLifeSteal => new ModifierHandler((m, v) => EffectUtils.UpdateMaxValue(v, ref m.AbilityLifeStealRatio)),
        EffectType.LifeSteal => new ModifierHandler((m, v) =>
        {
            EffectUtils.UpdateMaxValue(v, ref m.WeaponLifeStealRatio);
            EffectUtils.UpdateMaxValue(v, ref m.AbilityLifeStealRatio);
        }),

        EffectType.ExplosionRadiusMultiplier => new ModifierHandler((m, v) => m.ExplosionRadiusMultiplier *= v),
        EffectType.WeaponRangeModify => new ModifierHandler((m, v) => m.WeaponRangeMultiplier *= v),
        EffectType.ProjectileSpeedMultiplier => new ModifierHandler((m, v) => m.ProjectileSpeedMultiplier *= v),
        EffectType.AdditionalBulletsPerShot => new ModifierHandler((m, v) => m.AdditionalBulletsPerShot = v),
        EffectType.ProjectileGravity => new ModifierHandler((m, v) => m.ProjectileGravityFlat = v),

        EffectType.Root => new FlagHandler(m => m.Root = true),
        EffectType.Sniper => new FlagHandler(m => m.SniperMode = true),
        EffectType.DontStop => new FlagHandler(m => m.DontStop = true),
        EffectType.BlockReloading => new FlagHandler(m => m.BlockReloading = true),
        EffectType.HiddenInBush => new FlagHandler(m => m.Invisible = true),
        EffectType.Invisibility => new FlagHandler(m => m.Invisible = m.InvisibleByAbility = true),
        EffectType.ArtilleryMode => new FlagHandler(m => m.ArtilleryMode = m.IgnoreWeaponRotationRestrictions = true),

        EffectType.KnockBack => new KnockBackHandler(),
        EffectType.DamageOverTime => new DamageOverTimeHandler(),
        EffectType.BurnPercentage => new BurnHandler(),
        EffectType.HealOverTime => new HealOverTimeHandler(),
        EffectType.HealByPercentageOfAbsentHealth => new HealByPercentageOfAbsentHealthHandler(),
        EffectType.EffectSpread => new EffectSpreadHandler(effects),
        EffectType.SlowEmpathy => new SlowEmpathyHandler(),
        EffectType.VulnerabilityEmpathy => new VulnerabilityEmpathyHandler(),
        _ => CreateIdle(type),
    };

    /// <summary>A relative change; of several on one field the strongest counts.</summary>
    private static ModifierHandler Change(Field field) => new((mods, value) => EffectUtils.UpdateMultiplier(value, ref field(mods)));

    private static EffectHandler CreateIdle(EffectType type)
    {
        if (Enum.IsDefined(type)) Log.Warning($"EffectHandler for {type} is not implemented!");
        return new EffectHandler();
    }
}
