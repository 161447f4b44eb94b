namespace Tharn.Meta.Players;

using global::Nexarch.Domain.Model;
using global::Nexarch.Domain.Model.Bundles;
using global::Nexarch.Domain.Model.Players;
using global::Tharn.Meta.Model;

/// <summary>How much of each currency a player has earned today, and how much a day allows.</summary>
public sealed class TharnRewardLimit(PlayerSnapshot player, TharnCatalog catalog)
{
    public const string ResetRewardLimitTaskIdStr = "reset_reward_limit";

    private static readonly (Currency Currency, BundlePath Setting)[] Limits =
    [
        (TharnCurrency.Hard, "reward_limit/hard_limit"), (TharnCurrency.Soft, "reward_limit/soft_limit"),
        (TharnCurrency.GachaKey, "reward_limit/keys_limit"),
    ];

    /// <summary>When the next day begins; null while nothing waits for it.</summary>
    public DateTimeOffset? RewardLimitDate { get; } =
        player.Schedule.Tasks.FirstOrDefault(task => task.Id.Value == ResetRewardLimitTaskIdStr)?.ExecuteAt;

    /// <summary>Only the currencies that have a limit.</summary>
    public IReadOnlyList<FarmedRewardLimit> GetDailyFarmedResult() =>
    [
        .. Limits
            .Select(limit => new FarmedRewardLimit(
                limit.Currency, player.Profile.Attributes.GetInt("daily_farmed__" + limit.Currency.Name, 0),
                catalog.Raw.Settings.GetInt(limit.Setting, 0)))
            .Where(limit => limit.Max > 0),
    ];

    public readonly record struct FarmedRewardLimit(Currency Currency, int Farmed, int Max)
    {
        public bool IsLimitReached => Farmed >= Max;
    }
}
