using Client.View;

namespace Client.Screens;

public interface ISingleOfferPopup : IExtendedWindow
{
    UIMessage<string, string, string> Purchase { get; }

    UIMessage<string> WatchAd { get; }

    UIMessage<string> PlayPromoVideo { get; }

    UIMessage Close { get; }

    UIMessage<string> HardOfferBuy { get; }

    UIMessage HardOfferBuyWithoutMoney { get; }

    void SetNewAdViewCount(int viewsDone, int viewsNeeded);

    void UpdateAdIsAvailable(bool isAvailable);

    void UpdatePremiumTimer(TimeSpan timeLeft);
}
