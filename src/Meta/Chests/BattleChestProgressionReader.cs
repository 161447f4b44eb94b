/*
 * Turns the catalog's tagged blueprints into one ordered row of chests for each league, or into
 * validation errors. Read first decides whether the chests are shared by all leagues, then files
 * each entry under its leagues by step, and at last checks that no row has a gap and no league is
 * without chests. BattleChest relies on these checks when it looks up a league's row and takes the
 * chest of a step at index step - 1.
 */
namespace Tharn.Meta;

/// <summary>Reads the chests of all leagues. Either every chest names its league, or none does and all leagues have the same.</summary>
internal static class BattleChestProgressionReader
{
    public static readonly Tag Tag = "battlechest";

    private static readonly BundlePath League = "league";
    private static readonly BundlePath Step = "step";
    /// <summary>
    /// For faults of a whole row or league, where no single blueprint can be blamed.
    /// </summary>
    private static readonly CustomErrorLocation Location = new("BattleChest");

    /// <summary>Stops at the first mistake.</summary>
    public static Validated<IReadOnlyDictionary<LeagueGroupId, IReadOnlyList<BattleChestProgressionEntry>>> Read(
        ICatalog catalog, LeagueGroups groups)
    {
        var items = catalog.FindItemBlueprints(Tag);
        // True only if no chest names a league; a mix is refused below, since a chest without a
        // league would then have no clear place.
        var isShared = items.All(HasNoLeague);
        if (!isShared && items.Any(HasNoLeague))
            return Fail([.. items.Select(item => new ValidationError(League.Value, "Value required", item))]);

        // Blueprints may come in any order; the sorted inner dictionary puts each league's chests
        // in order of step.
        var chests = new Dictionary<LeagueGroupId, SortedDictionary<int, BattleChestProgressionEntry>>();
        foreach (var item in items)
        {
            var leagues = isShared
                ? Validated.Success<IReadOnlyList<LeagueGroupId>>([.. groups.Groups.Select(group => group.Id)])
                : ReadLeague(item);
            if (leagues.IsFail) return Fail(leagues.Errors);
            var entry = CreateEntry(catalog, item);
            if (entry.IsFail) return Fail(entry.Errors);
            // A shared chest puts the same entry object into every league's row.
            foreach (var league in leagues.Value)
            {
                if (!chests.TryGetValue(league, out var steps)) chests.Add(league, steps = []);
                if (steps.TryAdd(entry.Value.StepNumber, entry.Value)) continue;
                return Fail([isShared
                    ? new ValidationError(Step.Value, "Duplicate value", item)
                    : new ValidationError($"{League}, {Step}", "Duplicate pair", item)]);
            }
        }

        foreach (var steps in chests.Values)
        {
            // Steps 1, 2 and 4 make a count of 3, so 1 to 3 are tried and 3 is reported. Steps are
            // distinct and positive, so finding all of 1 to the count rules out gaps, and 0 can
            // only mean that none is missing.
            var missed = Enumerable.Range(1, steps.Count).FirstOrDefault(step => !steps.ContainsKey(step));
            if (missed > 0) return Fail([new ValidationError(Step.Value, $"Broken sequence. Missed value: {missed}", Location)]);
        }

        // Matters when chests name their leagues, as shared ones have been filed under all of
        // them.
        return groups.Groups.FirstOrDefault(group => !chests.ContainsKey(group.Id)) is { } forgotten
            ? Fail([new ValidationError(League.Value, $"Missed entry for league: {forgotten.Id}", Location)])
            : Validated.Success<IReadOnlyDictionary<LeagueGroupId, IReadOnlyList<BattleChestProgressionEntry>>>(
                chests.ToDictionary(league => league.Key, league => (IReadOnlyList<BattleChestProgressionEntry>)[.. league.Value.Values]));

        Validated<IReadOnlyList<LeagueGroupId>> ReadLeague(ItemBlueprint item) => Validate.ShouldHasStringAttr(item, League)
            .Map(text => new LeagueGroupId(text))
            .FlatMap(id => groups.GetGroupBy(id).IsExists
                ? Validated.Success<IReadOnlyList<LeagueGroupId>>([id])
                : Validated.Fail<IReadOnlyList<LeagueGroupId>>(League.Value, $"Unknown league: {id}", item));
    }

    /// <summary>
    /// The step is checked before the entry is built, because it becomes the entry's StepNumber,
    /// and a 0 or less would have no place in a row counted from 1.
    /// </summary>
    private static Validated<BattleChestProgressionEntry> CreateEntry(ICatalog catalog, ItemBlueprint item) =>
        Validate.ShouldHasIntAttr(item, Step)
            .And(step => step > 0, Step.Value, "Value must be > 0", item)
            .FlatMap(step => BattleChestProgressionEntry.Create(catalog, step, default, item));

    private static bool HasNoLeague(ItemBlueprint item) => item.Attributes.GetOptional(League).IsEmpty;

    private static Validated<IReadOnlyDictionary<LeagueGroupId, IReadOnlyList<BattleChestProgressionEntry>>> Fail(
        IReadOnlyCollection<ValidationError> errors) =>
        Validated.Fail<IReadOnlyDictionary<LeagueGroupId, IReadOnlyList<BattleChestProgressionEntry>>>(errors);
}
