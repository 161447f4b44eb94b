/*
 * Reads one season from its blueprint and converts between points and levels. From runs the
 * private constructor inside Parsers.Parse, which turns the blueprint's attributes into fields;
 * ReadLevels finds the levels by tag, sorts them and checks their numbering. The point methods
 * depend on that: the level at index 0 is level 1, and so on without gaps. Each level holds its
 * own points, not a running total.
 */
namespace Tharn.Meta;

/// <summary>One season of the battle pass: when it runs, what its premium line costs, and its levels from 1 up.</summary>
public sealed class BattlepassSeasonDescription
{
    private const string LevelsLineAttr = "levels_line";

    public readonly IReadOnlyList<BattlepassLevelDescription> Levels;
    public readonly ItemBlueprintId Id = Attributes.Custom(blueprint => blueprint.Id);
    public readonly string Sku;
    public readonly DateTimeOffset StartAt;
    public readonly DateTimeOffset EndAt;
    public readonly Option<int> DbId;
    public readonly int Number;
    public readonly Option<int> TharnDbId1;
    public readonly Option<int> TharnDbId2;

    private BattlepassSeasonDescription(ICatalogData catalog, Func<Tag, Validated<BattlepassContent>> readContent)
    {
        // The order is that of the errors.
        Levels = Attributes.Custom(season => ReadLevels(catalog, readContent, season)).Value;
        Sku = Attributes.String("sku");
        DateRange range = Attributes.Custom(season => ValidationUtils.ShouldHasDateRangeAttrs(season, "start_at", "end_at"));
        DbId = Attributes.IntOpt("db_id");
        Number = Attributes.Int("season_number");
        TharnDbId1 = Attributes.IntOpt("tharn_db_id_1");
        TharnDbId2 = Attributes.IntOpt("tharn_db_id_2");
        // Offset zero takes the catalog's dates as UTC, whatever the server's time zone.
        StartAt = new DateTimeOffset(range.Start, TimeSpan.Zero);
        EndAt = new DateTimeOffset(range.End, TimeSpan.Zero);
    }

    /// <summary>
    /// The end doesn't belong to the season, so when one ends at the very moment the next starts,
    /// just the later one is active.
    /// </summary>
    public bool IsActive(DateTimeOffset now) => StartAt.HasCome(now) && !EndAt.HasCome(now);

    public int MaxPoints => GetPointsFor(Levels.Count);

    /// <summary>As players read it.</summary>
    public string DollarPrice { get; } =
        Attributes.Custom(blueprint => blueprint.Attributes.GetStringWithConversion("DollarPrice", "")!);

    public static Validated<BattlepassSeasonDescription> From(
        ICatalogData catalog, Func<Tag, Validated<BattlepassContent>> readContent, ItemBlueprint season) =>
        Parsers.Parse(season, () => new BattlepassSeasonDescription(catalog, readContent));

    /// <summary>What completes so many levels. One that nobody is to reach may ask for as much as a number holds.</summary>
    public int GetPointsFor(int levels) => (int)Math.Min(int.MaxValue, Levels.Take(levels).Sum(level => (long)level.Points));

    /// <summary>The last level that these points complete.</summary>
    public Option<BattlepassLevelDescription> GetLevelByPoints(int points)
    {
        // With levels of 100 and 200 points, 99 points give None, 100 to 299 give level 1, and 300
        // or more give level 2.
        var reached = Option<BattlepassLevelDescription>.None;
        // A long, since the sum of several int values may pass int.MaxValue; an overflow would
        // make a level look reached.
        var needed = 0L;
        foreach (var level in Levels)
        {
            needed += level.Points;
            if (points < needed) break;

            reached = Option.Some(level);
        }

        return reached;
    }

    private static Validated<IReadOnlyList<BattlepassLevelDescription>> ReadLevels(
        ICatalogData catalog, Func<Tag, Validated<BattlepassContent>> readContent, ItemBlueprint season)
    {
        // Without a levels_line attribute, the season's own id serves as the tag that marks its
        // levels.
        var tag = Validate.ShouldHasOptStringAttr(season, LevelsLineAttr).Map(text => Tag.ValueOf(text.GetOrElse(season.Id.Value)));
        var items = tag.IsSuccess ? catalog.FindItemBlueprints(tag.Value) : [];
        var errors = new List<ValidationError>(tag.Errors);
        if (items.Count == 0)
        {
            errors.Add(new ValidationError(
                LevelsLineAttr,
                "The battlepass season has no levels (each level must be marked with a tag equal to the season id).",
                season));
        }

        // A level that fails to parse is dropped and its error kept. If level 2 of 3 fails, 1 and
        // 3 remain, so the sequence error below is reported too.
        var levels = items.Select(item => Parsers.Parse(item, () => new BattlepassLevelDescription(readContent))).TakeValid(errors);
        // The check below compares numbers with positions, so it needs the sorted list.
        levels.Sort();
        // Catches gaps, a wrong start and duplicates: in 1, 1, 2 the second item should be 2 but
        // is 1.
        if (levels.Where((level, index) => level.Level != index + 1).Any())
        {
            errors.Add(new ValidationError(
                LevelsLineAttr,
                "The battlepass season contains an incorrect sequence of levels. Levels must start with 1 and contain no gaps.",
                season));
        }

        return errors.Count > 0
            ? Validated.Fail<IReadOnlyList<BattlepassLevelDescription>>(errors)
            : Validated.Success<IReadOnlyList<BattlepassLevelDescription>>(levels);
    }
}
