/*
 * Reads from the catalog which bots exist, for whom they may be picked and what they bring.
 * Collect finds the tagged items and Parse makes a definition of each, joining a selection
 * strategy from the item's rating or gear score bounds with a preset that BotPresetParser reads
 * from the item's XML. Mistakes come back as validation errors that carry the item.
 */
namespace Tharn.Meta;

/// <summary>A kind of bot: for which players it may be taken, and what it brings.</summary>
public sealed record BotDefinition(
    ItemBlueprintId Id, bool IsGeneric, bool IsStarterAlly, bool IsStarterEnemy, IBotSelectionStrategy SelectionStrategy, BotPreset Preset)
{
    private static readonly Tag Bot = "bot_preset";
    private static readonly Tag StarterAlly = "bot_preset_starter_ally";
    private static readonly Tag StarterEnemy = "bot_preset_starter_enemy";

    /// <summary>
    /// An item with several of the tags is read once and gives one definition with several flags
    /// set, so it can turn up in more than one list of BotGeneratorConfig.
    /// </summary>
    public static Validated<IReadOnlyList<BotDefinition>> Collect(ITharnCatalog catalog) => catalog.Raw.ItemBlueprints
        .Where(item => item.HasTag(Bot) || item.HasTag(StarterAlly) || item.HasTag(StarterEnemy))
        .ReadAll(item => Parse(catalog, item.HasTag(Bot), item.HasTag(StarterAlly), item.HasTag(StarterEnemy), item));

    public static Validated<BotDefinition> Parse(
        ITharnCatalog catalog, bool isGeneric, bool isStarterAlly, bool isStarterEnemy, ItemBlueprint item) => Protected.Result(protector =>
    {
        var strategy = protector.Strip(GetBotSelectionStrategy(item));
        var preset = protector.Strip(ParsePreset(catalog, item));
        return new BotDefinition(item.Id, isGeneric, isStarterAlly, isStarterEnemy, strategy, preset);
    }, item);

    /// <summary>Its mistakes name a creature, which many presets have.</summary>
    private static Validated<BotPreset> ParsePreset(ITharnCatalog catalog, ItemBlueprint item)
    {
        var preset = Validate.ShouldHasStringAttr(item, "preset").FlatMap(xml => BotPresetParser.Parse(catalog, xml));
        if (preset.IsSuccess) return preset;
        // The parser is given only the catalog and the text, so the item is added to its errors
        // here; property and message stay as they were.
        return Validated.Fail<BotPreset>(
            [.. preset.Errors.Select(error => new ValidationError(error.PropertyName, error.ErrorMessage, item))]);
    }

    public static Validated<IBotSelectionStrategy> GetBotSelectionStrategy(ItemBlueprint item)
    {
        var min = item.Attributes.GetIntOptional("min_league_rating");
        var max = item.Attributes.GetIntOptional("max_league_rating");
        // League rating bounds go before gear score: the scores are read only when both ratings
        // are absent.
        if (min.IsEmpty && max.IsEmpty)
        {
            return Validated.From<double, double, IBotSelectionStrategy>(
                Validate.ShouldHasDoubleAttr(item, "min_gear_score"),
                Validate.ShouldHasDoubleAttr(item, "max_gear_score"),
                (minScore, maxScore) => new BotGearScoreSelectionStrategy(minScore, maxScore));
        }

        // One bound alone fails, and this is tested first because the comparison after it needs
        // both values. Equal bounds pass: 100 to 100 is a range, 200 to 100 is not.
        return min.IsEmpty || max.IsEmpty ? Fail("Bot definition preset should has both or none league rating bounds")
            : min.Value > max.Value ? Fail("Bot definition min_league_rating should be less or equals to max_league_rating")
            : Validated.Success<IBotSelectionStrategy>(
                new BotLeagueRatingSelectionStrategy(new LeagueRating(min.Value), new LeagueRating(max.Value)));

        Validated<IBotSelectionStrategy> Fail(string message) => Validated.Fail<IBotSelectionStrategy>("league_rating", message, item);
    }
}
