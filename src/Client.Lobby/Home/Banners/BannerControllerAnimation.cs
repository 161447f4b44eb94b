using Client.View;

namespace Client.Lobby;

/// <summary>
/// Names the banners of a row and the time between them, for templates that carry it. It moves nothing: <see cref="LobbyBannersWidget"/>
/// shows each banner when there is something to say.
/// </summary>
public sealed class BannerControllerAnimation : UiAnimation
{
    public OfferBannerAnimation[] OfferBanner = [];

    /// <summary>Seconds.</summary>
    public float Interval;
}
