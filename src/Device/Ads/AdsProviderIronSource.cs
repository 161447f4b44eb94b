using Engine;
using VX.Common.Extensions;

namespace VX.Ads;

/// <summary>Shows what the mediation has; it asks many networks.</summary>
/// <param name="manualLoading">Rewarded videos come only when they are asked for.</param>
public sealed class AdsProviderIronSource(IAdMediation mediation, string appId, IReadOnlyList<AdUnit> adUnits, bool manualLoading = false)
    : IAdsProvider
{
    private const int MostRetries = 2;
    private const string NotAvailable = "NotAvailable";

    /// <summary>What the statistics want to know, and what they get where the network does not say.</summary>
    private static readonly (string Key, object Otherwise)[] Details =
    [
        ("country", "unknown"), ("ab", ""), ("auction_id", "null"), ("ad_network", "unknown"), ("segment_name", ""),
        ("instance_id", "null"),
        ("instance_name", "null"), ("revenue", 0.0), ("precision", "null"), ("lifetime_revenue", 0.0), ("encrypted_cpm", ""),
        ("ad_unit", "unknown"),
    ];

    private readonly string _appId = appId.Length > 0 ? appId : throw new ArgumentException("An application key is needed.", nameof(appId));
    private bool _isInterstitialLoading;
    private int _interstitialLoadingAttempts;

    public event Action<AdUnit>? AdStatusChanged;

    public event Action<AdException>? AdError;

    public event Action<IAdsProvider, AdRewardEventArgs>? AdRewarded;

    /// <summary>Writes all that the mediation reports into the log.</summary>
    public static bool LogEnabled { get; set; }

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
            if (manualLoading) mediation.SetManualLoadRewardedVideo(true);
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
            error.InvokeSafe(new AdException(Name, problem, 0, AdUnit.Video));
            // Whoever asked must have the showing before he hears of its end.
            Runtime.Current.MainThread.Post(() => finish.InvokeSafe(args, AdShowResult.Failed));
            return args;
        }

        if (adUnit == AdUnit.OfferWall)
        {
            error.InvokeSafe(new NotSupportedException("Ad unit not supported"));
            return args;
        }

        Follow(args, finish);
        mediation.Show(adUnit, Resolve(adUnit, placement));
        success.InvokeSafe();
        return args;
    }

    private static bool IsNamed(string? placement, string name) => string.Equals(placement, name, StringComparison.OrdinalIgnoreCase);

    private static string Resolve(AdUnit unit, string? placement) => !string.IsNullOrEmpty(placement) && !IsNamed(placement, "NoPlacement")
        ? placement
        : unit == AdUnit.Video ? "DefaultRewardedVideo" : "DefaultInterstitial";

    private static string Label(AdEvent happened) => happened switch
    {
        { Unit: AdUnit.Interstitial } => $"Interstitial{happened.Kind}",
        { Kind: AdEventKind.ShowFailed } => "VideoFailed",
        { Kind: AdEventKind.Clicked or AdEventKind.Available or AdEventKind.Unavailable } => $"Video{happened.Kind}",
        _ => $"VideoAd{happened.Kind}",
    };

    private void Handle(AdEvent happened)
    {
        var unit = happened.Unit;
        if (LogEnabled) EngineLog.Info($"[AdsProviderIronSource] {Label(happened)} data={happened.Placement ?? happened.Error}");
        switch (happened.Kind)
        {
            case AdEventKind.LoadFailed or AdEventKind.ShowFailed:
                AdError.InvokeSafe(new AdException(Name, happened.Error, happened.ErrorCode, unit));
                break;
            case AdEventKind.Rewarded when happened.Placement is not null:
                AdRewarded.InvokeSafe(this, new AdRewardEventArgs(unit, happened.Reward, happened.Reward));
                break;
        }

        if (unit == AdUnit.Interstitial) FollowLoading(happened.Kind);
        if (happened.Kind is AdEventKind.Ready or AdEventKind.Available or AdEventKind.Unavailable
            || (happened.Kind == AdEventKind.LoadFailed && unit == AdUnit.Video))
        {
            AdStatusChanged.InvokeSafe(unit);
        }
    }

    /// <summary>One showing, to its end: also when the agent no longer listens.</summary>
    private void Follow(AdEventArgs args, Action<AdEventArgs, AdShowResult>? finish)
    {
        var result = AdShowResult.Skipped;
        mediation.Happened += Hear;

        void Hear(AdEvent happened)
        {
            if (happened.Unit != args.AdUnit) return;
            if (happened.Kind == AdEventKind.Clicked) result = AdShowResult.Clicked;
            else if (happened.Kind is AdEventKind.Rewarded or AdEventKind.ShowSucceeded && result == AdShowResult.Skipped)
                result = AdShowResult.Finished;
            if (happened.Kind is not (AdEventKind.Closed or AdEventKind.ShowFailed)) return;
            mediation.Happened -= Hear;
            if (happened.Details is { } known)
            {
                foreach (var (key, otherwise) in Details) args.AdParams[key] = known.GetValueOrDefault(key) ?? otherwise;
            }

            AdStatusChanged.InvokeSafe(args.AdUnit);
            finish.InvokeSafe(args, happened.Kind == AdEventKind.Closed ? result : AdShowResult.Failed);
            if (args.AdUnit != AdUnit.Interstitial) return;
            _isInterstitialLoading = false;
            LoadInterstitial();
        }
    }

    private void FollowLoading(AdEventKind kind)
    {
        if (kind == AdEventKind.LoadFailed && _interstitialLoadingAttempts > 0 && !mediation.IsAvailable(AdUnit.Interstitial))
        {
            _interstitialLoadingAttempts--;
            mediation.Load(AdUnit.Interstitial);
        }
        else if (kind is AdEventKind.LoadFailed or AdEventKind.Ready)
        {
            _isInterstitialLoading = false;
        }
    }

    private void LoadInterstitial()
    {
        if (!mediation.IsInitialized || !adUnits.Contains(AdUnit.Interstitial) || _isInterstitialLoading
            || mediation.IsAvailable(AdUnit.Interstitial))
        {
            return;
        }
        (_isInterstitialLoading, _interstitialLoadingAttempts) = (true, MostRetries);
        mediation.Load(AdUnit.Interstitial);
    }
}
