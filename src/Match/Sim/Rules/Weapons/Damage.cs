/*
 * Turns a creature's damage attributes into rule book rows on its entity, with one settings class
 * per way of doing harm: direct hit, beam, explosion, flame and cloud. A Fill adds its row and
 * then lets its parameters write into the row's fields by reference. The type of a parameter
 * decides how the attribute is converted, so the same key can mean different things in two
 * classes. The cloud brings a conversion of its own, which reads the rule book and so depends on a
 * row that must already be there.
 */
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.RuleBook;
using Tharn.Settings.Common;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Settings.Weapons;

/// <summary>Damage of each projectile that hits.</summary>
public sealed class WeaponDirectDamageSettings : WeaponSettingsBase
{
    public FloatParameter DamagePerHit = new("parameters/damage_per_bullet", 100);
    public DamageTypeParameter DamageType = new("parameters/raycast_damage_type", "bullet_dmg", isOptional: true);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var row = entity.AddDropTeamProjectileDirectDamage();
        DamagePerHit.ResolveValue(ruleBook, bundle, ref row.Damage);
        DamageType.ResolveValue(ruleBook, bundle, ref row.DamageTypeIndex);
    }
}

/// <summary>Damage of a beam, by the time that it stays on its target.</summary>
public sealed class WeaponLaserDirectDamageSettings : WeaponSettingsBase
{
    /// <summary>
    /// A SpeedParameter where WeaponDirectDamageSettings has a FloatParameter: this attribute is a
    /// rate per second and not an amount per hit, so it needs another conversion although it ends
    /// in the same field.
    /// </summary>
    public SpeedParameter DamagePerSecond = new("parameters/dps_max", 100);
    public DamageTypeParameter DamageType = new("parameters/raycast_damage_type", "laser_dmg", isOptional: true);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        // The same kind of row, with the same two fields, as WeaponDirectDamageSettings writes. A
        // weapon's parts should therefore hold one of the two, not both.
        var row = entity.AddDropTeamProjectileDirectDamage();
        DamagePerSecond.ResolveValue(ruleBook, bundle, ref row.Damage);
        DamageType.ResolveValue(ruleBook, bundle, ref row.DamageTypeIndex);
    }
}

/// <summary>Damage around the place where a projectile ends.</summary>
public sealed class WeaponExplosionDamageSettings : WeaponSettingsBase
{
    public FloatParameter DamageAtCenter = new("parameters/explosion_damage", 100);
    /// <summary>
    /// Reads the same key as DamageAtCenter and has the same default, so the damage is equal at
    /// both ends, 100 and 100 without attributes. A falloff needs a key of its own here.
    /// </summary>
    public FloatParameter DamageAtBorder = new("parameters/explosion_damage", 100);
    public DamageTypeParameter DamageType = new("parameters/explosion_damage_type", "explosion_dmg", isOptional: true);
    public FloatParameter HitRadius = new("parameters/explosion_radius", 6);
    /// <summary>
    /// Starts disabled, unlike the other parameters of this class; a weapon whose rules need this
    /// radius has to enable it.
    /// </summary>
    public FloatParameter DetonationRadius = new("parameters/detonation_radius", 4) { IsEnabled = false };

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var row = entity.AddDropTeamProjectileExplosive();
        DamageAtCenter.ResolveValue(ruleBook, bundle, ref row.ExplosionDamageInCenter);
        DamageAtBorder.ResolveValue(ruleBook, bundle, ref row.ExplosionDamageAtBorder);
        DamageType.ResolveValue(ruleBook, bundle, ref row.ExplosionDamageTypeIndex);
        HitRadius.ResolveValue(ruleBook, bundle, ref row.ExplosionHitRadius);
        DetonationRadius.ResolveValue(ruleBook, bundle, ref row.DetonationRadius);
    }
}

/// <summary>Damage along a stream of fire.</summary>
public sealed class WeaponFlameDamageSettings : WeaponSettingsBase
{
    public FloatParameter Damage = new("parameters/flame_damage", 100);
    public DamageTypeParameter DamageType = new("parameters/flame_damage_type", "flame_dmg", isOptional: true);
    public FloatParameter Radius = new("parameters/hit_radius", 5);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var row = entity.AddDropTeamFlamethrower();
        Damage.ResolveValue(ruleBook, bundle, ref row.Damage);
        DamageType.ResolveValue(ruleBook, bundle, ref row.DamageTypeIndex);
        Radius.ResolveValue(ruleBook, bundle, ref row.HitRadius);
    }
}

/// <summary>Damage inside a cloud, for as long as somebody stays in it.</summary>
public sealed class WeaponCloudDamageSettings : WeaponSettingsBase
{
    /// <summary>
    /// Shares its key with DamagePerHit, but here the number is damage per second, which the
    /// parameter's own type splits over the cloud's actions.
    /// </summary>
    public CloudDamageParameter Damage = new("parameters/damage_per_bullet", 100);
    public FloatParameter HitRadius = new("parameters/hit_radius", 6);
    public DamageTypeParameter DamageType = new("parameters/damage_type", "cloud_dmg", isOptional: true);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var row = entity.AddDropTeamSpraygun();
        Damage.ResolveValue(ruleBook, bundle, ref row.Damage);
        HitRadius.ResolveValue(ruleBook, bundle, ref row.HitRadius);
        DamageType.ResolveValue(ruleBook, bundle, ref row.DamageTypeIndex);
    }

    /// <summary>Damage per second; the row holds that of each time the cloud acts.</summary>
    public sealed class CloudDamageParameter(string key, double value, bool isOptional = false)
        : NumberParameter<float>(key, value, isOptional)
    {
        private CloudDamageParameter() : this("", 0)
        {
        }

        protected override float Convert(double designValue, TableSet ruleBook)
        {
            // The GamePlay singleton row must exist before a cloud is filled: the null-forgiving
            // operator checks nothing, so a missing row would throw here. With 20 ticks per second
            // and an interval of 5 ticks the cloud acts 4 times per second, and 100 damage per
            // second becomes 25 per action.
            var timesPerSecond = GameState.Hz / ruleBook.GamePlay[SingletonUtils.EntityId]!.PoisonCloudTickInterval;
            return (float)(designValue / timesPerSecond);
        }
    }
}
