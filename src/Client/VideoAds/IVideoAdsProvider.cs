namespace Client.VideoAds;

/// <summary>Shows videos for which players are rewarded. Whoever asks for one watches its state, and disposes of it in the end.</summary>
public interface IVideoAdsProvider
{
    bool IsAvailable { get; }

    /// <param name="playerId">Whom the rewards are for.</param>
    void Initialize(string playerId);

    /// <param name="placement">Where in the game it is shown, as the catalog names it.</param>
    IVideoAdInstance Show(string placement);

    void DisposeAd(IVideoAdInstance ad);

    void SendVideoAdFunnelEvent(IVideoAdInstance instance, int stepNumber, string step);
}

/// <summary>For clients without an advertising network: there never is a video.</summary>
public sealed class FakeVideoAdsProvider : IVideoAdsProvider
{
    public bool IsAvailable => false;

    public void Initialize(string playerId)
    {
    }

    public IVideoAdInstance Show(string placement) => new VideoAdInstance(placement);

    public void DisposeAd(IVideoAdInstance ad)
    {
    }

    public void SendVideoAdFunnelEvent(IVideoAdInstance instance, int stepNumber, string step)
    {
    }
}
