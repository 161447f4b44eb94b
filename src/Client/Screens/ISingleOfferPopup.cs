using Client.Purchases;
using Client.View;
using Nexarch.Domain.Model;
using Tharn.Meta;

namespace Client.Screens;

/// <summary>Shows one thing that is sold: an offer, or premium. Fill it, then show it.</summary>
public interface ISingleOfferPopup : IExtendedWindow
{
    /// <summary>Product, the platform's name for it and catalogue id.</summary>
    UIMessage<string, string, string> Purchase { get; }

    UIMessage<string> WatchAd { get; }

    UIMessage<string> PlayPromoVideo { get; }

    UIMessage Close { get; }

    /// <summary>An offer for the game's own money.</summary>
    UIMessage<string> HardOfferBuy { get; }

    UIMessage<Currency> HardOfferBuyWithoutMoney { get; }

    void ShowOffer(OfferData offer, TharnWallet wallet, ICommonTooltipPopup tooltipPopup);

    void ShowPremium(IReadOnlyList<PremiumProductData> products, bool isActive, PremiumConfig config);

    void SetNewAdViewCount(int viewsDone, int viewsNeeded);

    void UpdateAdIsAvailable(bool isAvailable);

    /// <summary>Each frame. An offer that has gone asks to be closed.</summary>
    void Update(IReadOnlyList<OfferData> offers, TharnWallet wallet, DateTimeOffset now);

    void UpdatePremiumTimer(TimeSpan timeLeft);
}
