namespace Tharn.Meta;

/// <summary>Reads catalog items that build on others.</summary>
public static class AttributesUtils
{
    /// <summary>The attributes of an item over those of its base; either may be missing.</summary>
    public static IReadonlyBundle MergeAttributes(ItemBlueprint? @base, ItemBlueprint? @override) => (@base, @override) switch
    {
        (null, null) => ReadonlyBundle.Empty,
        (null, _) => @override.Attributes,
        (_, null) => @base.Attributes,
        _ => new MergedAttributes(@base.Attributes, @override.Attributes),
    };
}
