namespace VX.Ads;

/// <summary>What of the mediation's SDK the game calls. Each device has its own; its events come on the main thread.</summary>
public interface IAdMediation
{
    event Action<AdEvent>? Happened;

    bool IsInitialized { get; }

    void Initialize(string appKey, string userId, IReadOnlyList<AdUnit> units);

    /// <summary>Where another has initialized it.</summary>
    void Activate(IReadOnlyList<AdUnit> units);

    void SetUserId(string userId);

    /// <summary>Before the first <see cref="Initialize"/>: rewarded videos come only when they are asked for.</summary>
    void SetManualLoadRewardedVideo(bool isManual);

    /// <summary>Whether advertisements may follow what the player does.</summary>
    void SetConsent(bool isGranted);

    void SetMetaData(string key, string value);

    bool IsAvailable(AdUnit unit);

    /// <summary>The player has seen as many there as he may.</summary>
    bool IsCapped(AdUnit unit, string placement);

    void Load(AdUnit unit);

    void Show(AdUnit unit, string placement);

    /// <summary>For developers: tells in the device's own log what is wrong with the way in which the game calls it.</summary>
    void CheckIntegration();
}

public enum AdEventKind
{
    /// <summary>One that was asked for has come.</summary>
    Ready,

    /// <summary>One has come by itself.</summary>
    Available,
    Unavailable,
    LoadFailed,
    Opened,
    ShowSucceeded,
    Clicked,
    Rewarded,
    Closed,
    ShowFailed,
}

/// <summary>What the mediation reports.</summary>
public sealed record AdEvent(AdUnit Unit, AdEventKind Kind)
{
    /// <summary>Of a click or a reward. A reward without one grants nothing.</summary>
    public string? Placement { get; init; }

    public int Reward { get; init; }

    public string Error { get; init; } = "";

    public int ErrorCode { get; init; }

    /// <summary>What is known of the advertisement, by the names of the statistics. Null for nothing at all.</summary>
    public IReadOnlyDictionary<string, object?>? Details { get; init; }
}
