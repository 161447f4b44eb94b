namespace Tharn.Meta;

/// <summary>One of the numbered places in which a creature can use an ability.</summary>
[Tags("ability_slot")]
public sealed class AbilitySlotDescription
{
    public readonly ItemBlueprint Blueprint = Attributes.Custom(blueprint => blueprint);
    public readonly int Number = Attributes.Int("number").Positive();
    public readonly bool ComingSoon = Attributes.Bool("coming_soon");

    /// <summary>The id of the creature's base balance.</summary>
    public readonly string Tharn = Attributes.String("tharn");

    /// <summary>What the slot holds as soon as it is open.</summary>
    public readonly Option<AbilityType> DefaultAbility = Attributes.Custom(blueprint =>
        Validate.ShouldHasOptStringAttr(blueprint, "default_ability").Map(text => text.Map(type => new AbilityType(type))));

    public readonly IReadOnlyList<IUnlockStrategy<AbilitySlot>> UnlockStrategies =
        Attributes.Custom((catalog, blueprint) => global::Tharn.Meta.UnlockStrategies.Collect<AbilitySlot>(catalog, blueprint)).Value;
}
