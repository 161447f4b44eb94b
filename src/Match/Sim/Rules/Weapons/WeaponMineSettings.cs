/*
 * Writes the rules of the mines that a weapon leaves: their delay, damage and radius. Whether a
 * plain collision also lays one is told by a second row that is either there or not.
 */
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.RuleBook;
using Tharn.Settings.Common;

namespace Tharn.Settings.Weapons;

/// <summary>Shots that leave mines.</summary>
public sealed class WeaponMineSettings : WeaponSettingsBase
{
    /// <summary>
    /// This key is also read by the bounce settings, and the explosion keys below by
    /// WeaponExplosionDamageSettings, with other defaults; a weapon that combines them shares the
    /// attributes.
    /// </summary>
    public TimeParameter ExplosionDelay = new("parameters/delay_before_explosion", 3);
    public FloatParameter ExplosionDamage = new("parameters/explosion_damage", 300);
    public DamageTypeParameter ExplosionDamageType = new("parameters/explosion_damage_type", "mine_dmg", isOptional: true);
    public FloatParameter ExplosionRadius = new("parameters/explosion_radius", 3);
    public BoolParameter SpawnMineOnSimpleCollision = new("parameters/auto_spawn_mine", true, isOptional: true);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var mine = entity.AddDropTeamMine();
        ExplosionDelay.ResolveValue(ruleBook, bundle, ref mine.ExplosionDelayTicks);
        ExplosionDamage.ResolveValue(ruleBook, bundle, ref mine.ExplosionDamage);
        ExplosionDamageType.ResolveValue(ruleBook, bundle, ref mine.ExplosionDamageTypeIndex);
        ExplosionRadius.ResolveValue(ruleBook, bundle, ref mine.ExplosionRadius);
        // No field takes this flag, so it is resolved into a local that decides about the extra
        // row.
        var isOnCollision = false;
        SpawnMineOnSimpleCollision.ResolveValue(ruleBook, bundle, ref isOnCollision);
        if (isOnCollision) entity.AddDropTeamMineOnCollision();
    }
}
