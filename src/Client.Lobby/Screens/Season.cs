using Client.Screens;
using Client.Tutorials;
using Client.View;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The two rows of rewards of a season.</summary>
public enum BattlepassLineKind
{
    Regular = 0,
    Premium = 1,
}

public enum BattlePassRewardContainerState
{
    Locked = 0,
    NotBought = 1,
    Claim = 2,
    Claimed = 3,
    NoRewardsLocked = 4,
    NoRewardsUnlocked = 5,
}

public sealed record BattlePassLevelRewardData(IReadOnlyList<BaseRewardContent> Rewards, BattlePassRewardContainerState State);

public sealed record BattlePassLevelReward(BattlePassLevelRewardData Paid, BattlePassLevelRewardData Free);

/// <summary>The season's rewards, level by level.</summary>
public interface IBattlePassWindow : IExtendedWindow
{
    UIMessage Info { get; }

    UIMessage<BattlepassLineKind, int> ClaimLevel { get; }

    UIMessage<BattlepassLineKind> ClaimLine { get; }

    UIMessage BuyBattlePass { get; }

    UIMessage ToQuests { get; }

    UIMessage BuyLevel { get; }

    void SetSeasonProgress(int seasonDbId, int seasonNumber, int currentPoints, int maxPoints, int level, int maxLevel);

    void UpdateTimer(TimeSpan timer);

    void SetSeasonEnds(bool battlePassIsBought, int seasonDbId, int seasonNumber, int level, int maxLevel);

    void SetRewardsByLevel(
        IReadOnlyDictionary<int, BattlePassLevelReward> rewardsByLevel, int currentLevel, bool paidLineIsBought, bool lastLevelIsPurchased,
        ICommonTooltipPopup tooltipPopup);

    void SetLevelPurchaseData(bool isActive, int price, bool canAfford, int level);

    void OnPurchase();

    void ShowTutorialFlag(TutorialFlag flag);

    void HideAllTutorialFlags();
}

public interface IBattlePassInfoPopup : IExtendedWindow
{
    UIMessage Close { get; }
}

public interface IBattlePassLevelUpPopup : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage BuyCurrency { get; }

    UIMessage BuyLevel { get; }

    void SetData(int nextLevel, int bpPoints, int price, bool canAfford);
}

public interface IBattlePassPurchasePopup : IExtendedWindow
{
    /// <summary>Product, the platform's name for it and catalogue id.</summary>
    UIMessage<string, string, string> Purchase { get; }

    UIMessage Close { get; }

    void UpdateTimer(TimeSpan timer);

    void Init(string id, string sku, string dbId, string price);

    void SetSeasonHeader(int seasonDbId, int seasonNumber);
}

public interface IBattlePassTechPopup : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage ToQuests { get; }

    UIMessage ToBattlePass { get; }

    void SetBattlePassEnd(bool isPaid, int seasonDbId, int seasonNumber);

    void SetBattlePassLevelUp(bool isPaid, int level);

    void SetBattlePassEnding(bool isPaid, int seasonDbId, int seasonNumber);

    void UpdateTimer(TimeSpan timer);

    void ShowTutorialFlag(TutorialFlag currentFlag);

    void HideAllTutorialFlags();
}

public interface ILeaguesWindow : IExtendedWindow
{
    UIMessage Help { get; }

    /// <summary>The league group that was pressed.</summary>
    UIMessage<string> LeagueButton { get; }

    void SwitchChestsViewMode(bool legacyChestsView);
}

public interface ILeagueChangePopup : IExtendedWindow
{
    UIMessage Close { get; }

    /// <param name="previous">Out of which the player has risen.</param>
    /// <param name="current">Its chests are the player's from now on.</param>
    void SetData(LeagueGroup previous, LeagueGroup current);
}

public interface ILeagueInfoPopup : IExtendedWindow
{
    UIMessage Close { get; }

    void SetData(LeagueGroup league, int currentRating, int rightBound);
}

public interface ILeagueResetPopup : IExtendedWindow
{
    UIMessage Close { get; }

    void Show(string leagueId, int rating);
}

public interface ILeagueChestsHintPopup : IExtendedWindow
{
    UIMessage Close { get; }

    void SetView(bool legacyView);
}
