namespace VX.Ads;

public enum AdUnit
{
    /// <summary>A video for which the player is rewarded.</summary>
    Video = 0,
    OfferWall = 1,
    Interstitial = 2,
}

public enum AdPlacementState
{
    Ready = 0,
    NotAvailable = 1,
    NotSupported = 2,
    Disabled = 3,
    Waiting = 4,
    NoFill = 5,
}

public enum AdShowResult
{
    Failed = 0,

    /// <summary>Closed before its end.</summary>
    Skipped = 1,
    Finished = 2,
    Clicked = 3,
}

/// <summary>One showing.</summary>
/// <param name="AdParams">What the network tells of it, for the statistics.</param>
public sealed record AdEventArgs(AdUnit AdUnit, Dictionary<string, object> AdParams)
{
    public AdEventArgs(AdUnit adUnit) : this(adUnit, [])
    {
    }
}

/// <summary>What a network has granted for a video.</summary>
public sealed record AdRewardEventArgs(AdUnit AdUnit, long Credits, long TotalCredits);

/// <summary>A network could not load or show something.</summary>
public sealed class AdException(string providerName, string errorMessage, int errorCode, AdUnit adUnit, string? adUnitId = null)
    : Exception(errorMessage)
{
    public string ProviderName => providerName;

    public string ErrorMessage => Message;

    public int ErrorCode => errorCode;

    public AdUnit AdUnit => adUnit;

    public string? AdUnitId => adUnitId;
}

/// <summary>An advertising network. All its events come on the main thread.</summary>
public interface IAdsProvider
{
    event Action<AdUnit>? AdStatusChanged;

    event Action<AdException>? AdError;

    event Action<IAdsProvider, AdRewardEventArgs>? AdRewarded;

    string Name { get; }

    /// <returns>What it serves.</returns>
    IReadOnlyList<AdUnit> Initialize(string playerId);

    /// <returns>What it has served.</returns>
    IReadOnlyList<AdUnit> DeInitialize();

    AdPlacementState GetState(AdUnit adUnit, string? placement);

    /// <param name="finish">Once, when the showing is over. What never began does not end either.</param>
    AdEventArgs Show(
        AdUnit adUnit, string? placement, Action? success, Action<Exception>? error, Action<AdEventArgs, AdShowResult>? finish);

    void SetPlayerId(string playerId);
}
