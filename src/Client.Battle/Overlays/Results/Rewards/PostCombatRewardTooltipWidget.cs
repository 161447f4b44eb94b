using Engine;
using Tharn.Meta;

namespace Client.Battle;

/// <summary>Where the rewards come from, and how much more the day allows.</summary>
public sealed class PostCombatRewardTooltipWidget : Component
{
    [Authored]
    private CurrencyAmounts _baseRewardContainer = null!;

    [Authored]
    private CurrencyAmounts _watchAd = null!;

    [Authored]
    private CurrencyAmounts _premium = null!;

    [Authored]
    private SceneObject _rewardLimitSeparator = null!;

    [Authored]
    private SceneObject _rewardLimitContainer = null!;

    [Authored]
    private PostCombatRewardTooltipLimitWidget _softRewardLimit = null!;

    [Authored]
    private PostCombatRewardTooltipLimitWidget _hardRewardLimit = null!;

    [Authored]
    private PostCombatRewardTooltipLimitWidget _keyRewardLimit = null!;

    public void SetRewards(PostCombatRewards rewards)
    {
        var limits = rewards.FarmedRewardLimits;
        var hasPaid = _baseRewardContainer.Show(rewards.BattleSoft, rewards.BattleHard, rewards.BattleKeys);
        _baseRewardContainer.SceneObject.Active = hasPaid;
        _watchAd.SceneObject.Active = _watchAd.Show(rewards.AdSoft, rewards.AdHard, rewards.AdKeys) && rewards.HasAdBonus;
        _premium.SceneObject.Active = _premium.Show(rewards.PremiumSoft) && rewards.HasPremiumBonus;
        _rewardLimitContainer.Active = limits.Count > 0;
        _rewardLimitSeparator.Active = hasPaid && limits.Count > 0;
        _softRewardLimit.SetRewardLimit(limits, TharnCurrency.Soft);
        _hardRewardLimit.SetRewardLimit(limits, TharnCurrency.Hard);
        _keyRewardLimit.SetRewardLimit(limits, TharnCurrency.GachaKey);
    }
}
