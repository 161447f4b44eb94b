/*
 * Reads the video settings of one line from the catalog's settings, under a path made of the
 * line's kind: for a kind named x the limit is at gacha/x/view_limit. The four values are
 * validated separately and then joined into one record.
 */
namespace Tharn.Meta;

/// <summary>How often a line can be spun for watching a video.</summary>
public sealed record GachaLineVideoAdSettings(
    Option<int> DailyLimit, bool DailyLimitAffectsByGlobalLimit, string Placement, TimeSpan ResetTime)
{
    public static Validated<GachaLineVideoAdSettings> Parse(ICatalogData catalog, GachaLineKind gachaKind)
    {
        var root = $"gacha/{gachaKind}";
        // A negative limit means that there is none: -1 becomes an empty option, while 0 stays a
        // limit of zero.
        return Validated.From(
            Validate.ShouldHasIntAttr(catalog.Settings, $"{root}/view_limit", 0, Settings.ErrorLocation),
            Validate.ShouldHasBoolAttr(catalog.Settings, $"{root}/daily_limit_toggle", Settings.ErrorLocation, true),
            Validate.ShouldHasStringAttr(catalog.Settings, $"{root}/placement", Settings.ErrorLocation),
            ParseResetTime(catalog.Settings, $"{root}/reset_time"),
            (limit, affected, placement, resetTime) => new GachaLineVideoAdSettings(
                limit < 0 ? default : Option.Some(limit), affected, placement, resetTime));
    }

    /// <summary>
    /// The time is required, yet it is read as optional first, so that a missing value and a badly
    /// formatted one get different messages.
    /// </summary>
    private static Validated<TimeSpan> ParseResetTime(IReadonlyBundle settings, BundlePath path) => Validate
        .ShouldHasOptTimeSpanAttr(settings, path, Settings.ErrorLocation, "Can't parse gacha video ad reset time. Bad format.")
        .FlatMap(time => time.TryGetValue(out var span)
            ? Validated.Success(span)
            : Validated.Fail<TimeSpan>(path.Value, "Can't find gacha video ad reset time.", Settings.ErrorLocation));
}
