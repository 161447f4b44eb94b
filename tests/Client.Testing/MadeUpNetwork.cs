using VX.Ads;

namespace Client.Testing;

/// <summary>An advertising network of which the test says what happens.</summary>
public sealed class MadeUpNetwork : IAdMediation
{
    public event Action<AdEvent>? Happened;

    public bool IsInitialized { get; private set; }

    public bool HasSupply { get; set; } = true;

    /// <summary>What it does when it is to show something.</summary>
    public Action<MadeUpNetwork, AdUnit> Shows { get; init; } = (_, _) => { };

    public int Loads { get; private set; }

    public string? AskedPlacement { get; private set; }

    public void Tell(AdUnit unit, AdEventKind kind) => Happened?.Invoke(new AdEvent(unit, kind)
    {
        Placement = "Shop", Reward = 1, Error = "No film", ErrorCode = 3,
        Details = new Dictionary<string, object?> { ["country"] = "DE", ["revenue"] = 0.5, ["precision"] = null },
    });

    public void Initialize(string appKey, string userId, IReadOnlyList<AdUnit> units) => IsInitialized = true;

    public void Activate(IReadOnlyList<AdUnit> units)
    {
    }

    public void SetUserId(string userId)
    {
    }

    public void SetManualLoadRewardedVideo(bool isManual)
    {
    }

    public void SetConsent(bool isGranted)
    {
    }

    public void SetMetaData(string key, string value)
    {
    }

    public bool IsAvailable(AdUnit unit) => HasSupply;

    public bool IsCapped(AdUnit unit, string placement)
    {
        AskedPlacement = placement;
        return false;
    }

    public void Load(AdUnit unit) => Loads++;

    public void Show(AdUnit unit, string placement) => Shows(this, unit);

    public void CheckIntegration()
    {
    }
}
