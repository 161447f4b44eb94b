/*
 * Sets up a bolt that keeps flying through what it hits and deals damage at intervals. Fill
 * changes two flags of the basic projectile row, then fills the lance's own row. Attributes give
 * damage per second and a frequency, while the row wants ticks between two instances and the
 * damage of one, so both are derived here.
 */
using Engine;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.RuleBook;
using Tharn.Settings.Common;
using Tharn.Sim;

namespace Tharn.Settings.Weapons;

/// <summary>A bolt with a tail that hurts along its whole length.</summary>
public sealed class WeaponPlasmaLanceSettings : WeaponSettingsBase
{
    public FloatParameter Radius = new("parameters/hit_radius", 5);

    /// <summary>Times per second.</summary>
    public FloatParameter DamageFrequency = new("parameters/damage_frequency", 5);
    public FloatParameter MinDps = new("parameters/dps_min", 100);
    public FloatParameter MinLength = new("parameters/min_length", 10);
    public SpeedParameter TailSpeedMin = new("parameters/tail_speed_min", 5);
    public SpeedParameter TailSpeedMax = new("parameters/tail_speed_max", 10);
    public AccelerationParameter TailAcceleration = new("parameters/tail_acceleration", 2);
    public DamageTypeParameter DamageType = new("parameters/damage_type", "plasma_lance_dmg", isOptional: true);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var projectile = entity.AddDropTeamProjectile();
        // With both flags off, neither a collision nor a stop ends the bolt by itself.
        projectile.StopsOnCollision = false;
        projectile.DestroyOnStop = false;

        var lance = entity.AddDropTeamPlasmaLance();
        Radius.ResolveValue(ruleBook, bundle, ref lance.Radius);
        // Has to be resolved before the damage, which is divided by it. By default 5 times per
        // second gives 20 / 5 = 4 ticks between instances, and 100 / 5 = 20 damage for each.
        // Without a resolved frequency the 1 leaves the damage undivided.
        var frequency = 1f;
        if (DamageFrequency.ResolveValue(ruleBook, bundle, ref frequency)) lance.DamageInterval = Numbers.ToInt32(GameState.Hz / frequency);
        var damage = 0f;
        if (MinDps.ResolveValue(ruleBook, bundle, ref damage)) lance.DamagePerInstance = damage / frequency;
        DamageType.ResolveValue(ruleBook, bundle, ref lance.DamageTypeIndex);
        MinLength.ResolveValue(ruleBook, bundle, ref lance.MinLength);
        TailSpeedMin.ResolveValue(ruleBook, bundle, ref lance.TailSpeedMin);
        TailSpeedMax.ResolveValue(ruleBook, bundle, ref lance.TailSpeedMax);
        TailAcceleration.ResolveValue(ruleBook, bundle, ref lance.TailAcceleration);
    }
}
