/*
 * Reads the daily limits and the delay before their reset from the catalog settings.
 */
namespace Tharn.Meta;

/// <summary>How much of a currency matches give a player in a day; a currency without an entry has no limit.</summary>
public sealed record RewardLimitConfig(IReadOnlyDictionary<Currency, int> CurrencyLimits, TimeSpan ResetLimitDelay)
{
    private static readonly (Currency Currency, BundlePath Path)[] Limits =
    [
        (TharnCurrency.Hard, "reward_limit/hard_limit"),
        (TharnCurrency.Soft, "reward_limit/soft_limit"),
        (TharnCurrency.GachaKey, "reward_limit/keys_limit"),
    ];

    private static readonly BundlePath ResetLimitDelayAttr = "reward_limit/reset_limit_delay";

    public static Validated<RewardLimitConfig> CreateFrom(ICatalog catalog) => Protected.Result(protector =>
    {
        // Keeps the order of Limits, which TharnRewardLimit follows when it lists how much was
        // farmed.
        var limits = new OrderedDictionary<Currency, int>();
        foreach (var (currency, path) in Limits)
        {
            // Zero and negative numbers are dropped like missing ones: a hard_limit of 500 becomes
            // an entry, 0 means no limit. Entries are thus above zero.
            protector.Strip(Validate.ShouldHasOptIntAttr(catalog.Settings, path, Settings.ErrorLocation))
                .Filter(limit => limit > 0)
                .Just(limit => limits.Add(currency, limit));
        }

        var delay = protector.Strip(Validate.ShouldHasOptTimeSpanAttr(catalog.Settings, ResetLimitDelayAttr, Settings.ErrorLocation));
        // Without the setting the delay is zero, so TharnRewardLimit schedules the reset with no
        // wait.
        return new RewardLimitConfig(limits, delay.GetOrElse(TimeSpan.Zero));
    });
}
