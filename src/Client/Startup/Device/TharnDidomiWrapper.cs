using System.Diagnostics;
using Engine;
using Tharn.Common.Logger;
using VX.Ads;
using VX.NativeServices;

namespace Client.Startup;

/// <summary>Asks the player what may be done with his data, tells the statistics what he said, and the advertisements what they may do.</summary>
public sealed class TharnDidomiWrapper
{
    private const string OnLoadingPlace = "start";

    private readonly IConsentSdk _sdk;
    private readonly IAdMediation _mediation;
    private readonly IStateAnalysis? _analytics;
    private readonly Stopwatch _watcher = new();
    private string _lastPlace = "";
    private TaskCompletionSource? _onConsentChanged;
    private bool _isInitialized;

    public TharnDidomiWrapper(IConsentSdk sdk, IAdMediation mediation, IStateAnalysis? analytics)
    {
        (_sdk, _mediation, _analytics) = (sdk, mediation, analytics);
        sdk.ConsentReceived += HandleConsent;
    }

    /// <summary>The player may change his mind.</summary>
    public bool CanShowWindow => _isInitialized && _sdk.IsConsentRequired;

    /// <param name="patience">How long the SDK may stay silent. The player himself has all the time he wants.</param>
    public async Task InitializeAndShow(string noticeId, string apiKey, ISheet sheet, TimeSpan patience)
    {
        _watcher.Restart();
        Track("client/tcf_started", []);
        try
        {
            await _sdk.Start(apiKey, noticeId).WaitAsync(patience);
            _watcher.Stop();
            _isInitialized = true;
            Track("client/tcf_success_inited", new() { ["take_time"] = TakeTime(), ["tcf_region"] = _sdk.IsConsentRequired ? "true" : "false" });
            await sheet.Await(ShowIfNecessary(), patience);
        }
        catch (Exception exception)
        {
            Track("client/tcf_error", new() { ["error"] = exception.Message, ["take_time"] = TakeTime() });
            Log.Error($"[TharnDidomiWrapper]. Was error. Error is {exception.Message}");
        }

        SetupConsentInServices();
    }

    /// <returns>He was asked.</returns>
    public async Task<bool> ShowIfNecessary()
    {
        if (!CanShowWindow || !_sdk.ShouldUserStatusBeCollected) return false;
        TrackPurposes("client/tcf_status", OnLoadingPlace, withTime: false);
        _watcher.Restart();
        await _sdk.ShowNotice();
        TrackPurposes("client/tcf_update", OnLoadingPlace, withTime: true);
        return true;
    }

    /// <summary>Ends when the player has decided.</summary>
    /// <param name="place">Where he was asked, for the statistics.</param>
    public Task ShowPreferenceWindow(string place)
    {
        if (!_isInitialized)
        {
            Log.Warning("[TharnDidomiWrapper]. Try to call ManualShowWindow without initialization");
            return Task.CompletedTask;
        }

        _lastPlace = place;
        TrackPurposes("client/tcf_status", place, withTime: false);
        _watcher.Restart();
        // Whoever asked before hears of the same decision.
        _onConsentChanged ??= new TaskCompletionSource();
        _sdk.ShowPreferences();
        return _onConsentChanged.Task;
    }

    public void Reset()
    {
        if (_isInitialized) _sdk.Reset();
        else Log.Warning("[TharnDidomiWrapper]. Try to call Reset without initialization");
    }

    private void HandleConsent()
    {
        if (_lastPlace.Length > 0) TrackPurposes("client/tcf_update", _lastPlace, withTime: true);
        _lastPlace = "";
        SetupConsentInServices();
        _onConsentChanged?.SetResult();
        _onConsentChanged = null;
    }

    private void SetupConsentInServices()
    {
        var consent = _isInitialized && _sdk.CanShowPersonalizedAds;
        Log.Info($"[TharnDidomiWrapper]. IronSource set consent to {consent}");
        _mediation.SetConsent(consent);
    }

    private string TakeTime() => _watcher.ElapsedMilliseconds.ToString(System.Globalization.CultureInfo.InvariantCulture);

    private void TrackPurposes(string eventName, string place, bool withTime)
    {
        foreach (var (purpose, isAccepted) in _sdk.Purposes.OrderByDescending(purpose => purpose.Value))
        {
            var data = new Dictionary<string, string> { ["place"] = place.ToLowerInvariant() };
            if (withTime) data["take_time"] = TakeTime();
            (data["permission_type"], data["permission_status"]) = (purpose, isAccepted ? "1" : "0");
            Track(eventName, data);
        }
    }

    private void Track(string eventName, Dictionary<string, string> data) => _analytics?.SendEvent(eventName, data, flush: false);
}
