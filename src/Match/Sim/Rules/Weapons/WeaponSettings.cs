using Nexarch.Domain.Model.Bundles;
using Tharn.Common.RuleBook;
using Tharn.Settings.Common;

namespace Tharn.Settings.Weapons;

/// <summary>Base of the aspects that weapons are made of.</summary>
public abstract class WeaponSettingsBase : RulebookSettingsBase;

/// <summary>
/// What every weapon has, and the aspects that make it the weapon that it is. Parts are filled in their order, so that a later one may
/// change what an earlier one wrote.
/// </summary>
public sealed class WeaponSettings : WeaponSettingsBase
{
    private WeaponSettingsBase[]? _settingsCache;

    public EnumParameter<WeaponType> WeaponType = new("parameters/weapon_type", 0, isOptional: true);
    public FloatParameter NozzleOffset = new("parameters/nozzle_offset", 1, isOptional: true);
    public FloatParameter Range = new("parameters/range", 100);
    public WeaponSettingsBase[] Parts = [];

    /// <summary>This object first, then its parts.</summary>
    public WeaponSettingsBase[] GetAllSettings() => _settingsCache ??= [this, .. Parts];

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var weapon = entity.AddDropTeamWeapon();
        WeaponType.ResolveValue(ruleBook, bundle, ref weapon.WeaponType);
        NozzleOffset.ResolveValue(ruleBook, bundle, ref weapon.NozzleOffset);
        Range.ResolveValue(ruleBook, bundle, ref weapon.Range);
    }
}
