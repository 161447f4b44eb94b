using VX.Ads;

namespace Client.VideoAds;

/// <summary>Lets developers see the game as those do for whom there are no videos, and look at the way to the networks.</summary>
public sealed class VideoAdCheats(VideoAdsProvider provider, IAdMediation mediation)
{
    public bool IsAdsAvailable
    {
        get;
        set
        {
            field = value;
            provider.SetAvailabilityRestriction(!value);
        }
    } = true;

    /// <summary>The answer stands in the device's own log.</summary>
    public void TestIntegration() => mediation.CheckIntegration();
}
