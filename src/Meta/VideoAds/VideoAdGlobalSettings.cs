namespace Tharn.Meta;

/// <summary>How many rewarded videos a player may watch in a day, over all places that count.</summary>
public sealed class VideoAdGlobalSettings
{
    private static readonly BundlePath ResetTimeAttr = "ad/reset_time";

    /// <summary>Nothing where there is no limit.</summary>
    public required Option<int> DailyLimit { get; init; }

    /// <summary>The time of day (UTC) at which a day begins.</summary>
    public required TimeSpan ResetTime { get; init; }

    public static Validated<VideoAdGlobalSettings> Create(ICatalog catalog) => Validated.From(
        catalog.LimitSetting("ad/view_limit"),
        GetResetTime(catalog.Settings),
        (limit, resetTime) => new VideoAdGlobalSettings { DailyLimit = limit, ResetTime = resetTime });

    public static Validated<TimeSpan> GetResetTime(IReadonlyBundle settings) =>
        Validate.ShouldHasOptStringAttr(settings, ResetTimeAttr, Settings.ErrorLocation)
            .FlatMap(text => text.TryGetValue(out var time) ? ParseTime(time) : Validated.Success(TimeSpan.Zero));

    private static Validated<TimeSpan> ParseTime(string text)
    {
        if (text.Split(':') is not [var first, var second] || !int.TryParse(first, out var hours) || !int.TryParse(second, out var minutes))
            return Fail("Should have a format of 'HH:mm'.");

        if (hours is < 0 or > 23) return Fail("Hours should be between 0 and 23.");
        return minutes is < 0 or > 59 ? Fail("Minutes should be between 0 and 59.") : Validated.Success(new TimeSpan(hours, minutes, 0));

        static Validated<TimeSpan> Fail(string message) => Validated.Fail<TimeSpan>(ResetTimeAttr.Value, message);
    }
}
