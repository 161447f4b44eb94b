/*
 * Reads the five cinema settings and checks them together, so that the placement gets a complete
 * set or none. Create tells three cases apart: no setting at all gives a success without settings,
 * a sound set gives the settings, and anything else is a failure. GetContent turns the loot box id
 * into its content on the way.
 */
namespace Tharn.Meta;

/// <summary>What the catalog says of the lobby's cinema; a catalog without any of its settings has none.</summary>
public sealed class CinemaVideoAdSettings
{
    private static readonly BundlePath LootboxPath = "ad/cinema/lootbox";
    private static readonly BundlePath ViewLimitPath = "ad/cinema/view_limit";
    private static readonly BundlePath GlobalLimitTogglePath = "ad/cinema/global_limit_toggle";
    private static readonly BundlePath TimerPath = "ad/cinema/timer";
    private static readonly BundlePath PlacementPath = "ad/cinema/placement";

    public required WellKnownLootBoxContent Content { get; init; }

    /// <summary>
    /// Create accepts only values above zero.
    /// </summary>
    public required int ViewLimit { get; init; }

    public required bool LimitAffectsByGlobalLimit { get; init; }

    public required TimeSpan ViewLimitResetTime { get; init; }

    public required string Placement { get; init; }

    public static Validated<Option<CinemaVideoAdSettings>> Create(ICatalog catalog)
    {
        BundlePath[] all = [LootboxPath, ViewLimitPath, GlobalLimitTogglePath, TimerPath, PlacementPath];
        // One present path is enough to go on. A catalog with only a timer is then read as having
        // a cinema, though its loot box, limit and placement are read without a default.
        if (all.All(path => catalog.Settings.GetOptional(path).IsEmpty)) return Validated.Success(Option.None<CinemaVideoAdSettings>());
        return Protected.Result(protector => Option.Some(new CinemaVideoAdSettings
        {
            Content = protector.Strip(GetContent(catalog)),
            ViewLimit = protector.Strip(catalog.IntSetting(ViewLimitPath)
                .FlatMap(limit => ValidationUtils.Positive(limit, ViewLimitPath.Value, Settings.ErrorLocation))),
            LimitAffectsByGlobalLimit = protector.Strip(catalog.BoolSetting(GlobalLimitTogglePath, true)),
            ViewLimitResetTime = protector.Strip(catalog.DurationSetting(TimerPath)),
            Placement = protector.Strip(catalog.TextSetting(PlacementPath)),
        }));
    }

    /// <summary>
    /// An id that the catalog doesn't know becomes a validation failure under the loot box path,
    /// not an exception; a known one can still fail in From.
    /// </summary>
    public static Validated<WellKnownLootBoxContent> GetContent(ICatalog catalog) => catalog.TextSetting(LootboxPath).FlatMap(text =>
    {
        var id = LootBoxId.ValueOf(text);
        return catalog.FindLootBox(id).TryGetValue(out var lootBox)
            ? WellKnownLootBoxContent.From(lootBox)
            : Validated.Fail<WellKnownLootBoxContent>(LootboxPath.Value, $"Loot box with id '{id}' not found", Settings.ErrorLocation);
    });
}
