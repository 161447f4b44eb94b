/*
 * Reads the catalog's settings for offer videos and fills in each absent one: an empty placement,
 * no view limit, a period of one day, and counting against the common limit.
 */
namespace Tharn.Meta;

/// <summary>What the catalog says of offers that are paid for by watching videos.</summary>
public sealed class OfferVideoAdSettings
{
    /// <summary>
    /// Create turns this into nothing, as if the setting were absent; 0 stays a limit, one that is
    /// reached before the first video.
    /// </summary>
    public const int UnlimitedViews = -1;

    public required string Placement { get; init; }

    public required Option<int> ViewLimit { get; init; }

    public required TimeSpan ResetPeriod { get; init; }

    public required bool LimitAffectsByGlobalLimit { get; init; }

    public static Validated<OfferVideoAdSettings> Create(ICatalog catalog) => Protected.Result(protector => new OfferVideoAdSettings
    {
        Placement = protector.Strip(catalog.OptTextSetting("ad/offer/placement")).GetOrElse(""),
        ViewLimit = protector.Strip(catalog.OptIntSetting("ad/offer/view_limit")).Filter(limit => limit != UnlimitedViews),
        ResetPeriod = protector.Strip(catalog.DurationSetting("ad/offer/reset_period", TimeSpan.FromDays(1))),
        LimitAffectsByGlobalLimit = protector.Strip(catalog.BoolSetting("ad/offer/global_limit_toggle", true)),
    });
}
