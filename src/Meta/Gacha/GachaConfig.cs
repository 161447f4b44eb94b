/*
 * Gathers the gacha's switch, its lines and the rules that lower spin counts, all validated by
 * CreateFrom. The reset table must be readable before the rest is checked, and the schedules
 * before the lines that are built with them. GetActiveLines doesn't look at GachaEnabled, so
 * callers check that switch themselves.
 */
namespace Tharn.Meta;

/// <summary>The whole gacha of the catalog.</summary>
public sealed class GachaConfig
{
    private readonly SortedDictionary<int, int> _resetDict;

    private GachaConfig(
        bool enabled, IReadOnlyCollection<GachaLineDescription> lines, Option<DateTimeOffset> resetAt, SortedDictionary<int, int> resetDict)
    {
        GachaEnabled = enabled;
        Lines = lines;
        ResetGachaAt = resetAt;
        _resetDict = resetDict;
    }

    public bool GachaEnabled { get; }

    public IReadOnlyCollection<GachaLineDescription> Lines { get; }

    /// <summary>At this instant the counts of spins fall once, as <see cref="GetResetSpinsTo"/> says.</summary>
    public Option<DateTimeOffset> ResetGachaAt { get; }

    public static Validated<GachaConfig> CreateFrom(ICatalog catalog, ShardsCollection shards)
    {
        var resets = catalog.FindItemBlueprints("reset_gacha").ReadAll(item => Validated.From(
            Validate.ShouldHasIntAttr(item, "SpinsMinInclusive"),
            Validate.ShouldHasIntAttr(item, "SpinsResetTo"),
            KeyValuePair.Create));
        return resets.FlatMap(table => Validated.From(
            Validate.ShouldHasBoolAttr(catalog.Settings, "gacha_enable", Settings.ErrorLocation, false),
            ValidationUtils.ShouldHasDateTimeOptAttr(catalog.Settings, "reset_gacha_at", Settings.ErrorLocation),
            GachaSchedule.CollectFrom(catalog).FlatMap(schedule => GachaLineDescription.CollectFrom(catalog, shards, schedule)),
            (enabled, resetAt, lines) =>
            {
                var resetDict = new SortedDictionary<int, int>();
                // A threshold that appears twice keeps the later value instead of failing.
                foreach (var (from, to) in table) resetDict[from] = to;

                return new GachaConfig(enabled, lines, resetAt, resetDict);
            }));
    }

    /// <summary>
    /// The highest threshold not above the count decides. With 10 to 5 and 50 to 20, 30 spins
    /// become 5 and 70 become 20, while 7 stay 7.
    /// </summary>
    public int GetResetSpinsTo(int currentSpins) =>
        _resetDict.Keys.FirstOrDefault(int.MaxValue) <= currentSpins ? _resetDict.FloorEntry(currentSpins).Value : currentSpins;

    /// <summary>
    /// A line without a schedule is always active; one with a schedule needs an entry that is
    /// active now.
    /// </summary>
    public IEnumerable<GachaLineDescription> GetActiveLines(DateTime now) =>
        Lines.Where(line => line.Schedule.Map(schedule => schedule.FindActiveEntry(now).IsExists).GetOrElse(true));
}
