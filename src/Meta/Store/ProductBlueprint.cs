/*
 * Describes how a store pack is read from a catalog item. The instance fields declare the
 * attributes with their fallbacks, and CreateFrom checks the tag before it hands the item to the
 * parser. Product then combines the result with a player's profile.
 */
namespace Tharn.Meta;

/// <summary>A pack of hard currency or gacha keys that is sold for real money.</summary>
[Tags("product")]
public sealed class ProductBlueprint
{
    public static readonly Tag Tag = "product";

    public readonly ProductId Id = Attributes.Custom(blueprint => ProductId.ValueOf(blueprint.Id.Value));
    /// <summary>
    /// Has no fallback, unlike the order, the bonus and the flags: a pack must say how much it
    /// holds.
    /// </summary>
    public readonly int Amount = Attributes.Int("amount");
    public readonly Currency Currency = Attributes.Custom(GetCurrency);
    public readonly int UiOrder = Attributes.Int("UiOrder", 0);
    public readonly string Sku = Text("SKU");
    public readonly string BankDbId = Text("bank_db_id");
    public readonly string UiBonus = Text("UiBonus");
    public readonly string DollarPrice = Text("DollarPrice");

    /// <summary>Added to the first purchase.</summary>
    public readonly int BonusAmount = Attributes.Int("BonusAmount", 0);

    public readonly bool IsBestChoice = Attributes.Bool("BestChoice", false);
    public readonly bool IsPopular = Attributes.Bool("Popular", false);

    public static bool IsProduct(ItemBlueprint blueprint) => blueprint.HasTag(Tag);

    public static Validated<ProductBlueprint> CreateFrom(ItemBlueprint blueprint) =>
        Validate.ShouldHasTag(blueprint, Tag).FlatMap(Parsers.Parse<ProductBlueprint>);

    /// <summary>
    /// An item without a currency sells the hard one. A named currency must be hard or the gacha
    /// key, else the item fails validation with an error at its currency attribute.
    /// </summary>
    private static Validated<Currency> GetCurrency(ItemBlueprint blueprint) => Validate.ShouldHasOptStringAttr(blueprint, "currency")
        .Map(name => name.Map(Currency.ValueOf).GetOrElse(TharnCurrency.Hard))
        .And(
            currency => currency == TharnCurrency.Hard || currency == TharnCurrency.GachaKey,
            "currency",
            $"Only {TharnCurrency.Hard} or {TharnCurrency.GachaKey} available in store products",
            blueprint);

    /// <summary>
    /// Gives these texts a fallback, so a pack that lacks one of them can still be read.
    /// </summary>
    private static Custom<string> Text(BundlePath path) =>
        Attributes.Custom(blueprint => blueprint.Attributes.GetStringWithConversion(path, "")!);
}
