namespace Tharn.Meta;

/// <summary>When a match ends because one side does nothing; the delays are in seconds.</summary>
public sealed record MatchEndByInactivityConfig(bool Enabled, int NotifyDelay, int StopMatchDelay)
{
    public static readonly BundlePath EnabledPath = "match_end_by_inactivity/enabled";
    public static readonly BundlePath NotifyDelayPath = "match_end_by_inactivity/notify_delay";
    public static readonly BundlePath StopMatchDelayPath = "match_end_by_inactivity/stop_match_delay";

    /// <summary>With the flag, on or off, both delays must be there.</summary>
    public static Validated<MatchEndByInactivityConfig> CreateFrom(ICatalog catalog) =>
        catalog.Settings.GetBoolOptional(EnabledPath).TryGetValue(out var enabled)
            ? Validated.From(
                    catalog.IntSetting(NotifyDelayPath),
                    catalog.IntSetting(StopMatchDelayPath),
                    (notify, stop) => new MatchEndByInactivityConfig(enabled, notify, stop))
                .And(
                    config => config.NotifyDelay < config.StopMatchDelay,
                    "notify and stop match delays",
                    "notify delay should be less then stop match delay",
                    Settings.ErrorLocation)
            : Validated.Success(new MatchEndByInactivityConfig(false, 0, 0));
}
