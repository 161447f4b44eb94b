/*
 * Collects the times at which gacha lines are shown and finds the one that holds at a given
 * moment. GachaSchedule.CollectFrom parses the tagged items, groups them by kind, refuses ranges
 * that overlap within a kind and sorts each group by its start. GachaLineSchedule wraps such a
 * group and searches it; since its ranges do not overlap, at most one entry can match.
 */
namespace Tharn.Meta;

/// <summary>A time in which a line is shown. The limit of spins is only told to players.</summary>
public sealed class GachaScheduleEntry
{
    public readonly ItemBlueprintId Id = Attributes.Custom(blueprint => blueprint.Id);
    public readonly GachaLineKind Kind = Attributes.Custom(GachaLineKind.Parse);
    public readonly DateRange DateRange =
        Attributes.Custom(blueprint => ValidationUtils.ShouldHasDateRangeAttrs(blueprint, "start_at", "end_at"));
    public readonly Option<int> DbId = Attributes.IntOpt("db_id");
    public readonly Option<int> MaxSpinsCount = Attributes.IntOpt("max_spins");
    /// <summary>
    /// Kept so that errors found after parsing, such as an overlap or an unknown kind, can point to
    /// the catalog item.
    /// </summary>
    internal readonly ItemBlueprint Blueprint = Attributes.Custom(blueprint => blueprint);
}

/// <summary>The times of one line in order.</summary>
public sealed record GachaLineSchedule(IReadOnlyList<GachaScheduleEntry> Entries)
{
    public bool TryFindActiveEntry(DateTime now, [MaybeNullWhen(false)] out GachaScheduleEntry entry) =>
        FindActiveEntry(now).TryGetValue(out entry);

    public Option<GachaScheduleEntry> FindActiveEntry(DateTime now) =>
        Entries.FirstOrDefault(entry => entry.DateRange.Contains(now)).AsOption();
}

/// <summary>When which line of the gacha is shown; a line that is not in it always is.</summary>
public sealed record GachaSchedule(IReadOnlyDictionary<GachaLineKind, IReadOnlyList<GachaScheduleEntry>> Entries)
{
    public static readonly Tag Tag = "gacha_schedule";

    public static Validated<GachaSchedule> CollectFrom(ICatalogData catalog)
    {
        var errors = new List<ValidationError>();
        var entries = new OrderedDictionary<GachaLineKind, List<GachaScheduleEntry>>();
        // Each entry is compared with the earlier ones of its kind, so a pair is reported once. An
        // overlapping entry still joins the list, and later ones are compared with it too.
        foreach (var entry in catalog.FindItemBlueprints(Tag).Select(Parsers.Parse<GachaScheduleEntry>).TakeValid(errors))
        {
            if (!entries.TryGetValue(entry.Kind, out var sameKind)) entries.Add(entry.Kind, sameKind = []);

            errors.AddRange(sameKind.Where(earlier => earlier.DateRange.Overlaps(entry.DateRange)).Select(earlier => new ValidationError(
                "start_at/end_at", $"Date range overlaps with schedule entry '{earlier.Id}'", entry.Blueprint)));
            sameKind.Add(entry);
        }

        // The kinds keep the order in which the catalog first names them; only the entries within
        // a kind are sorted.
        return errors.Count > 0
            ? Validated.Fail<GachaSchedule>(errors)
            : Validated.Success(new GachaSchedule(new OrderedDictionary<GachaLineKind, IReadOnlyList<GachaScheduleEntry>>(
                entries.Select(kind => KeyValuePair.Create(
                    kind.Key, (IReadOnlyList<GachaScheduleEntry>)[.. kind.Value.OrderBy(entry => entry.DateRange.Start)])))));
    }
}

/// <summary>Questions about spans of time.</summary>
public static class DateRangeExtensions
{
    /// <summary>Ranges that only touch overlap, too.</summary>
    public static bool Overlaps(this DateRange a, DateRange b) => a.Start <= b.End && b.Start <= a.End;

    /// <summary>
    /// The range is half open at its end: from the moment End has come, the time is outside.
    /// </summary>
    public static bool Contains(this DateRange dateRange, DateTime dateTime)
    {
        DateTimeOffset now = Utc(dateTime);
        return Utc(dateRange.Start).HasCome(now) && !Utc(dateRange.End).HasCome(now);

        // Takes the ticks as they stand, whatever the Kind of the time, so 15:00 counts as 15:00
        // UTC. The DateTimeOffset constructor that takes a DateTime would apply the machine's
        // offset to local and unspecified times.
        static DateTimeOffset Utc(DateTime time) => new(time.Ticks, TimeSpan.Zero);
    }
}
