using VX.Ads;

namespace VX.NativeServices;

/// <summary>Stands for the mediation: a sheet that counts down. Who waits for its end is rewarded.</summary>
/// <param name="texts">Writes a text of the sheet by its key.</param>
public sealed class LocalAds(ISheet sheet, Func<string, string> texts) : IAdMediation
{
    private const float Seconds = 5;

    private bool _isShown;

    public event Action<AdEvent>? Happened;

    public bool IsInitialized { get; private set; }

    /// <summary>Off for a network that has nothing to show.</summary>
    public bool HasSupply { get; set; } = true;

    /// <summary>What it knows of the player: whether he wants advertisements that are meant for him, and what may not be sold.</summary>
    public Dictionary<string, string> Choices { get; } = [];

    public void Initialize(string appKey, string userId, IReadOnlyList<AdUnit> units) => IsInitialized = true;

    public void Activate(IReadOnlyList<AdUnit> units)
    {
    }

    public void SetUserId(string userId)
    {
    }

    public void SetConsent(bool isGranted) => Choices["consent"] = isGranted ? "true" : "false";

    public void SetMetaData(string key, string value) => Choices[key] = value;

    public bool IsAvailable(AdUnit unit) => HasSupply && !_isShown;

    public bool IsCapped(AdUnit unit, string placement) => false;

    public void Load(AdUnit unit)
    {
    }

    public async void Show(AdUnit unit, string placement)
    {
        _isShown = true;
        var answer = await sheet.Ask(new SheetQuestion(texts("device.ad.header"), texts("device.ad.text"), texts("device.ad.close")) { Seconds = Seconds });
        // Never inside the call that asked for it.
        await Task.Yield();
        _isShown = false;
        if (answer.Button < 0) Happened?.Invoke(new AdEvent(unit, AdEventKind.Rewarded, Reward: 1));
        Happened?.Invoke(new AdEvent(unit, AdEventKind.Closed));
    }
}
