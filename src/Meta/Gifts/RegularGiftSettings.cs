using Nexarch.Domain.Model.PushNotification;

namespace Tharn.Meta;

/// <summary>How often the daily gift comes for nothing, and how often by a video in between.</summary>
public sealed class RegularGiftSettings
{
    private static readonly BundlePath ResetDescriptionIdPath = "ad/free_chest/notify/reset/message_id", DelayPath = "regular_gift/delay";

    /// <summary>Between two free gifts; nothing where there is no limit.</summary>
    public required Option<int> VideoAdDailyLimit { get; init; }

    public required bool VideoAdDailyLimitAffectsByDailyLimit { get; init; }

    /// <summary>Players are shown that a video brings one more.</summary>
    public required bool VideoAdTutorEnabled { get; init; }

    public required TimeSpan DelayBetweenFreeGifts { get; init; }

    public required string Placement { get; init; }

    /// <summary>Tells a player that the next gift is there.</summary>
    public required Option<PushNotificationDescription> ResetNotificationDescription { get; init; }

    public static Validated<RegularGiftSettings> Create(ICatalog catalog) => Protected.Result(protector => new RegularGiftSettings
    {
        VideoAdDailyLimit = protector.Strip(catalog.LimitSetting("ad/free_chest/view_limit")),
        VideoAdDailyLimitAffectsByDailyLimit = protector.Strip(catalog.BoolSetting("ad/free_chest/daily_limit_toggle", true)),
        VideoAdTutorEnabled = protector.Strip(catalog.BoolSetting("ad/free_chest/tutor_enabled", false)),
        Placement = protector.Strip(catalog.TextSetting("ad/free_chest/placement")),
        ResetNotificationDescription =
            protector.Strip(PushNotificationSettings.FindNotificationDescription(catalog, ResetDescriptionIdPath)),
        DelayBetweenFreeGifts = protector.Strip(catalog.DurationSetting(DelayPath, default).Map(_ => GetDelay(catalog.Settings))),
    });

    public static TimeSpan GetDelay(IBundleAttributeProvider settings) =>
        settings.GetOptional(DelayPath).IsExists ? settings.GetTimeSpanWithConversion(DelayPath, default)
        : settings.GetIntOptional("regular_gift/delay_minutes").TryGetValue(out var minutes) ? TimeSpan.FromMinutes(minutes)
        : TimeSpan.FromHours(4);
}
