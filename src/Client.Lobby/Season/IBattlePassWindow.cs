using Client.Screens;
using Client.Tutorials;
using Client.View;
using Tharn.Meta;

namespace Client.Lobby;

public enum BattlePassRewardContainerState
{
    /// <summary>Above the player's level.</summary>
    Locked = 0,

    /// <summary>Reached, but the season's pass is not the player's.</summary>
    NotBought = 1,
    Claim = 2,
    Claimed = 3,
    NoRewardsLocked = 4,
    NoRewardsUnlocked = 5,
}

public sealed record BattlePassLevelRewardData(IReadOnlyList<BaseRewardContent> Rewards, BattlePassRewardContainerState State);

public sealed record BattlePassLevelReward(BattlePassLevelRewardData Paid, BattlePassLevelRewardData Free);

/// <summary>The season's rewards in two rows, level by level.</summary>
public interface IBattlePassWindow : IExtendedWindow
{
    UIMessage Info { get; }

    UIMessage<BattlepassLineKind, int> ClaimLevel { get; }

    UIMessage<BattlepassLineKind> ClaimLine { get; }

    UIMessage BuyBattlePass { get; }

    UIMessage ToQuests { get; }

    UIMessage BuyLevel { get; }

    void SetSeasonProgress(int seasonDbId, int seasonNumber, int currentPoints, int maxPoints, int level, int maxLevel);

    /// <param name="questCount">Of the season's own ones.</param>
    /// <param name="hasNews">Something waits there.</param>
    void SetQuestData(bool questsAreEnabled, int questCount, bool hasNews);

    /// <summary>Call it in each frame.</summary>
    void UpdateTimer(TimeSpan timer);

    /// <summary>In place of <see cref="SetSeasonProgress"/>.</summary>
    void SetSeasonEnds(bool battlePassIsBought, int seasonDbId, int seasonNumber, int level, int maxLevel);

    /// <param name="rewardsByLevel">In the order of the levels.</param>
    /// <param name="passIsSold">Where the pass can't be had, nothing offers it.</param>
    /// <param name="lastLevelIsPurchased">The player has just bought the current level.</param>
    void SetRewardsByLevel(
        IReadOnlyDictionary<int, BattlePassLevelReward> rewardsByLevel, int currentLevel, bool paidLineIsBought, bool passIsSold,
        bool lastLevelIsPurchased, ICommonTooltipPopup tooltipPopup);

    /// <param name="price">Null where no level is for sale.</param>
    /// <param name="level">The one that would be reached.</param>
    void SetLevelPurchaseData(PriceData? price, int level);

    /// <summary>The pass has just become the player's.</summary>
    void OnPurchase();

    void ShowTutorialFlag(TutorialFlag flag);

    /// <summary>At a row of which something can be collected.</summary>
    /// <returns>False where there is none.</returns>
    bool PointToReward();

    void HideAllTutorialFlags();
}
