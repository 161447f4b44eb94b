namespace Client.VideoAds;

/// <summary>Lets developers see the game as those do for whom there are no videos.</summary>
public sealed class VideoAdCheats(VideoAdsProvider provider)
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
}
