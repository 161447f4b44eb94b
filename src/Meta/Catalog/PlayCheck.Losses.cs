namespace Tharn.Meta;

// What players would lose with the next catalog.

public static partial class PlayCheck
{
    private static readonly Tag AccountLevels = "player_progression";
    private static readonly BundlePath LevelsLineAttr = "levels_line", LevelAttr = "level", RatingMaxAttr = "league/rating_max";

    /// <summary>What a level asks for, be it of an account, a season or a creature.</summary>
    private static readonly BundlePath[] LevelCosts =
        ["exp", "points", "upgrade/price", "upgrade/price_fixed", "upgrade/shards_price_fixed"];

    /// <summary>Things that players keep, by their tags.</summary>
    private static readonly Tag[] Possessions =
        [TharnTags.Tharn, TharnTags.Slot, "weapon", "weapon_detail", "armor", "armor_detail", "battlepass_season"];

    /// <summary>
    /// What players may have of a published catalog that the next one takes away. Things are back as soon as a catalog has them again;
    /// what goes beyond the new ends of a season, a price and the rating is gone for good.
    /// </summary>
    public static IEnumerable<ValidationError> FindLosses(ICatalog published, ICatalog next)
    {
        const string Message = "players may own it, and it is no longer here";
        var nextLadders = Ladders(next);
        foreach (var part in published.Parts)
        {
            var place = new CustomErrorLocation(part.Id.Value);
            foreach (var item in part.ItemBlueprints.Where(item => Possessions.Any(item.HasTag) && next.FindItemBlueprint(item.Id).IsEmpty))
                yield return Fault(item.Id.Value, Message, place);
            foreach (var (name, levels) in Ladders(part))
            {
                foreach (var loss in CompareLevels(levels, nextLadders.GetValueOrDefault(name, [])))
                    yield return Fault(name, loss, place);
            }

            foreach (var currency in part.Currencies.Where(old => next.Currencies.All(found => found.Currency != old.Currency)))
                yield return Fault(currency.Currency.Name, Message, place);
            if (part.Settings.GetOptional(RatingMaxAttr).IsExists && RatingMax(next) < RatingMax(published))
            {
                yield return Fault(
                    RatingMaxAttr.Value, $"players may have a rating of {RatingMax(published)}, and would keep {RatingMax(next)}", place);
            }
        }
    }

    private static IEnumerable<string> CompareLevels(IReadOnlyList<ItemBlueprint> levels, IReadOnlyList<ItemBlueprint> next)
    {
        if (next.Count < levels.Count) yield return $"players may have level {levels.Count}, and it ends at {next.Count}";
        var cheaper =
            from pair in levels.Zip(next).Index()
            from path in LevelCosts
            let costs = (Old: NumberOf(pair.Item.First, path), New: NumberOf(pair.Item.Second, path))
            where costs.New < costs.Old
            select $"level {pair.Index + 1} asks for {costs.New} in place of {costs.Old} ({path}): "
                + "who has given more gets nothing back, and levels that are reached by it stay";
        // One change of a table often makes many levels cheaper.
        if (cheaper.FirstOrDefault() is { } first) yield return first;
    }

    /// <summary>All that players climb: what has a name of its own by that, account and seasons by the tags of their levels.</summary>
    private static Dictionary<string, IReadOnlyList<ItemBlueprint>> Ladders(ICatalogData catalog)
    {
        var ladders = catalog.Progressions.ToDictionary(line => line.Name, line => line.Levels);
        var seasons = catalog.FindItemBlueprints(BattlepassConfig.SeasonTag);
        foreach (var tag in seasons.Select(season => Tag.ValueOf(TextOf(season, LevelsLineAttr) ?? season.Id.Value)).Append(AccountLevels))
            ladders[tag.Value] = [.. catalog.FindItemBlueprints(tag).OrderBy(level => NumberOf(level, LevelAttr))];
        return ladders;
    }

    private static long RatingMax(ICatalog catalog) => catalog.Settings.GetOptional(RatingMaxAttr)
        .Map(rating => rating.UnderlyingType == typeof(long) ? rating.AsLong() : long.MaxValue).GetOrElse(long.MaxValue);
}
