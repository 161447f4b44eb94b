/*
 * Reads the entries from the catalog and finds the one open now, the next to open, or a loot box
 * of any entry. PlayerRandomShop asks it for opening times, draws and prices.
 */
namespace Tharn.Meta;

/// <summary>The opening times of the random shop in order.</summary>
public sealed record RandomShopSchedule(IReadOnlyCollection<RandomShopScheduleEntry> Entries)
{
    public static readonly Tag Tag = "randomshop";

    /// <summary>
    /// Sorted by start, because FindNextEntry takes the first later start for the nearest, and of
    /// overlapping entries the active one is that which began first.
    /// </summary>
    public static Validated<RandomShopSchedule> From(ICatalog catalog) => catalog.FindItemBlueprints(Tag)
        .ReadAll(item => Parsers.Parse(item, () => new RandomShopScheduleEntry(catalog)))
        .Map(entries => new RandomShopSchedule([.. entries.OrderBy(entry => entry.DateRange.Start)]));

    public bool TryFindActiveEntry(DateTime now, [MaybeNullWhen(false)] out RandomShopScheduleEntry entry)
    {
        entry = Entries.FirstOrDefault(known => known.DateRange.Contains(now));
        return entry is not null;
    }

    public Option<RandomShopScheduleEntry> FindNextEntry(DateTime now) =>
        Entries.FirstOrDefault(entry => entry.DateRange.Start > now).AsOption();

    /// <summary>Finds loot boxes of other times, too: what was drawn then keeps its price.</summary>
    public bool TryFindLootbox(LootBoxId lootBoxId, [MaybeNullWhen(false)] out LootBox lootBox)
    {
        lootBox = Entries.SelectMany(entry => entry.LootBoxes).Select(known => known.LootBox)
            .FirstOrDefault(known => known.Id == lootBoxId);
        return lootBox is not null;
    }
}
