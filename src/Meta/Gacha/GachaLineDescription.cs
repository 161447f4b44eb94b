/*
 * Builds the gacha lines from catalog items and yields either the whole set or the errors found.
 * CollectFrom parses the tagged items into steps, groups them by kind, reads the video settings of
 * each kind and hands both to Create, which sorts the steps into three lists and checks them. The
 * schedule has to be collected beforehand: its entries are attached to the lines and also checked
 * against the kinds found here.
 */
namespace Tharn.Meta;

/// <summary>A line of the gacha with its steps, each list in the catalog's order.</summary>
public sealed record GachaLineDescription(
    GachaLineKind Kind,
    IReadOnlyList<GachaLineEntry> Special,
    IReadOnlyList<GachaLineEntry> Super,
    IReadOnlyList<GachaLineEntry> Regular,
    GachaLineVideoAdSettings VideoAd,
    Option<GachaLineSchedule> Schedule)
{
    public static Validated<IReadOnlyList<GachaLineDescription>> CollectFrom(
        ICatalogData catalog, ShardsCollection knownShards, GachaSchedule gachaSchedule)
    {
        var errors = new List<ValidationError>();
        var steps = catalog.FindItemBlueprints(GachaLineEntry.Tag)
            .Select(item => Parsers.Parse(item, () => new GachaLineEntry(catalog, knownShards)))
            .TakeValid(errors);
        var kinds = steps.GroupBy(step => step.Kind).ToList();
        var lines = kinds.Select(kind => GachaLineVideoAdSettings.Parse(catalog, kind.Key)
                .FlatMap(videoAd => Create(kind.Key, [.. kind], videoAd, gachaSchedule)))
            .TakeValid(errors);
        // Without a single valid step the schedule is not checked, so a catalog that has a
        // schedule but no gacha items gives an empty list instead of errors.
        if (kinds.Count > 0)
        {
            errors.AddRange(gachaSchedule.Entries
                .Where(scheduled => !kinds.Exists(kind => kind.Key == scheduled.Key))
                .SelectMany(scheduled => scheduled.Value)
                .Select(entry => new ValidationError("kind", $"Unknown gacha line kind '{entry.Kind}'", entry.Blueprint)));
        }

        return errors.Count > 0
            ? Validated.Fail<IReadOnlyList<GachaLineDescription>>(errors)
            : Validated.Success<IReadOnlyList<GachaLineDescription>>(lines);
    }

    private static Validated<GachaLineDescription> Create(
        GachaLineKind kind, IReadOnlyList<GachaLineEntry> entries, GachaLineVideoAdSettings videoAd, GachaSchedule gachaSchedule)
    {
        // The step value and the super tag decide the list: step 10 without the tag is special,
        // step 10 with it is super, and no step at all is regular. A super step cannot end up
        // among the regular ones, because GachaLineEntry.ParseStep demands a value for it.
        var line = new GachaLineDescription(
            kind,
            [.. entries.Where(entry => entry is { Step.IsExists: true, IsSuper: false })],
            [.. entries.Where(entry => entry is { Step.IsExists: true, IsSuper: true })],
            [.. entries.Where(entry => entry.Step.IsEmpty)],
            videoAd,
            gachaSchedule.Entries.GetOptional(kind).Map(times => new GachaLineSchedule(times)));
        var errors = new List<ValidationError>();
        Check(line.Regular.Count > 0, "Gacha line should has at least one regular step");
        Check(line.Super.Count > 0, "Gacha line should has at least one super step");
        // The first condition keeps a line without super steps from being reported twice. Super
        // steps with minimums of 5 and 20 fail here, as none would cover a player with fewer than
        // 5 spins.
        Check(
            line.Super.Count == 0 || line.Super.Any(step => step.MinSpinCount.GetOrElse(0) == 0),
            "Gacha line should has at least one super step with 0 or empty min level");
        return errors.Count > 0 ? Validated.Fail<GachaLineDescription>(errors) : Validated.Success(line);

        void Check(bool condition, string message)
        {
            if (!condition) errors.Add(new ValidationError($"Gacha line '{kind}'", message));
        }
    }
}
