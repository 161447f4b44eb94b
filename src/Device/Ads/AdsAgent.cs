using Engine;
using VX.Common.Extensions;

namespace VX.Ads;

public enum AdSelectionPolicy
{
    /// <summary>The highest order number is asked first.</summary>
    Ordered = 0,
    Randomized = 1,

    /// <summary>As they were registered.</summary>
    Unspecified = 2,
}

/// <summary>Shows advertisements of whichever network has one.</summary>
public sealed class AdsAgent(string playerId = "", AdSelectionPolicy selectionPolicy = AdSelectionPolicy.Ordered) : IDisposable
{
    private readonly List<(IAdsProvider Provider, int Order)> _providers = [];
    private string _playerId = playerId;
    private bool _initialized;

    public event Action<AdsAgent, AdUnit>? OnAdUnitStateChanged;

    public event Action<IAdsProvider, string?, AdEventArgs>? OnAdUnitStarted;

    public event Action<IAdsProvider, string?, AdEventArgs, AdShowResult>? OnAdUnitEnded;

    public event Action<AdException>? OnAdError;

    public event Action<IAdsProvider, AdRewardEventArgs>? OnAdRewarded;

    public string PlayerId
    {
        set
        {
            _playerId = value;
            foreach (var (provider, _) in _providers) provider.SetPlayerId(value);
        }
    }

    public AdsAgent RegisterProvider(IAdsProvider provider, int order)
    {
        ArgumentNullException.ThrowIfNull(provider);
        if (string.IsNullOrEmpty(provider.Name)) throw new ArgumentException("provider doesn't have name", nameof(provider));
        _providers.Add((provider, order));
        provider.AdStatusChanged += ReportState;
        provider.AdRewarded += ReportReward;
        provider.AdError += ReportError;
        if (_initialized) Ask(() => provider.Initialize(_playerId)).ForEach(ReportState);
        switch (selectionPolicy)
        {
            case AdSelectionPolicy.Ordered:
                _providers.Sort(static (one, other) => other.Order.CompareTo(one.Order));
                break;
            case AdSelectionPolicy.Randomized:
                Random.Shared.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_providers));
                break;
        }

        return this;
    }

    public AdsAgent Initialize()
    {
        if (_initialized) return this;
        _initialized = true;
        foreach (var unit in _providers.SelectMany(entry => Ask(() => entry.Provider.Initialize(_playerId))).Distinct().ToArray())
            ReportState(unit);
        return this;
    }

    public bool IsReady(AdUnit adUnit, string? placement = null) => _initialized && FindReady(adUnit, placement) is not null;

    public void Show(AdUnit adUnit, string? placement, Action? success, Action<Exception>? error)
    {
        if (!_initialized)
        {
            error.InvokeSafe(new InvalidOperationException("Call Initialize first"));
            return;
        }

        if (FindReady(adUnit, placement) is not { } provider)
        {
            error.InvokeSafe(new InvalidOperationException("AdUnit not available for all providers"));
            return;
        }

        var shown = provider.Show(
            adUnit, placement, success, error, (args, result) => OnAdUnitEnded?.Invoke(provider, placement, args, result));
        OnAdUnitStarted?.Invoke(provider, placement, shown);
    }

    /// <summary>Until there is another, nothing can be shown.</summary>
    public AdsAgent UnregisterAllProviders()
    {
        foreach (var (provider, _) in _providers)
        {
            provider.AdStatusChanged -= ReportState;
            provider.AdRewarded -= ReportReward;
            provider.AdError -= ReportError;
            Ask(provider.DeInitialize).ForEach(ReportState);
        }

        _providers.Clear();
        return this;
    }

    public void Dispose() => UnregisterAllProviders();

    /// <summary>A network that fails must not keep the others from starting or ending.</summary>
    private static List<AdUnit> Ask(Func<IReadOnlyList<AdUnit>> call)
    {
        try
        {
            return [.. call()];
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
            return [];
        }
    }

    private IAdsProvider? FindReady(AdUnit adUnit, string? placement) =>
        _providers.Find(entry => entry.Provider.GetState(adUnit, placement) == AdPlacementState.Ready).Provider;

    private void ReportState(AdUnit unit) => OnAdUnitStateChanged.InvokeSafe(this, unit);

    private void ReportReward(IAdsProvider provider, AdRewardEventArgs args) => OnAdRewarded.InvokeSafe(provider, args);

    private void ReportError(AdException exception)
    {
        if (exception.ErrorMessage.Length > 0) OnAdError.InvokeSafe(exception);
    }
}
