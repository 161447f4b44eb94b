using Client.Samples;
using Client.Screens;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>A season in its middle, for somebody without the pass.</summary>
public class BattlePassSample : ScreenSample
{
    private const int Level = 12;

    public override bool IsOverLobby => true;

    protected virtual bool HasPass => false;

    public override void Show(SampleStage stage)
    {
        var window = stage.Open<IBattlePassWindow>();
        SampleBar.Show(stage, "battlepass.season.header.simple");
        window.SetSeasonProgress(8, 8, 380, 400, Level, 30);
        window.SetQuestData(true, 12, true);
        window.UpdateTimer(new TimeSpan(48, 23, 0, 0));
        window.SetLevelPurchaseData(new PriceData(1900, 28460, CurrencyType.Hard, Rarity.Common, TharnCurrency.Hard), Level + 1);
        var rewards = SampleRewards.OneOfEach(stage.Game)
            .Where(reward => reward is BaseCurrencyRewardContent or TharnShardRewardContent or PremiumRewardContent).ToList();
        window.SetRewardsByLevel(
            Enumerable.Range(1, 30).ToDictionary(level => level, level => new BattlePassLevelReward(
                Make(rewards, level, (level * 5) + (level / 3),
                    HasPass ? BattlePassRewardContainerState.Claim : BattlePassRewardContainerState.NotBought),
                Make(rewards, level, level * 3, BattlePassRewardContainerState.Claim))),
            Level, HasPass, passIsSold: true, lastLevelIsPurchased: false, stage.Make<ICommonTooltipPopup>());
    }

    private static BattlePassLevelRewardData Make(
        List<BaseRewardContent> rewards, int level, int index, BattlePassRewardContainerState reached)
    {
        var hasNone = index % 4 == 0;
        var state = (hasNone, level > Level) switch
        {
            (true, true) => BattlePassRewardContainerState.NoRewardsLocked,
            (true, false) => BattlePassRewardContainerState.NoRewardsUnlocked,
            (false, true) => BattlePassRewardContainerState.Locked,
            _ => reached == BattlePassRewardContainerState.Claim && level < Level - 2 ? BattlePassRewardContainerState.Claimed : reached,
        };
        return new BattlePassLevelRewardData(hasNone ? [] : [rewards[index % rewards.Count]], state);
    }
}

public sealed class BattlePassBoughtSample : BattlePassSample
{
    protected override bool HasPass => true;
}

public sealed class BattlePassOverSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        stage.Open<IBattlePassWindow>().SetSeasonEnds(true, 8, 8, 29, 30);
        SampleBar.Show(stage, "battlepass.season.header.simple");
    }
}

public sealed class BattlePassInfoPopupSample : ScreenSample
{
    public override void Show(SampleStage stage) => stage.Open<IBattlePassInfoPopup>();
}

public sealed class BattlePassLevelUpPopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage) => stage.Open<IBattlePassLevelUpPopup>().SetData(
        29, 2800, new PriceData(2800, 28460, CurrencyType.Hard, Rarity.Common, TharnCurrency.Hard));
}

public sealed class BattlePassPurchasePopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        var (popup, season) = (stage.Open<IBattlePassPurchasePopup>(), stage.Game.Catalog.BattlepassConfig.Seasons[0]);
        popup.Init("14.99 USD");
        popup.SetSeasonHeader(season.DbId.Value, season.Number, hasJustBegun: false);
        popup.InitTharnPhotos(season.TharnDbId1.Value, season.TharnDbId2.Value);
        popup.UpdateTimer(new TimeSpan(48, 23, 0, 0));
    }
}

public sealed class BattlePassTechPopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        var popup = stage.Open<IBattlePassTechPopup>();
        popup.SetBattlePassEnding(true, 8, 8);
        popup.UpdateTimer(new TimeSpan(2, 23, 0, 0));
    }
}

/// <summary>The bar along the top, as other places than the lobby have it.</summary>
internal static class SampleBar
{
    public static void Show(SampleStage stage, string nameKey, bool hasKeys = false)
    {
        var bar = stage.Open<IMetaUpBarWindow>();
        bar.SetLobbyState(false);
        bar.SetWindowName(nameKey);
        bar.SetCurrency(1_372_858, 28_460);
        bar.SetKeyCurrency(hasKeys, 288);
    }
}
