using Client.Content;
using Client.View;

namespace Client.Lobby;

/// <summary>The lobby's ways to what comes and goes: offers, videos, premium, a container for a short time. Call it every frame.</summary>
public interface ILobbyBannersView
{
    bool RealOffers { get; }

    bool AdOffers { get; }

    bool Cinema { get; }

    bool Premium { get; }

    /// <summary>The container was pressed.</summary>
    bool Gacha { get; }

    void UpdateRealOffersBanner(bool isAvailable, bool hasNew, int offersCount, int timerSeconds);

    void UpdateAdOffersBanner(bool isAvailable, bool hasNew, int offersCount, int timerSeconds);

    void UpdateCinemaBanner(int videoAdsCount);

    void UpdatePremiumBanner(bool isAvailable);

    void SetGachaBanner(int dbId, IGachaDb gachaDb);

    void UpdateGachaBanner(bool isAvailable, TimeSpan timer);
}

/// <inheritdoc cref="ILobbyBannersView"/>
public sealed class LobbyBannersView : ILobbyBannersView
{
    private readonly LobbyBannersWidget _widget;
    private readonly UIMessage _realOffers = new();
    private readonly UIMessage _adOffers = new();
    private readonly UIMessage _cinema = new();
    private readonly UIMessage _premium = new();
    private readonly UIMessage _gacha = new();

    public LobbyBannersView(LobbyBannersWidget widget)
    {
        _widget = widget;
        widget.RealOffersBanner.Button.Clicked.AddListener(_realOffers.Set);
        widget.AdOffersBanner.Button.Clicked.AddListener(_adOffers.Set);
        widget.CinemaBanner.CinemaButton.Clicked.AddListener(_cinema.Set);
        widget.PremiumBanner.Button.Clicked.AddListener(_premium.Set);
        widget.ScheduledShardsBanner.Button.Clicked.AddListener(_gacha.Set);
    }

    public bool RealOffers => _realOffers.TryGet();

    public bool AdOffers => _adOffers.TryGet();

    public bool Cinema => _cinema.TryGet();

    public bool Premium => _premium.TryGet();

    public bool Gacha => _gacha.TryGet();

    public void UpdateRealOffersBanner(bool isAvailable, bool hasNew, int offersCount, int timerSeconds)
    {
        _widget.SetRealOffersActive(isAvailable);
        if (isAvailable) _widget.RealOffersBanner.UpdateView(hasNew, offersCount, timerSeconds);
    }

    public void UpdateAdOffersBanner(bool isAvailable, bool hasNew, int offersCount, int timerSeconds)
    {
        _widget.SetAdOffersActive(isAvailable);
        if (isAvailable) _widget.AdOffersBanner.UpdateView(hasNew, offersCount, timerSeconds);
    }

    public void UpdateCinemaBanner(int videoAdsCount)
    {
        _widget.SetCinemaActive(videoAdsCount > 0);
        if (videoAdsCount > 0) _widget.CinemaBanner.UpdateView(videoAdsCount);
    }

    public void UpdatePremiumBanner(bool isAvailable) => _widget.PremiumBanner.SceneObject.Active = isAvailable;

    public void SetGachaBanner(int dbId, IGachaDb gachaDb) =>
        _widget.ScheduledShardsBanner.SetContainerStyle((int)gachaDb.GetGachaContainerSettings(dbId).Style);

    public void UpdateGachaBanner(bool isAvailable, TimeSpan timer)
    {
        _widget.ScheduledShardsBanner.SceneObject.Active = isAvailable;
        _widget.ScheduledShardsBanner.SetTimer(timer);
    }
}
