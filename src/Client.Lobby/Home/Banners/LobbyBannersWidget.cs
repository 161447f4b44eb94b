using Engine;

namespace Client.Lobby;

/// <summary>The lobby's banners in a row. Those that slide do so only when they come or go.</summary>
public sealed class LobbyBannersWidget : Component
{
    public OffersBannerWidget RealOffersBanner = null!;
    public OffersBannerWidget AdOffersBanner = null!;
    public CinemaBannerWidget CinemaBanner = null!;
    public PremiumBannerWidget PremiumBanner = null!;

    /// <summary>For a container that is there for a short time.</summary>
    public ScheduledShardsContainerBannerWidget ScheduledShardsBanner = null!;

    /// <summary>Seconds before a banner slides in.</summary>
    [Authored]
    private float _showInterval = 0.3f;

    [Authored]
    private OfferBannerAnimation _realOffersAnimation = null!;

    [Authored]
    private OfferBannerAnimation _adOffersAnimation = null!;

    [Authored]
    private OfferBannerAnimation _cinemaAnimation = null!;

    private bool? _realOffersActive;
    private bool? _adOffersActive;
    private bool? _cinemaActive;

    public void SetRealOffersActive(bool isActive) => SetActive(ref _realOffersActive, isActive, _realOffersAnimation);

    public void SetAdOffersActive(bool isActive) => SetActive(ref _adOffersActive, isActive, _adOffersAnimation);

    public void SetCinemaActive(bool isActive) => SetActive(ref _cinemaActive, isActive, _cinemaAnimation);

    private void SetActive(ref bool? shown, bool isActive, OfferBannerAnimation banner)
    {
        if (shown == isActive) return;
        shown = isActive;
        if (!isActive)
        {
            banner.Hide();
            return;
        }

        banner.SceneObject.Active = true;
        banner.Show(_showInterval);
    }
}
