using Client.Tutorials;
using Client.View;

namespace Client.Lobby;

public enum StoreTab
{
    Bank = 0,
    StoreRandom = 1,
    Premium = 2,
    RealOffers = 3,
    AdOffers = 4,
}

/// <summary>A screen that can say something in passing. All texts are keys.</summary>
public interface IFloatingMessage
{
    void ShowSmallMessage(string key, params object[] parameters);

    void ShowMessage(string header, string description);
}

public interface IStoreWindow : IExtendedWindow, IFloatingMessage
{
    /// <summary>Product, the platform's name for it, catalogue id and the tab it was bought on.</summary>
    UIMessage<string, string, string, StoreTab> Purchase { get; }

    UIMessage<string> WatchAd { get; }

    UIMessage<string> PlayPromoVideo { get; }

    UIMessage CollectRegularChest { get; }

    UIMessage<string> TabShown { get; }

    UIMessage<string> OfferShown { get; }

    UIMessage<int> BuyStoreRandomSlot { get; }

    UIMessage ForceUpdate { get; }

    StoreTab SelectedTab { get; }

    UIMessage<string> HardOfferBuy { get; }

    UIMessage HardOfferBuyWithoutMoney { get; }

    void UpdatePremiumTimer(TimeSpan timeLeft);

    void UpdateStoreRandomTimer(TimeSpan timeLeft, bool isLastPeriod);

    void SelectTab(StoreTab tab, bool instant);

    void ShowTutorialFlag(TutorialFlag flag);

    void HideAllTutorialFlags();

    void SetHasNewOffersNotification(bool hasNew);

    void SetHasStoreRandomNotification(bool hasNew);

    void SetNewAdViewCount(string offerId, int viewsDone, int viewsNeeded);

    void UpdateAdIsAvailable(bool isAvailable);

    void Close();

    int GetActiveItemIndexInScreen();
}

public interface IStoreRandomPopup : IExtendedWindow
{
    UIMessage<int> BuySlot { get; }

    UIMessage GoToBank { get; }

    UIMessage Close { get; }
}

public interface IBlackMarketWindow : IExtendedWindow
{
    UIMessage TutorSlide { get; }

    /// <summary>The container's kind.</summary>
    UIMessage<string> BuyContainer { get; }

    void Refresh();

    void SetFreeContainer(string kind);

    void UpdateScheduledContainersTimer(DateTime metaTime);

    void ShowTutorialFlag(TutorialFlag flag);

    void HideAllTutorialFlags();
}

public interface IGachaKeysPopup : IExtendedWindow
{
    UIMessage Close { get; }

    void SetKeysCurrency(int keys);

    void ClearProducts();
}

/// <summary>Sells one more slot of the team.</summary>
public interface ISlotPurchasePopup : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage<ContentSlotViewModel> Purchase { get; }

    UIMessage ToBank { get; }

    /// <param name="slot">One that has a price.</param>
    void Show(ContentSlotViewModel slot);

    void ShowTutorialFlag(TutorialFlag flag);

    void HideAllTutorialFlags();
}
