using Nexarch.Domain.Model;
using Session.Models;
using Tharn.Meta;

namespace Client.Battle;

/// <summary>Adds up what a match has paid, and keeps that up to date when a video or premium pays more.</summary>
internal sealed class MatchRewards : IDisposable
{
    private readonly BattleWindows _windows;
    private readonly IMetaData _metaData;
    private readonly IPremiumUpdater? _premiumUpdater;
    private PostCombatRewards? _rewards;

    public MatchRewards(BattleStateArgs args, IMetaData metaData, string gameId)
    {
        (_windows, _metaData) = (args.BattleWindows, metaData);
        Video = new VideoBonus(args, metaData, gameId, SetReward);
        _premiumUpdater = args.CreatePremium?.Invoke(args.BattleWindows);
        _premiumUpdater?.Initialize(gameId);
    }

    public VideoBonus Video { get; }

    /// <summary>What can't be bought is not offered.</summary>
    private PostCombatRewardsState PremiumState =>
        _metaData.LatestPlayerSnapshot?.Profile.Premium.IsActing(_metaData.MetaServerTime) == true ? PostCombatRewardsState.Rewarded
        : _premiumUpdater is null ? PostCombatRewardsState.Disabled
        : PostCombatRewardsState.Available;

    /// <summary>Everything is counted anew, so a second attempt pays nothing twice.</summary>
    public void Show(ReceivedResult result)
    {
        var paid = result.Summary.Achievements.SelectMany(achievement => achievement.Reward.Money).ToList();
        var bonus = Video.Prepare(result.After);
        var soft = SumOf(TharnCurrency.Soft);
        var rewards = _rewards = new PostCombatRewards
        {
            BattleSoft = soft, BattleHard = SumOf(TharnCurrency.Hard), BattleKeys = SumOf(TharnCurrency.GachaKey),
            AdSoft = bonus.Soft(), AdHard = bonus.Hard(),
            AdKeys = bonus.GachaKey(), PremiumSoft = (int)(_metaData.Catalog.PremiumConfig.PostcombatSoft * soft),
        };
        SetReward(PostCombatRewardsState.Available);
        if (bonus.Count == 0) return;
        _windows.PostCombatVideoAdPopup.SetData(
            soft, soft + rewards.AdSoft, rewards.BattleHard, rewards.BattleHard + rewards.AdHard, rewards.BattleKeys,
            rewards.BattleKeys + rewards.AdKeys, result.After!.BattleResultVideoAd.Settings.RewardBonusPercent.GetOrElse(0));

        int SumOf(Currency currency) => paid.Where(money => money.Currency == currency).Sum(money => money.Amount);
    }

    public void PreUpdate(IApplicationModel model)
    {
        Video.PreUpdate();
        _premiumUpdater?.Update(model);
        if (_premiumUpdater is not { ForceUpdate: true }) return;
        _premiumUpdater.ForceUpdate = false;
        if (_rewards is not null) SetReward(_rewards.AdState);
    }

    public void PostUpdate()
    {
        Video.PostUpdate();
        _premiumUpdater?.PostUpdate(_metaData);
    }

    public void Dispose()
    {
        Video.Dispose();
        _premiumUpdater?.OnExit();
    }

    private void SetReward(PostCombatRewardsState adState)
    {
        _rewards = _rewards! with
        {
            AdState = adState,
            PremiumState = PremiumState,
            FarmedRewardLimits = _metaData.LatestPlayerSnapshot?.RewardLimit.GetDailyFarmedResult() ?? [],
        };
        _windows.Overlays.PostCombatStatistic.SetRewards(_rewards);
    }
}
