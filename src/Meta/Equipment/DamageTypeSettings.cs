namespace Tharn.Meta;

/// <summary>A kind of damage: what it triggers in a match, and how its numbers are shown.</summary>
public readonly record struct DamageTypeSettings
{
    public static readonly IErrorLocation DamageTypeError = new CustomErrorLocation("DamageTypes");

    public string Id { get; private init; }

    /// <summary>The place in its collection.</summary>
    public int Index { get; private init; }

    public bool IsAimAssistTrigger { get; private init; }

    public bool UseLargeDamageNumbers { get; private init; }

    public bool FlickerWithCrosshair { get; private init; }

    public bool ShowIncomingDamageDirection { get; private init; }

    public bool SupportsCriticalHit { get; private init; }

    public bool SupportsWeaponStacks { get; private init; }

    public bool SupportsDamageStackingPerk { get; private init; }

    public bool SupportsTeslaSplitDamagePerk { get; private init; }

    public bool SupportsWeaponLifeSteal { get; private init; }

    public bool SupportsAbilityLifeSteal { get; private init; }

    public bool IsWeaponDamage { get; private init; }

    public bool IsAbilityDamage { get; private init; }

    public bool IsDotDamage { get; private init; }

    public static Validated<DamageTypeSettings> Create(ItemBlueprint blueprint, int index)
    {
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
        return errors.Count > 0 ? Validated.Fail<DamageTypeSettings>(errors) : Validated.Success(settings);

        bool Flag(string name)
        {
            var flag = Validate.ShouldHasBoolAttr(blueprint.Attributes, $"dmg_type_mechanics/{name}", DamageTypeError, false);
            errors.AddRange(flag.Errors);
            return flag.IsSuccess && flag.Value;
        }
    }
}
