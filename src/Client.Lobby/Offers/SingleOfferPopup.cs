using Client.Content;
using Client.Purchases;
using Client.Screens;
using Client.View;
using Engine;
using Nexarch.Domain.Model;
using Session.Models;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <inheritdoc cref="ISingleOfferPopup"/>
public sealed class SingleOfferPopup(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IUiPoolManager uiPoolManager, ITharnDb tharnDb, StoreDb storeDb,
    OfferRenderContentHelper? photographer = null)
    : BasePopup<SingleOfferPopupWidget>(prefabsProvider, uiRootProvider, "singleofferpopup.prefab", true, uiPoolManager), ISingleOfferPopup
{
    private readonly ScriptableStoreDb _storeDb = new(storeDb);
    private readonly CallbackExecutor _photos = new(waitForPreviousTasks: false);

    public UIMessage<string, string, string> Purchase { get; } = new();

    public UIMessage<string> WatchAd { get; } = new();

    public UIMessage<string> PlayPromoVideo { get; } = new();

    public UIMessage<string> HardOfferBuy { get; } = new();

    public UIMessage<Currency> HardOfferBuyWithoutMoney { get; } = new();

    public void ShowOffer(OfferData offer, TharnWallet wallet, ICommonTooltipPopup tooltipPopup)
    {
        if (_storeDb.GetOfferSettings(offer.DbId) is not { } settings) return;
        SetShown(isOffer: true);
        Widget.Offer.SetView(offer, settings, UIPoolManager!, tharnDb, wallet, tooltipPopup, Buy, PlayPromoVideo.Set);
        photographer?.FillRenderContent(_photos, Widget.Offer, offer);
    }

    public void ShowPremium(IReadOnlyList<PremiumProductData> products, bool isActive, PremiumConfig config)
    {
        SetShown(isOffer: false);
        Widget.Premium.Init(isActive, config);
        Widget.Premium.ShowProducts(products, false, product => Purchase.Set(product.Id, product.Sku, product.Id));
    }

    public void SetNewAdViewCount(int viewsDone, int viewsNeeded) => Widget.Offer.SetNewAdViewCount(viewsDone, viewsNeeded);

    public void UpdateAdIsAvailable(bool isAvailable) => Widget.Offer.UpdateAdIsAvailable(isAvailable);

    public void Update(IReadOnlyList<OfferData> offers, TharnWallet wallet, DateTimeOffset now)
    {
        if (!IsShown || !Widget.Offer.SceneObject.Active) return;
        _photos.Process();
        if (offers.FirstOrDefault(offer => offer.Id == Widget.Offer.OfferId) is { } offer) Widget.Offer.UpdateOffer(offer, wallet, now);
        else Close.Set();
    }

    public void UpdatePremiumTimer(TimeSpan timeLeft) => Widget.Premium.SetTimer(timeLeft);

    public override void Clear()
    {
        if (IsReady) Widget.Offer.Clear();
    }

    protected override void OnWidgetInstantiate() => Widget.CloseButton.Clicked.AddListener(Close.Set);

    protected override void OnGone() => Clear();

    private void SetShown(bool isOffer)
    {
        (Widget.Offer.SceneObject.Active, Widget.Premium.SceneObject.Active) = (isOffer, !isOffer);
        // The way out stays beside what is seen.
        Widget.Body.SizeDelta = ((RectTransform)(isOffer ? Widget.Offer.Transform : Widget.Premium.Transform)).SizeDelta;
    }

    private void Buy(OfferData offer, bool canPay)
    {
        if (offer is RealOfferData real) Purchase.Set(offer.Id, real.Sku, offer.DbId);
        else if (offer is AdOfferData) WatchAd.Set(offer.Id);
        else if (canPay) HardOfferBuy.Set(offer.Id);
        else HardOfferBuyWithoutMoney.Set(((TharnCurrencyOfferData)offer).Currency);
    }
}

/// <summary>The parts of <see cref="SingleOfferPopup"/>: one of the two is seen.</summary>
public sealed class SingleOfferPopupWidget : Component
{
    public OfferWidget Offer = null!;
    public PremiumWidget Premium = null!;
    public RectTransform Body = null!;
    public Button CloseButton = null!;
}
