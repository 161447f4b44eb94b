/*
 * Reads one loot box of the shop from a catalog item, checks it, and resolves prices from its
 * entries. The fields are filled from the item being parsed, so instances are made inside
 * Parsers.Parse, as in RandomShopScheduleEntry. That class filters by IsAvailableFor and draws by
 * Weight; PlayerRandomShop later uses ResolvePrice and ResolveDiscount on the entry behind a slot.
 */
namespace Tharn.Meta;

/// <summary>A loot box that the random shop draws from, its chance, and the leagues whose players may get it.</summary>
public sealed class RandomShopScheduleLootbox(ICatalogData catalog)
{
    private const string LootBoxIdAttr = "LootboxID";

    /// <summary>
    /// Read from the entries inside the loot box, not from the item that this class is parsed from.
    /// </summary>
    private static readonly BundlePath PriceCurrencyAttr = "PriceCurrency";
    private static readonly BundlePath PriceAmountAttr = "PriceAmount";
    private static readonly BundlePath PriceDiscountAttr = "PriceDiscount";

    public readonly LootBox LootBox = Attributes.Custom(item => Validate.ShouldHasStringAttr(item, LootBoxIdAttr).FlatMap(text =>
    {
        var id = LootBoxId.ValueOf(text);
        return catalog.FindLootBox(id).TryGetValue(out var lootBox)
            ? ValidateLootbox(lootBox)
            : Validated.Fail<LootBox>(LootBoxIdAttr, $"Lootbox not found '{id}'", item);
    }));

    public readonly int Weight = Attributes.Int("weight");
    /// <summary>
    /// The text "gold, silver,," gives two leagues, gold and silver; one with only commas gives
    /// none, and then no player gets the box.
    /// </summary>
    public readonly LeagueGroupId[] Leagues = Attributes.Custom(item =>
        Validate.ShouldHasStringAttr(item, "AvailableForLeague").Map(text => text
            .Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
            .Select(league => new LeagueGroupId(league))
            .ToArray()));

    public bool IsAvailableFor(LeagueGroupId leagueId) => Leagues.Contains(leagueId);

    /// <summary>The price of one thing, whatever amount of it was drawn.</summary>
    public static Price ResolvePrice(IBundleAttributeProvider attributes) =>
        new(attributes.GetInt(PriceAmountAttr, 0), Currency.ValueOf(attributes.GetString(PriceCurrencyAttr, "")));

    /// <summary>Shown only; the price has it in already.</summary>
    public static int ResolveDiscount(IBundleAttributeProvider attributes) => attributes.GetInt(PriceDiscountAttr, 0);

    /// <summary>
    /// Looks at each entry, so that the price attributes, which ResolvePrice would otherwise
    /// replace by defaults, are known to be there. Only the checks matter, hence the discarded
    /// values.
    /// </summary>
    private static Validated<LootBox> ValidateLootbox(LootBox lootBox)
    {
        var location = new CustomErrorLocation($"LootBox(id={lootBox.Id})");
        return lootBox.Groups.SelectMany(group => group.Entries)
            .ReadAll(entry => entry.Thing is LootBoxThingCurrency money
                ? Validated.From(
                    Validate.ShouldHasStringAttr(money.Attributes, PriceCurrencyAttr, location),
                    Validate.ShouldHasIntAttr(money.Attributes, PriceAmountAttr, location),
                    Validate.ShouldHasIntAttr(money.Attributes, PriceDiscountAttr, location),
                    (_, _, _) => true)
                : Validated.Fail<bool>("Category", "Only currency supported in random shop lootbox", location))
            .Map(_ => lootBox);
    }
}
