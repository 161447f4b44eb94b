namespace Tharn.Meta;

/// <summary>The name of a line of the gacha: a kind of chest to players.</summary>
public sealed class GachaLineKind(string value) : StringId<GachaLineKind>(value)
{
    private static readonly Interner<GachaLineKind> Known = new(text => new GachaLineKind(text));

    public static GachaLineKind ValueOf(string value) => Known.Get(value);

    internal static Validated<GachaLineKind> Parse(ItemBlueprint blueprint) =>
        Validate.ShouldHasStringAttr(blueprint, "kind").Map(ValueOf);
}

/// <summary>One step of a line, named by its catalog item.</summary>
public sealed record GachaLineEntryId(ItemBlueprintId Id)
{
    public override string ToString() => Id.Value;
}
