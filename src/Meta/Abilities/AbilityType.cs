namespace Tharn.Meta;

/// <summary>Names an ability: the name of its line of levels in the catalog.</summary>
public sealed class AbilityType(string value) : NameKey<AbilityType>(Ensure.NotBlank(value, nameof(value)));
