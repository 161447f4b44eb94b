using Client.Texts;
using Engine;

namespace Client.Battle;

/// <summary>What a match has paid in all, and what a video or premium would add.</summary>
public sealed class PostCombatRewardWidget : Component
{
    private int _shownSecond = -1;

    [Authored]
    private PostCombatRewardTooltipWidget _tooltip = null!;

    [Authored]
    private CurrencyAmounts _battleRewards = null!;

    [Authored]
    private CurrencyAmounts _adReward = null!;

    [Authored]
    private SceneObject _adRewardCollected = null!;

    [Authored]
    private CurrencyAmounts _premiumReward = null!;

    [Authored]
    private SceneObject _premiumRewardCollected = null!;

    /// <summary>Stands in place of the rewards when today's are used up.</summary>
    [Authored]
    private SceneObject _limitsContainer = null!;

    [Authored]
    private Text _timer = null!;

    public Button BattleRewardButton = null!;
    public Button WatchAdButton = null!;
    public Button GetPremiumButton = null!;

    public SceneObject Tooltip => _tooltip.SceneObject;

    public void SetRewards(PostCombatRewards rewards)
    {
        var isLimitReached = rewards is { BattleSoft: < 1, BattleHard: < 1, BattleKeys: < 1 };
        _battleRewards.Show(rewards.TotalSoft, rewards.TotalHard, rewards.TotalKeys);
        (_battleRewards.SceneObject.Active, _limitsContainer.Active) = (!isLimitReached, isLimitReached);

        // Keys alone are not worth a video.
        WatchAdButton.SceneObject.Active = rewards.AdState == PostCombatRewardsState.Available && rewards.AdSoft + rewards.AdHard > 0;
        _adReward.Show(rewards.AdSoft, rewards.AdHard, rewards.AdKeys);
        _adRewardCollected.Active = rewards.HasAdBonus;

        GetPremiumButton.SceneObject.Active = rewards is { PremiumState: PostCombatRewardsState.Available, PremiumSoft: > 0 };
        _premiumReward.Show(rewards.PremiumSoft);
        _premiumRewardCollected.Active = rewards.HasPremiumBonus && !isLimitReached;
        _tooltip.SetRewards(rewards);
    }

    public void UpdateRewardLimitTimer(TimeSpan delay)
    {
        var second = (int)delay.TotalSeconds;
        if (second == _shownSecond || !_limitsContainer.Active) return;
        _shownSecond = second;
        _timer.TimeSpanToTimer(delay);
    }
}
