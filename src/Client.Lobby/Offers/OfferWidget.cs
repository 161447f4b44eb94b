using Client.Content;
using Client.Kit;
using Client.Purchases;
using Client.Screens;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The card of one offer, however it is paid.</summary>
public sealed class OfferWidget : Component
{
    private const float SignScale = 0.62f;

    /// <summary>Laid over a landscape, so that a sign before it glows.</summary>
    private static readonly Color Dusk = Color.FromBytes(0x40, 0x4C, 0x54);

    private static readonly TimeSpan EndsSoon = TimeSpan.FromHours(4);

    private RewardRow? _rewards;
    private OfferData? _offer;
    private bool _canPay;
    private bool _adIsAvailable = true;

    [Authored]
    private Text _header = null!;

    [Authored]
    private Text _subHeader = null!;

    [Authored]
    private TimerWidget _timer = null!;

    /// <summary>1 in its last hours.</summary>
    [Authored]
    private ColorStyleComponent _timerStyle = null!;

    [Authored]
    private Text _availableToBuy = null!;

    [Authored]
    private Image _picture = null!;

    /// <summary>Where photos of what is sold go; catalog items name them by their number, which begins at 1.</summary>
    [Authored]
    private Image[] _renderSlots = [];

    [Authored]
    private Image _ground = null!;

    /// <summary>By <see cref="OfferGrade"/>.</summary>
    [Authored]
    private ColorStyleComponent _style = null!;

    [Authored]
    private Transform _rewardsAnchor = null!;

    [Authored]
    private SceneObject _topBadge = null!;

    [Authored]
    private Text _topBadgeText = null!;

    [Authored]
    private PriceButton _buyButton = null!;

    /// <summary>Of the videos that were watched.</summary>
    [Authored]
    private ADOfferCounterAnimation _adOfferCounterAnimation = null!;

    /// <summary>Says that there is no video now, and goes by itself.</summary>
    [Authored]
    private SceneObject _disabledButtonPopup = null!;

    [Authored]
    private Button _playPromoVideo = null!;

    [Authored]
    private WindowTooltipOrientationSettings _tooltipOrientationSettings = null!;

    /// <summary>So many rewards fit onto the card.</summary>
    [Authored]
    private int _places = 3;

    public string OfferId => _offer?.Id ?? "";

    public bool IsAdOffer => _offer is AdOfferData;

    /// <param name="buy">Hears whether the player can pay, too.</param>
    /// <param name="touched">Something on the card was pressed.</param>
    public void SetView(
        OfferData offer, OfferSettings settings, IUiPoolManager pools, ITharnDb tharnDb, TharnWallet wallet,
        ICommonTooltipPopup tooltipPopup,
        Action<OfferData, bool> buy, Action<string> playPromoVideo, Action? touched = null)
    {
        if (_offer is not null && _offer.Id != offer.Id) _buyButton.SellAnother();
        _offer = offer;
        _style.ApplyStyle((int)(offer is TharnCurrencyOfferData ? OfferGrade.Hard : offer.Grade));
        _header.Localize(settings.Header);
        _subHeader.Localize(settings.SubHeader);
        (_picture.Sprite, _picture.Enabled) = (settings.Picture, settings.Picture is not null);
        _picture.Color = settings.PictureColor;
        _picture.Transform.LocalScale = new System.Numerics.Vector3(settings.IsSign ? SignScale : 1);
        (_ground.Sprite, _ground.Enabled) = (settings.Ground, settings.Ground is not null);
        _ground.Color = settings.IsSign ? Dusk : Color.White;
        (_rewards ??= new RewardRow(_rewardsAnchor)).Show(
            pools, tharnDb, offer.Rewards.Take(_places), tooltipPopup, _tooltipOrientationSettings, tapped: touched);
        var discount = offer switch
        {
            RealOfferData real => real.OfferDiscount,
            TharnCurrencyOfferData money => money.OfferDiscount,
            _ => 0
        };
        _topBadge.Active = discount > 0 || IsAdOffer;
        if (IsAdOffer) _topBadgeText.Localize(LocalizationKeys.OfferTopTagFree);
        else _topBadgeText.Localize(LocalizationKeys.RandomShopDiscount, discount);
        _playPromoVideo.SceneObject.Active = offer.PromoVideoId is not null;
        _playPromoVideo.Does(() => playPromoVideo(offer.PromoVideoId!));
        _disabledButtonPopup.Active = false;
        _buyButton.Does(() =>
        {
            touched?.Invoke();
            if (IsAdOffer && !_adIsAvailable) _disabledButtonPopup.Active = true;
            else buy(_offer, _canPay);
        });
        _canPay = CanPay(wallet);
        ShowPrice();
        UpdateBuyCount(offer.CurrentBuyCount, offer.BuyLimit);
    }

    public bool HasRenderSlot(int slot) => slot > 0 && slot <= _renderSlots.Length;

    /// <summary>In place of the picture that came with the content, until another offer is shown.</summary>
    public void ShowPhoto(int slot, Sprite photo)
    {
        var image = _renderSlots[slot - 1];
        (image.Sprite, image.Color, image.Enabled, image.Transform.LocalScale) = (photo, Color.White, true, System.Numerics.Vector3.One);
    }

    /// <summary>Call it in each frame.</summary>
    public void UpdateOffer(OfferData offer, TharnWallet wallet, DateTimeOffset now)
    {
        var left = offer.EndsAt - now;
        _timer.Show(TimeSpan.FromSeconds(Math.Ceiling(left.TotalSeconds)));
        _timerStyle.ApplyStyle(left < EndsSoon ? 1 : 0);
        if (offer.CurrentBuyCount != _offer!.CurrentBuyCount)
        {
            _offer = offer;
            UpdateBuyCount(offer.CurrentBuyCount, offer.BuyLimit);
        }

        if (CanPay(wallet) == _canPay) return;
        _canPay = !_canPay;
        ShowPrice();
    }

    public void SetNewAdViewCount(int adProgress, int adPrice)
    {
        if (_offer is not AdOfferData offer) return;
        _offer = offer with { AdProgress = adProgress, AdPrice = adPrice };
        ShowPrice();
        _adOfferCounterAnimation.RiseCount();
    }

    public void UpdateAdIsAvailable(bool isAvailable)
    {
        if (isAvailable == _adIsAvailable) return;
        _adIsAvailable = isAvailable;
        if (IsAdOffer) ShowPrice();
    }

    /// <summary>Gives its cells back.</summary>
    public void Clear()
    {
        _rewards?.Clear();
        _offer = null;
    }

    private void UpdateBuyCount(int current, int max)
    {
        _availableToBuy.SceneObject.Active = max > 1;
        _availableToBuy.Localize(LocalizationKeys.OfferAvailableCount, max - current);
    }

    private bool CanPay(TharnWallet wallet) => _offer is not TharnCurrencyOfferData offer || wallet[offer.Currency] >= offer.Price;

    private void ShowPrice()
    {
        switch (_offer)
        {
            case RealOfferData real:
                // Whole, with the cents of the price below it.
                _buyButton.ShowMoney(PaidPrices.Write(real.RealPrice, real.Currency), real.PriceDiscount is > 0 and < 100
                    ? PaidPrices.Write(decimal.Ceiling(real.RealPrice / (1 - (real.PriceDiscount * 0.01m))) + 0.00m, real.Currency) : "");
                break;
            case TharnCurrencyOfferData offer:
                _buyButton.ShowPrice(offer.Currency, offer.Price, _canPay);
                break;
            case AdOfferData offer:
                _buyButton.ShowVideo(offer.AdProgress, offer.AdPrice, _adIsAvailable);
                break;
        }
    }
}
