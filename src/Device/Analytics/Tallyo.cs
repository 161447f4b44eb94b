using Engine;

namespace VX.NativeServices;

/// <summary>
/// The service that counts what happens in the game. Events go to it from a worker at once; whose they are it learns only when the player's
/// choice is known.
/// </summary>
public sealed class Tallyo : IDisposable
{
    private const string Main = "com.tallyo.android.Tallyo";
    private const string Helper = "com.tallyo.android.integration.TallyoHelper";
    private const string FirstEventKey = "first_event";

    private readonly JniDispatcher _device;
    private readonly StoredPreferences _preferences;
    private readonly MainThread _mainThread;

    /// <summary>What comes before the set-up waits in it.</summary>
    private readonly ActionWorker _worker;
    private readonly TaskCompletionSource _ready = new();
    private TaskCompletionSource? _consent = new();
    private bool _isSetUp;

    // Who goes and is back at once must not overtake the worker.
    private readonly Lock _pause = new();
    private bool _isStarted;
    private bool _isAway;
    private bool _isAsleep;

    public Tallyo(JniDispatcher device, StoredPreferences preferences, MainThread mainThread)
    {
        (_device, _preferences, _mainThread) = (device, preferences, mainThread);
        _worker = new ActionWorker("Tallyo Jni", device.Bridge.AttachThread, device.Bridge.DetachThread) { IsPaused = true };
    }

    public string SessionId { get; private set; } = "";

    public bool IsReady => _ready.Task.IsCompleted;

    public Task WaitForReady() => _ready.Task;

    /// <summary>Ends when the service has taken the player's choice.</summary>
    public Task WaitConsent() => _consent?.Task ?? Task.CompletedTask;

    /// <param name="limitedTracking">Until the player's choice is known.</param>
    /// <param name="deviceInfo">Goes with every event.</param>
    /// <param name="serviceUrls">Null for the service's own; empty ones count for nothing.</param>
    public async Task Setup(
        string token, bool limitedTracking, IReadOnlyDictionary<string, object?> deviceInfo, IReadOnlyList<string?>? serviceUrls = null)
    {
        if (_isSetUp) throw new InvalidOperationException("Tallyo already initialized");
        _isSetUp = true;
        SessionId = Guid.NewGuid().ToString();
        var done = new TaskCompletionSource();
        _device.DispatchOnUi(() =>
        {
            try
            {
                using var activity = _device.GetAndroidContext();
                using var addresses = serviceUrls?.Where(address => !string.IsNullOrEmpty(address)).ToJavaList(_device.Bridge);
                Call(Main, "setup", token, null, null, activity, limitedTracking, addresses,
                    (Action)(() => _mainThread.Post(() => done.TrySetResult())));
                lock (_pause) (_isStarted, _worker.IsPaused) = (true, false);
            }
            catch (Exception exception)
            {
                _mainThread.Post(() =>
                {
                    // It can be tried again.
                    _isSetUp = false;
                    done.TrySetException(exception);
                });
            }
        });
        await done.Task;
        AttachProperties(new Dictionary<string, object?>(deviceInfo) { ["tallyo_session_id"] = SessionId });
        var isFirst = !_preferences.Has(FirstEventKey);
        if (isFirst) _preferences.SetString(FirstEventKey, "true");
        _preferences.Flush();
        TrackEvent("client/tallyo_start", new Dictionary<string, object?> { ["first_event"] = isFirst });
        _ready.TrySetResult();
        if (!limitedTracking) OpenGate();
    }

    public void TrackEvent(string eventName) => Post("trackEvent", eventName);

    public void TrackEvent(string eventName, IReadOnlyDictionary<string, object?>? properties) =>
        TrackEvent(eventName, properties, isBot: false);

    /// <param name="isBot">Nobody plays; whoever counts players leaves it out.</param>
    public void TrackEvent(string eventName, IReadOnlyDictionary<string, object?>? properties, bool isBot)
    {
        properties ??= new Dictionary<string, object?>();
        Post(
            "trackEvent", eventName, TallyoJson.Write(isBot ? new Dictionary<string, object?>(properties) { ["bot"] = true } : properties));
    }

    public void TrackPayment(IReadOnlyDictionary<string, object?> payment, IReadOnlyDictionary<string, object?> properties) =>
        Post("trackPayment", TallyoJson.Write(payment), TallyoJson.Write(properties));

    public void AttachProperties(IReadOnlyDictionary<string, object?> properties) => Post("attachProperties", TallyoJson.Write(properties));

    public void Flush() => _worker.Dispatch(() => Call(Main, "flush"));

    public async void TrackSession(IReadOnlyDictionary<string, object?> properties)
    {
        await WaitConsent();
        Post("trackSession", TallyoJson.Write(properties));
    }

    public async void Identify(string userId)
    {
        await WaitConsent();
        Post("identify", userId);
    }

    /// <summary>Empty where the device has none.</summary>
    public async Task<string> GetDeviceKeyAsync()
    {
        await WaitConsent();
        return GetDeviceKey();
    }

    /// <summary>Empty before the set-up.</summary>
    public string GetDeviceKey() => _isSetUp ? _device.Call<string>(Helper, "getDeviceKey") ?? "" : "";

    /// <summary>The player has chosen, or what he chose before is known.</summary>
    public void SetLimitedTracking(bool limitedTracking)
    {
        if (!_isSetUp) throw new InvalidOperationException("Call SetupWithToken first");
        if (limitedTracking) _consent ??= new TaskCompletionSource();
        Post("setLimitedTracking", limitedTracking, (Action)(() => _mainThread.Post(OpenGate)));
    }

    /// <summary>While the program pauses nothing goes out.</summary>
    public void OnPause(bool pause)
    {
        if (pause) TrackEvent("tallyo/pause");
        lock (_pause)
        {
            _isAway = pause;
            if (pause) _worker.Dispatch(Sleep);
            // What has come meanwhile waits for the service to be awake.
            else if (_isAsleep) _worker.DispatchFirst(Wake);
            else _worker.Dispatch(Wake);
            if (!pause) (_isAsleep, _worker.IsPaused) = (false, !_isStarted);
        }

        if (!pause) TrackEvent("tallyo/resume");
    }

    public void Dispose() => _worker.Dispose();

    private void Sleep()
    {
        // The player may be back already.
        lock (_pause) _worker.IsPaused = _isAsleep = _isAway;
        Call(Main, "onPause");
    }

    private void Wake()
    {
        using var activity = _device.GetAndroidContext();
        Call(Main, "onResume", activity);
    }

    private void OpenGate()
    {
        _consent?.TrySetResult();
        _consent = null;
    }

    private void Post(string method, params object?[] arguments) => _worker.Dispatch(() => Call(Helper, method, arguments));

    private void Call(string className, string method, params object?[] arguments) => _device.Call<object>(className, method, arguments);
}
