using VX.Common.Extensions;

namespace VX.Ads;

/// <summary>One kind of the publisher's own advertisements. Its answers come on the main thread.</summary>
public interface IPublisherAdvertising
{
    bool CanShow { get; }

    void Load(Action onLoaded, Action onLoadingError);

    /// <param name="onFinished">Hears whether it was skipped.</param>
    void Show(Action<bool> onFinished);
}

/// <summary>Shows the publisher's own advertisements, where there are any.</summary>
/// <param name="advertising">By what they are; an offer wall counts for nothing.</param>
public sealed class AdsProviderOstrel(Dictionary<AdUnit, IPublisherAdvertising> advertising) : IAdsProvider
{
    private bool _isInitialized;

    public event Action<AdUnit>? AdStatusChanged;

    public event Action<AdException>? AdError;

    /// <summary>It grants none of its own.</summary>
    public event Action<IAdsProvider, AdRewardEventArgs>? AdRewarded
    {
        add { }
        remove { }
    }

    public string Name => "ostrel";

    private IReadOnlyList<AdUnit> AdUnits => [.. advertising.Keys.Where(unit => unit != AdUnit.OfferWall)];

    public IReadOnlyList<AdUnit> Initialize(string playerId)
    {
        _isInitialized = true;
        foreach (var unit in AdUnits)
        {
            advertising[unit].Load(
                () => AdStatusChanged.InvokeSafe(unit),
                () => AdError.InvokeSafe(unit == AdUnit.Video
                    ? new AdException(Name, "Loading video error", 1, unit)
                    : new AdException(Name, "Loading interstitial error", 2, unit)));
        }

        return AdUnits;
    }

    public IReadOnlyList<AdUnit> DeInitialize()
    {
        _isInitialized = false;
        return AdUnits;
    }

    public AdPlacementState GetState(AdUnit adUnit, string? placement) =>
        adUnit == AdUnit.OfferWall ? AdPlacementState.NotSupported
        : Find(adUnit) is not { } one ? AdPlacementState.Disabled
        : one.CanShow ? AdPlacementState.Ready : AdPlacementState.NotAvailable;

    public AdEventArgs Show(
        AdUnit adUnit, string? placement, Action? success, Action<Exception>? error, Action<AdEventArgs, AdShowResult>? finish)
    {
        var state = GetState(adUnit, placement);
        if (state != AdPlacementState.Ready)
        {
            error.InvokeSafe(new InvalidOperationException(state switch
            {
                AdPlacementState.NotSupported => "Ad unit not supported",
                AdPlacementState.Disabled => "Ad unit is disabled",
                _ => "Ad unit not available",
            }));
            return new AdEventArgs(adUnit);
        }

        Find(adUnit)!.Show(isSkipped =>
            finish.InvokeSafe(new AdEventArgs(adUnit), isSkipped ? AdShowResult.Skipped : AdShowResult.Finished));
        success.InvokeSafe();
        return new AdEventArgs(adUnit);
    }

    public void SetPlayerId(string playerId)
    {
    }

    private IPublisherAdvertising? Find(AdUnit unit) => _isInitialized ? advertising.GetValueOrDefault(unit) : null;
}
