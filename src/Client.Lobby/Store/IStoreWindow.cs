using Client.Purchases;
using Client.Screens;
using Client.Tutorials;
using Client.View;
using Nexarch.Domain.Model;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>All that the store sells at the moment. What is empty has no section.</summary>
/// <param name="RegularGift">What the daily gift brings, in amber.</param>
public sealed record StoreView(
    IReadOnlyList<BankProductData> BankProducts, IReadOnlyList<StoreRandomSlotData> Finds,
    IReadOnlyList<PremiumProductData> PremiumProducts,
    bool PremiumIsActive, PremiumConfig PremiumConfig, IReadOnlyList<OfferData> Offers, TharnWallet Wallet, int RegularGift);

/// <summary>The store: amber, finds, premium and offers side by side in one long scroll. It only tells what was pressed.</summary>
public interface IStoreWindow : IExtendedWindow, IFloatingMessage
{
    /// <summary>Product, the platform's name for it, catalogue id and the tab it was bought on.</summary>
    UIMessage<string, string, string, StoreTab> Purchase { get; }

    UIMessage<string> WatchAd { get; }

    UIMessage<string> PlayPromoVideo { get; }

    UIMessage CollectRegularChest { get; }

    /// <summary>Once for each visit, by the name that statistics know.</summary>
    UIMessage<string> TabShown { get; }

    UIMessage<string> OfferShown { get; }

    /// <summary>The slot's index.</summary>
    UIMessage<int> BuyStoreRandomSlot { get; }

    /// <summary>An offer has gone.</summary>
    UIMessage ForceUpdate { get; }

    /// <summary>An offer for the game's own money.</summary>
    UIMessage<string> HardOfferBuy { get; }

    UIMessage<Currency> HardOfferBuyWithoutMoney { get; }

    StoreTab SelectedTab { get; }

    /// <summary>Fills it anew. What the player looks at stays in view.</summary>
    void Initialize(StoreView view, ICommonTooltipPopup tooltipPopup);

    /// <summary>Call it in each frame.</summary>
    void UpdateView(IReadOnlyList<OfferData> offers, TharnWallet wallet, DateTimeOffset now);

    void UpdateRegularChest(RegularGiftKind kind, TimeSpan timeToOpen);

    void UpdatePremiumTimer(TimeSpan timeLeft);

    void UpdateStoreRandomTimer(TimeSpan timeLeft, bool isLastPeriod);

    void RefreshStoreRandomSlots(IReadOnlyList<StoreRandomSlotData> slots);

    void SelectTab(StoreTab tab, bool instant);

    void ShowTutorialFlag(TutorialFlag flag);

    void HideAllTutorialFlags();

    void SetHasNewOffersNotification(bool hasNew);

    void SetHasStoreRandomNotification(bool hasNew);

    void SetNewAdViewCount(string offerId, int viewsDone, int viewsNeeded);

    void UpdateAdIsAvailable(bool isAvailable);
}
