using Engine;
using VX.Ads;

namespace VX.NativeServices;

/// <summary>Stands for the advertising networks: a sheet that counts down. Who waits for its end has seen it.</summary>
/// <param name="texts">Writes a text of the sheet by its key.</param>
public sealed class LocalAds(ISheet sheet, Func<string, string> texts) : IAdMediation, IPublisherAdvertising
{
    private const float Seconds = 5;

    private bool _isShown;

    public event Action<AdEvent>? Happened;

    public bool IsInitialized { get; private set; }

    /// <summary>Off for a network that has nothing to show.</summary>
    public bool HasSupply { get; set; } = true;

    public bool CanShow => HasSupply && !_isShown;

    /// <summary>What it knows of the player: whether he wants advertisements that are meant for him, and what may not be sold.</summary>
    public Dictionary<string, string> Choices { get; } = [];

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

    public void SetConsent(bool isGranted) => Choices["consent"] = isGranted ? "true" : "false";

    public void SetMetaData(string key, string value) => Choices[key] = value;

    public bool IsAvailable(AdUnit unit) => CanShow;

    public bool IsCapped(AdUnit unit, string placement) => false;

    public void Load(AdUnit unit)
    {
    }

    /// <summary>As the publisher's own.</summary>
    public async void Load(Action onLoaded, Action onLoadingError)
    {
        await Task.Yield();
        (HasSupply ? onLoaded : onLoadingError)();
    }

    public async void Show(AdUnit unit, string placement)
    {
        var isSkipped = await Play();
        if (!isSkipped) Happened?.Invoke(new AdEvent(unit, AdEventKind.Rewarded) { Placement = placement, Reward = 1 });
        Happened?.Invoke(new AdEvent(unit, AdEventKind.Closed)
        {
            Details = new Dictionary<string, object?> { ["ad_network"] = "local", ["ad_unit"] = unit.ToString() },
        });
    }

    public async void Show(Action<bool> onFinished) => onFinished(await Play());

    public void CheckIntegration() => EngineLog.Info(
        $"Advertisements: {(IsInitialized ? "initialized" : "not initialized")}, {(HasSupply ? "with" : "without")} supply. "
        + $"Known of the player: {string.Join(", ", Choices.Select(static choice => $"{choice.Key} {choice.Value}"))}");

    /// <returns>It was closed before its end.</returns>
    private async Task<bool> Play()
    {
        _isShown = true;
        var answer = await sheet.Ask(new SheetQuestion(
            texts("device.ad.header"), texts("device.ad.text"), texts("device.ad.close"))
        { Seconds = Seconds });
        // Never inside the call that asked for it.
        await Task.Yield();
        _isShown = false;
        return answer.Button >= 0;
    }
}
