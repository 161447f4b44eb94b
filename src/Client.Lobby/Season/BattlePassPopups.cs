using Client.Tutorials;
using Client.View;
using Nexarch.Domain.Model;

namespace Client.Lobby;

/// <summary>Says how a season goes.</summary>
public interface IBattlePassInfoPopup : IExtendedWindow
{
    UIMessage Close { get; }
}

/// <summary>Sells the season's next level.</summary>
public interface IBattlePassLevelUpPopup : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage BuyCurrency { get; }

    UIMessage BuyLevel { get; }

    void SetData(int nextLevel, int bpPoints, PriceData price);
}

/// <summary>Sells the season's pass, with the two creatures that it is about.</summary>
public interface IBattlePassPurchasePopup : IExtendedWindow
{
    UIMessage Purchase { get; }

    UIMessage Close { get; }

    void UpdateTimer(TimeSpan timer);

    /// <param name="price">As the platform writes it.</param>
    void Init(string price);

    /// <summary>It costs the game's own money.</summary>
    void Init(Currency currency, int price, bool canPay);

    /// <param name="hasJustBegun">The player hears of this season for the first time.</param>
    void SetSeasonHeader(int seasonDbId, int seasonNumber, bool hasJustBegun);

    /// <summary>By their records in the content database; null for none.</summary>
    void InitTharnPhotos(int? leftTharnDbId, int? rightTharnDbId);
}

/// <summary>Tells what has come of the season: another level, or its end.</summary>
public interface IBattlePassTechPopup : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage ToQuests { get; }

    UIMessage ToBattlePass { get; }

    /// <param name="hasRewards">Some that the player has reached are still there.</param>
    void SetBattlePassEnd(bool isPaid, int seasonDbId, int seasonNumber, bool hasRewards);

    void SetBattlePassLevelUp(bool isPaid, int level);

    void SetBattlePassEnding(bool isPaid, int seasonDbId, int seasonNumber);

    void UpdateTimer(TimeSpan timer);

    void ShowTutorialFlag(TutorialFlag currentFlag);

    void HideAllTutorialFlags();
}
