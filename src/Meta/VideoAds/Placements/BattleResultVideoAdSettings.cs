namespace Tharn.Meta;

/// <summary>What the catalog says of the video that a player may watch after a match.</summary>
public sealed class BattleResultVideoAdSettings
{
    private static readonly BundlePath OfferAdPopupViewLimitAttr = "ad/postcombat/offer_ad_popup/view_limit";

    /// <summary>As players are told.</summary>
    public required Option<int> RewardBonusPercent { get; init; }

    /// <summary>In a day; nothing where there is no limit.</summary>
    public required Option<int> ViewLimit { get; init; }

    public required bool LimitAffectsByGlobalLimit { get; init; }

    public required string Placement { get; init; }

    /// <summary>How often a player who goes on without the video is asked once more, by experiment group; −1 for any number.</summary>
    public required IReadOnlyDictionary<Option<ExperimentGroup>, int> OfferAdPopupViewLimit { get; init; }

    public static Validated<BattleResultVideoAdSettings> Create(ICatalog catalog) =>
        Protected.Result(protector => new BattleResultVideoAdSettings
        {
            RewardBonusPercent = protector.Strip(catalog.IntSetting("ad/postcombat/reward_bonus", 0)) is > 0 and var percent
                ? Option.Some(percent)
                : default,
            ViewLimit = protector.Strip(catalog.LimitSetting("ad/postcombat/view_limit")),
            LimitAffectsByGlobalLimit = protector.Strip(catalog.BoolSetting("ad/postcombat/daily_limit_toggle", false)),
            Placement = protector.Strip(catalog.OptTextSetting("ad/postcombat/placement")).GetOrElse(""),
            OfferAdPopupViewLimit = protector.Strip(ValidatedOfferAdPopupViewLimit(catalog)),
        });

    public static Validated<IReadOnlyDictionary<Option<ExperimentGroup>, int>> ValidatedOfferAdPopupViewLimit(ICatalog catalog) =>
        Protected.Result<IReadOnlyDictionary<Option<ExperimentGroup>, int>>(protector =>
        {
            var common = protector.Strip(catalog.IntSetting(OfferAdPopupViewLimitAttr, 0));
            var limits = CatalogSettingsReader.GroupSettings(OfferAdPopupViewLimitAttr)
                .ToDictionary(entry => Option.Some(entry.Group), entry => protector.Strip(catalog.IntSetting(entry.Path, common)));
            limits.Add(default, common);
            return limits;
        });
}
