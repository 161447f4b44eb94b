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
    private readonly ActionWorker _worker = new("Tallyo Jni") { IsPaused = true };
    private readonly TaskCompletionSource _ready = new();
    private TaskCompletionSource? _consent = new();
    private bool _isSetUp;

    public Tallyo(JniDispatcher device, StoredPreferences preferences, MainThread mainThread) =>
        (_device, _preferences, _mainThread) = (device, preferences, mainThread);

    public string SessionId { get; private set; } = "";

    public bool IsReady => _ready.Task.IsCompleted;

    public Task WaitForReady() => _ready.Task;

    /// <summary>Ends when the service has taken the player's choice.</summary>
    public Task WaitConsent() => _consent?.Task ?? Task.CompletedTask;

    /// <param name="limitedTracking">Until the player's choice is known.</param>
    /// <param name="deviceInfo">Goes with every event.</param>
    public async Task Setup(string token, bool limitedTracking, IReadOnlyDictionary<string, object?> deviceInfo)
    {
        if (_isSetUp) throw new InvalidOperationException("Tallyo already initialized");
        _isSetUp = true;
        SessionId = Guid.NewGuid().ToString();
        var done = new TaskCompletionSource();
        _device.DispatchOnUi(() =>
        {
            try
            {
                Call(Main, "setup", token, null, null, _device.GetAndroidContext(), limitedTracking, null, (Action)(() => _mainThread.Post(done.SetResult)));
                _worker.IsPaused = false;
            }
            catch (Exception exception)
            {
                _mainThread.Post(() => done.TrySetException(exception));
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

    public void TrackEvent(string eventName, IReadOnlyDictionary<string, object?>? properties = null) =>
        Post("trackEvent", eventName, JavaJson.Write(properties ?? new Dictionary<string, object?>()));

    public void TrackPayment(IReadOnlyDictionary<string, object?> payment, IReadOnlyDictionary<string, object?> properties) =>
        Post("trackPayment", JavaJson.Write(payment), JavaJson.Write(properties));

    public void AttachProperties(IReadOnlyDictionary<string, object?> properties) => Post("attachProperties", JavaJson.Write(properties));

    public void Flush() => _worker.Dispatch(() => Call(Main, "flush"));

    public async void TrackSession(IReadOnlyDictionary<string, object?> properties)
    {
        await WaitConsent();
        Post("trackSession", JavaJson.Write(properties));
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

    public string GetDeviceKey() => _device.Call<string>(Helper, "getDeviceKey") ?? "";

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
        if (pause)
        {
            TrackEvent("tallyo/pause");
            _worker.Dispatch(() =>
            {
                _worker.IsPaused = true;
                Call(Main, "onPause");
            });
            return;
        }

        _worker.DispatchFirst(() => Call(Main, "onResume", _device.GetAndroidContext()));
        _worker.IsPaused = !_isSetUp;
        TrackEvent("tallyo/resume");
    }

    public void Dispose() => _worker.Dispose();

    private void OpenGate()
    {
        _consent?.TrySetResult();
        _consent = null;
    }

    private void Post(string method, params object?[] arguments) => _worker.Dispatch(() => Call(Helper, method, arguments));

    private void Call(string className, string method, params object?[] arguments) => _device.Call<object>(className, method, arguments);
}
