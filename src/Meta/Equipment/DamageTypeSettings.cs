/*
 * Describes one damage type by an id, an index and a set of switches read from its blueprint.
 * Create reads the switches through a local function that adds validation errors to one shared
 * list, and only then chooses between failure and the finished value. Being a record struct, it
 * compares by value, and its default has a null Id and every switch off.
 */
namespace Tharn.Meta;

/// <summary>A kind of damage: what it triggers in a match, and how its numbers are shown.</summary>
public readonly record struct DamageTypeSettings
{
    public static readonly IErrorLocation DamageTypeError = new CustomErrorLocation("DamageTypes");

    public string Id { get; init; }

    /// <summary>The place in its collection.</summary>
    public int Index { get; init; }

    public bool IsAimAssistTrigger { get; init; }

    public bool UseLargeDamageNumbers { get; init; }

    /// <summary>
    /// Read from ui_damage_impact, whose name differs from the property's.
    /// </summary>
    public bool FlickerWithCrosshair { get; init; }

    public bool ShowIncomingDamageDirection { get; init; }

    public bool SupportsCriticalHit { get; init; }

    public bool SupportsWeaponStacks { get; init; }

    public bool SupportsDamageStackingPerk { get; init; }

    public bool SupportsTeslaSplitDamagePerk { get; init; }

    public bool SupportsWeaponLifeSteal { get; init; }

    public bool SupportsAbilityLifeSteal { get; init; }

    /// <summary>
    /// Read independently of IsAbilityDamage and IsDotDamage, so one type may have several of them
    /// set.
    /// </summary>
    public bool IsWeaponDamage { get; init; }

    public bool IsAbilityDamage { get; init; }

    public bool IsDotDamage { get; init; }

    public static Validated<DamageTypeSettings> Create(ItemBlueprint blueprint, int index)
    {
        // Must exist before the initialiser below runs, because each Flag call adds to it.
        var errors = new List<ValidationError>();
        var settings = new DamageTypeSettings
        {
            Id = blueprint.Id.Value,
            Index = index,
            IsAimAssistTrigger = Flag("aim_assist_trigger"),
            UseLargeDamageNumbers = Flag("ui_large_damage_numbers"),
            FlickerWithCrosshair = Flag("ui_damage_impact"),
            ShowIncomingDamageDirection = Flag("ui_damage_direction"),
            SupportsCriticalHit = Flag("supports_critical_hit"),
            SupportsWeaponStacks = Flag("supports_weapon_stacks"),
            SupportsDamageStackingPerk = Flag("supports_damage_stacking_perk"),
            SupportsTeslaSplitDamagePerk = Flag("supports_tesla_damage_split_perk"),
            SupportsWeaponLifeSteal = Flag("supports_weapon_lifesteal"),
            SupportsAbilityLifeSteal = Flag("supports_ability_lifesteal"),
            IsWeaponDamage = Flag("is_weapon"),
            IsAbilityDamage = Flag("is_ability"),
            IsDotDamage = Flag("is_dot"),
        };
        // Checked after all the flags are read, so one failure reports every bad flag of the type
        // together.
        return errors.Count > 0 ? Validated.Fail<DamageTypeSettings>(errors) : Validated.Success(settings);

        bool Flag(string name)
        {
            var flag = Validate.ShouldHasBoolAttr(blueprint.Attributes, $"dmg_type_mechanics/{name}", DamageTypeError, false);
            errors.AddRange(flag.Errors);
            // A failed check counts as false, but its errors make Create fail, so that false never
            // reaches a caller.
            return flag.IsSuccess && flag.Value;
        }
    }
}
