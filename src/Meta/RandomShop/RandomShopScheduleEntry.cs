namespace Tharn.Meta;

/// <summary>A time in which the random shop is open, and what it draws from. Every period it draws anew.</summary>
public sealed class RandomShopScheduleEntry(ICatalogData catalog)
{
    public readonly DateRange DateRange = Attributes.Custom(item => Validated.From(
            ValidationUtils.ShouldHasDateTimeAttr(item, "start_at"),
            ValidationUtils.ShouldHasDateTimeAttr(item, "end_at"),
            (start, end) => (Start: start.UtcDateTime, End: end.UtcDateTime))
        .And(range => range.Start <= range.End, "end_at", "Start date should be eq or greater than end date.", item)
        .Map(range => new DateRange(range.Start, range.End)));

    public readonly TimeSpan GeneratePeriod = Attributes.Custom(item =>
        ValidationUtils.ShouldHasTimeSpanAttr(item.Attributes, "GeneratePeriod", item)
            .And(period => period > TimeSpan.Zero, "GeneratePeriod", "Value should be greater then zero", item));

    public readonly IReadOnlyList<RandomShopScheduleLootbox> LootBoxes = Attributes.Custom(item =>
        Validate.ShouldHasStringAttr(item, "LootBoxTag").FlatMap(tag => catalog.FindItemBlueprints(tag)
            .ReadAll(lootBox => Parsers.Parse(lootBox, () => new RandomShopScheduleLootbox(catalog))))).Value;

    /// <summary>When the period began that a moment of the opening time is in.</summary>
    public DateTime GetPeriodStart(DateTime now)
    {
        var start = now - new TimeSpan((now - DateRange.Start).Ticks % GeneratePeriod.Ticks);
        Observation.ChangesAt(new DateTimeOffset(start.Ticks, TimeSpan.Zero) + GeneratePeriod);
        return start;
    }

    /// <summary>Draws one of the loot boxes that are for this league.</summary>
    public bool TryFindLootBox(LeagueGroupId leagueId, [MaybeNullWhen(false)] out LootBox lootBox)
    {
        var choice = new OneOf<LootBox>();
        foreach (var available in LootBoxes.Where(known => known.IsAvailableFor(leagueId))) choice.Add(available.Weight, available.LootBox);

        return choice.Get().TryGetValue(out lootBox);
    }
}
