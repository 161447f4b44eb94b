namespace Tharn.Meta;

/// <summary>Names a creature's line of levels in the catalog.</summary>
public sealed class TharnBalancePrefix(string value) : NameKey<TharnBalancePrefix>(Ensure.NotNull(value, nameof(value)));
