using System.Diagnostics;
using Engine;
using Tharn.Common.Logger;
using VX.Ads;
using VX.NativeServices;

namespace Client.Startup;

/// <summary>
/// Asks the player what may be done with his data, tells the statistics what he said, and the advertisements what they may do.
/// </summary>
public sealed class TharnDidomiWrapper
{
    private const string OnLoadingPlace = "start";

    private readonly IConsentSdk _sdk;
    private readonly IAdMediation _mediation;
    private readonly IStateAnalysis? _analytics;

    /// <summary>Runs while the SDK starts, and while something is shown to the player.</summary>
    private readonly Stopwatch _watcher = new();
    private string _lastPlace = "";
    private TaskCompletionSource? _onConsentChanged;
    private bool _isInitialized;

    public TharnDidomiWrapper(IConsentSdk sdk, IAdMediation mediation, IStateAnalysis? analytics)
    {
        (_sdk, _mediation, _analytics) = (sdk, mediation, analytics);
        sdk.ConsentReceived += HandleConsent;
    }

    /// <summary>For countries whose law also binds Firebase to the player's answer. It counts when the SDK starts.</summary>
    public bool IsUsingDma { get; set; }

    /// <summary>The player may change his mind.</summary>
    public bool CanShowWindow => _isInitialized && _sdk.IsConsentRequired;

    /// <param name="patience">How long the SDK may stay silent. The player himself has all the time he wants.</param>
    public async Task InitializeAndShow(string noticeId, string apiKey, ISheet sheet, TimeSpan patience)
    {
        Log.Debug("[TharnDidomiWrapper]. Start to init and prepare tcf window");
        _watcher.Restart();
        Track("client/tcf_started", []);
        try
        {
            await _sdk.Start(apiKey, noticeId).WaitAsync(patience);
            _isInitialized = true;
            Track("client/tcf_success_inited", new() { ["take_time"] = StopWatcher(), ["tcf_region"] = _sdk.IsConsentRequired });
            if (IsUsingDma) _sdk.ShareWithFirebase();
            await sheet.Await(ShowIfNecessary(), patience);
        }
        catch (Exception exception)
        {
            var error = new Dictionary<string, object> { ["error"] = exception.Message };
            if (_watcher.IsRunning) error["take_time"] = StopWatcher();
            Track("client/tcf_error", error);
            Log.Error($"[TharnDidomiWrapper]. Was error. Error is {exception.Message}");
        }

        SetupConsentInServices();
    }

    /// <returns>He was asked.</returns>
    public async Task<bool> ShowIfNecessary()
    {
        if (!_isInitialized)
        {
            Log.Warning("[TharnDidomiWrapper]. Try to call ShowIfNecessary without initialization");
            return false;
        }

        if (!_sdk.IsConsentRequired || !_sdk.ShouldUserStatusBeCollected)
        {
            Log.Debug("[TharnDidomiWrapper]. TCF window won't be shown");
            return false;
        }

        TrackBeforeShow(OnLoadingPlace);
        Log.Debug("[TharnDidomiWrapper]. TCF window will be shown");
        await _sdk.ShowNotice();
        TrackAfterShow(OnLoadingPlace);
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
        TrackBeforeShow(place);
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
        if (_lastPlace.Length > 0) TrackAfterShow(_lastPlace);
        _lastPlace = "";
        SetupConsentInServices();
        _onConsentChanged?.SetResult();
        _onConsentChanged = null;
    }

    private void SetupConsentInServices()
    {
        var consent = _isInitialized && _sdk.CanShowPersonalizedAds;
        Log.Info($"[TharnDidomiWrapper]. IronSource set consent to {consent}");
        try
        {
            _mediation.SetConsent(consent);
        }
        catch (Exception exception)
        {
            // What he has decided holds all the same, and whoever waits for it goes on.
            Log.Error($"[TharnDidomiWrapper]. {exception}");
        }
    }

    private long StopWatcher()
    {
        _watcher.Stop();
        return _watcher.ElapsedMilliseconds;
    }

    private void TrackBeforeShow(string place)
    {
        _watcher.Restart();
        TrackPurposes("client/tcf_status", new() { ["place"] = place.ToLowerInvariant() });
    }

    private void TrackAfterShow(string place) =>
        TrackPurposes("client/tcf_update", new() { ["place"] = place.ToLowerInvariant(), ["take_time"] = StopWatcher() });

    /// <summary>What is allowed comes first.</summary>
    private void TrackPurposes(string eventName, Dictionary<string, object> data)
    {
        foreach (var (purpose, isAccepted) in _sdk.Purposes.OrderByDescending(purpose => purpose.Value))
        {
            (data["permission_type"], data["permission_status"]) = (purpose, isAccepted ? 1 : 0);
            Track(eventName, data);
        }
    }

    private void Track(string eventName, Dictionary<string, object> data) => _analytics?.SendEvent(eventName, data);
}
