namespace VX.Ads;

/// <summary>Shows what the mediation has; it asks many networks.</summary>
public sealed class AdsProviderIronSource(IAdMediation mediation, string appId, IReadOnlyList<AdUnit> adUnits) : IAdsProvider
{
    private const int MostRetries = 2;
    private const string NotAvailable = "NotAvailable";

    /// <summary>What the statistics want to know, and what they get where the network does not say.</summary>
    private static readonly (string Key, object Otherwise)[] Details =
    [
        ("country", "unknown"), ("ab", ""), ("auction_id", "null"), ("ad_network", "unknown"), ("segment_name", ""), ("instance_id", "null"),
        ("instance_name", "null"), ("revenue", 0.0), ("precision", "null"), ("lifetime_revenue", 0.0), ("encrypted_cpm", ""),
        ("ad_unit", "unknown"),
    ];

    private readonly string _appId = appId.Length > 0 ? appId : throw new ArgumentException("An application key is needed.", nameof(appId));
    private bool _isLoading;
    private int _retries;
    private Showing? _showing;

    public event Action<AdUnit>? AdStatusChanged;

    public event Action<AdException>? AdError;

    public event Action<IAdsProvider, AdRewardEventArgs>? AdRewarded;

    public string Name => "ironsource";

    public IReadOnlyList<AdUnit> Initialize(string playerId)
    {
        if (mediation.IsInitialized)
        {
            mediation.Activate(adUnits);
            mediation.SetUserId(playerId);
        }
        else
        {
            mediation.Initialize(_appId, playerId, adUnits);
        }

        mediation.Happened += Handle;
        LoadInterstitial();
        return adUnits;
    }

    public IReadOnlyList<AdUnit> DeInitialize()
    {
        mediation.Happened -= Handle;
        return adUnits;
    }

    public void SetPlayerId(string playerId) => mediation.SetUserId(playerId);

    public AdPlacementState GetState(AdUnit adUnit, string? placement)
    {
        if (!adUnits.Contains(adUnit)) return AdPlacementState.Disabled;
        if (!mediation.IsInitialized || IsNamed(placement, NotAvailable)) return AdPlacementState.NotAvailable;
        if (adUnit == AdUnit.OfferWall) return AdPlacementState.NotSupported;
        if (adUnit == AdUnit.Interstitial) LoadInterstitial();
        return mediation.IsAvailable(adUnit) && !mediation.IsCapped(adUnit, Resolve(adUnit, placement))
            ? AdPlacementState.Ready
            : AdPlacementState.NotAvailable;
    }

    public AdEventArgs Show(
        AdUnit adUnit, string? placement, Action? success, Action<Exception>? error, Action<AdEventArgs, AdShowResult>? finish)
    {
        var args = new AdEventArgs(adUnit);
        var problem = !mediation.IsInitialized ? "IronSource plugin doesn't initialized"
            : IsNamed(placement, NotAvailable) ? $"Placement {placement} is not available"
            : null;
        if (problem is not null)
        {
            error?.Invoke(new AdException(Name, problem, 0, AdUnit.Video));
            finish?.Invoke(args, AdShowResult.Failed);
            return args;
        }

        if (adUnit == AdUnit.OfferWall)
        {
            error?.Invoke(new NotSupportedException("Ad unit not supported"));
            return args;
        }

        _showing = new Showing(args, finish);
        mediation.Show(adUnit, Resolve(adUnit, placement));
        success?.Invoke();
        return args;
    }

    private static bool IsNamed(string? placement, string name) => string.Equals(placement, name, StringComparison.OrdinalIgnoreCase);

    private static string Resolve(AdUnit unit, string? placement) => !string.IsNullOrEmpty(placement) && !IsNamed(placement, "NoPlacement")
        ? placement
        : unit == AdUnit.Video ? "DefaultRewardedVideo" : "DefaultInterstitial";

    private void Handle(AdEvent happened)
    {
        var unit = happened.Unit;
        if (happened.Kind is AdEventKind.LoadFailed or AdEventKind.ShowFailed)
            AdError?.Invoke(new AdException(Name, happened.Error, happened.ErrorCode, unit));
        switch (happened.Kind)
        {
            case AdEventKind.LoadFailed when unit == AdUnit.Interstitial:
                if (_retries-- > 0) mediation.Load(unit);
                else _isLoading = false;
                break;
            case AdEventKind.StateChanged when unit == AdUnit.Interstitial:
                _isLoading = false;
                break;
            case AdEventKind.Rewarded when happened.Reward is { } reward:
                AdRewarded?.Invoke(this, new AdRewardEventArgs(unit, reward, reward));
                break;
        }

        if (_showing is { } showing && showing.Args.AdUnit == unit) Follow(showing, happened);
        if (happened.Kind is AdEventKind.StateChanged or AdEventKind.LoadFailed) AdStatusChanged?.Invoke(unit);
    }

    private void Follow(Showing showing, AdEvent happened)
    {
        switch (happened.Kind)
        {
            case AdEventKind.Clicked:
                showing.Result = AdShowResult.Clicked;
                return;
            case AdEventKind.Rewarded or AdEventKind.ShowSucceeded when showing.Result == AdShowResult.Skipped:
                showing.Result = AdShowResult.Finished;
                return;
            case AdEventKind.ShowFailed:
                showing.Result = AdShowResult.Failed;
                break;
            case AdEventKind.Closed:
                break;
            default:
                return;
        }

        _showing = null;
        if (happened.Details is { } known)
        {
            foreach (var (key, otherwise) in Details) showing.Args.AdParams[key] = known.GetValueOrDefault(key) ?? otherwise;
        }

        AdStatusChanged?.Invoke(happened.Unit);
        showing.Finish?.Invoke(showing.Args, showing.Result);
        if (happened.Unit != AdUnit.Interstitial) return;
        _isLoading = false;
        LoadInterstitial();
    }

    private void LoadInterstitial()
    {
        if (!mediation.IsInitialized || !adUnits.Contains(AdUnit.Interstitial) || _isLoading || mediation.IsAvailable(AdUnit.Interstitial)) return;
        (_isLoading, _retries) = (true, MostRetries);
        mediation.Load(AdUnit.Interstitial);
    }

    private sealed record Showing(AdEventArgs Args, Action<AdEventArgs, AdShowResult>? Finish)
    {
        public AdShowResult Result { get; set; } = AdShowResult.Skipped;
    }
}
