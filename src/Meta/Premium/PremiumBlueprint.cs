namespace Tharn.Meta;

/// <summary>A span of premium that can be bought, or given as a reward.</summary>
[Tags("premium")]
public sealed class PremiumBlueprint
{
    public static readonly Tag Tag = "premium";

    public readonly ProductId ProductId = Attributes.Custom(blueprint => ProductId.ValueOf(blueprint.Id.Value));
    public readonly string Sku = Attributes.String("sku");
    public readonly TimeSpan Duration =
        Attributes.Custom(blueprint => ValidationUtils.ShouldHasTimeSpanAttr(blueprint.Attributes, "duration", blueprint));
    public readonly Rarity Rarity = Attributes.Enum<Rarity>("rarity");
    public readonly bool InShop = Attributes.Bool("InShop", false);
    public readonly string DollarPrice = Attributes.Custom(blueprint => blueprint.Attributes.GetStringWithConversion("DollarPrice", "")!);

    public static Validated<PremiumBlueprint> CreateFrom(ItemBlueprint blueprint) => Parsers.Parse<PremiumBlueprint>(blueprint);
}
