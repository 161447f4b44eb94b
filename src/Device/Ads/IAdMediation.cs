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

    /// <summary>Whether advertisements may follow what the player does.</summary>
    void SetConsent(bool isGranted);

    void SetMetaData(string key, string value);

    bool IsAvailable(AdUnit unit);

    /// <summary>The player has seen as many there as he may.</summary>
    bool IsCapped(AdUnit unit, string placement);

    void Load(AdUnit unit);

    void Show(AdUnit unit, string placement);
}

public enum AdEventKind
{
    /// <summary>There may be one now, or none any more.</summary>
    StateChanged,
    LoadFailed,
    ShowSucceeded,
    Clicked,
    Rewarded,
    Closed,
    ShowFailed,
}

/// <summary>What the mediation reports.</summary>
/// <param name="Reward">Of a <see cref="AdEventKind.Rewarded"/>; null for one without a placement, which grants nothing.</param>
public sealed record AdEvent(AdUnit Unit, AdEventKind Kind, int? Reward = null)
{
    public string Error { get; init; } = "";

    public int ErrorCode { get; init; }

    /// <summary>What is known of the advertisement, by the names of the statistics. Null for nothing at all.</summary>
    public IReadOnlyDictionary<string, object?>? Details { get; init; }
}
