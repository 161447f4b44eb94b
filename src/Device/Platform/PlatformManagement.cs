/*
 * Links the game to the device's services. Initialize starts Firebase, reads the session record
 * into CurrentDevice and CurrentSession, and then registers for the messages by which the device
 * reports changes. Each message updates CurrentDevice first and raises its event afterwards, so
 * handlers see the new state. Errors from here and from Analytics meet in ReportError. Subscribe
 * to OnPlatformError before Initialize, or what goes wrong during it reaches only the log.
 */
using Engine;

namespace VX.NativeServices;

/// <summary>
/// What the device tells the game by itself, and the small things that it can do for it. Make one when the game starts, and call
/// <see cref="Initialize"/> once.
/// </summary>
public sealed partial class PlatformManagement
{
    /// <summary>Of this half of the library. The device's half must have the same.</summary>
    public const string Version = "4.6.14";

    internal const string Utils = "com.velmora.nativeservices.Utils";

    private readonly JniDispatcher _device;
    private readonly Runtime _runtime;

    public PlatformManagement(JniDispatcher device, Runtime runtime)
    {
        (_device, _runtime) = (device, runtime);
        CurrentDevice = new(device, runtime);
        Analytics = new(device, ReportError);
    }

    /// <summary>Says what kind of network it is now.</summary>
    public event Action<string>? OnNetworkStateChanged;

    public event Action<string>? OnPlatformError;

    public event Action<DeviceInfo>? OnDeviceConfigurationChanged;

    public event Action? OnMemoryWarning;

    /// <summary>
    /// The same object for the life of this one, but its DisplayMetrics and Cursor are replaced
    /// during Initialize, so don't hold on to those from before.
    /// </summary>
    public DeviceInfo CurrentDevice { get; }

    public SessionInfo CurrentSession { get; private set; } = new();

    public FirebaseMessaging Messaging { get; } = new();

    public FirebaseAnalytics Analytics { get; }

    public void Initialize()
    {
        // Comes first because Analytics and Messaging, set up further down, build on the Firebase
        // app.
        using (var activity = _device.GetAndroidContext())
        {
            _device.Call<object>(
                "com.google.firebase.FirebaseApp", "initializeApp", activity);
        }
        // No answer, or one that cannot be read, becomes an empty record, so the start goes on
        // with default values.
        var session = JavaRecord.Read(_device.Call<string>(Utils, "getSessionInfo") ?? "{}") ?? new([]);
        Read(session);
        CurrentSession = new SessionInfo
        {
            StartTime = session.Number("startTime", DateTime.UtcNow.ToFileTimeUtc()), EngineLoadingTime = session.Number("lifeTime"),
            LibraryVersion = session.Text("libVersion", "0.0.0"),
        };
        // The versions must match to the letter. A record without one counts as "0.0.0" and is
        // reported too.
        if (CurrentSession.LibraryVersion != Version)
            ReportError($"Plugin and native versions doesn't equals: {Version} and {CurrentSession.LibraryVersion}");
        Analytics.Setup();
        Messaging.Start(_device);
        // Registered after the session is read, so that a message updates a device that is already
        // filled in.
        _device.Messages.Register("OnError", ReportError);
        _device.Messages.Register("OnNetworkChanged", type =>
        {
            CurrentDevice.NetworkType = type;
            OnNetworkStateChanged?.Invoke(type);
        });
        _device.Messages.Register("OnConfigurationChanged", Configure);
        _device.Messages.Register("OnMemoryWarning", _ => OnMemoryWarning?.Invoke());
    }

    /// <summary>Something is wrong with the device's services. The game goes on.</summary>
    internal void ReportError(string message)
    {
        // Logged before the event, so the message is kept even when nobody listens or a listener
        // throws.
        EngineLog.Error(message);
        OnPlatformError?.Invoke(message);
    }

    private void Read(JavaRecord session)
    {
        var device = CurrentDevice;
        device.DeviceName = session.Text("deviceName");
        device.OsVersion = session.Text("osVersion", "Unknown");
        device.NetworkOperator = session.Text("networkOperator", "Unknown");
        device.NetworkType = session.Text("networkType", "unknown");
        device.Country = session.Text("country");
        device.InitAnalyticsPrefsKey = session.Text("initAnalyticsPrefsKey");
        // Has to stand before ReadConfiguration, which writes the reported sizes into this new
        // object.
        device.DisplayMetrics = new(_runtime.Screen);
        device.SupportsAlternateIcons = session.Flag("supportsAlternateIcons");
        (device.DiskFree, device.DiskTotal) = (session.Number("freeSpace"), session.Number("totalSpace"));
        ReadConfiguration(session);
        // Takes over the state that the device already has; setting it through the properties
        // would send calls to the device instead.
        device.Cursor = new(_device, () => device.IsSamsungDex, isVisible: true, session.Flag("pointerCaptured"));
    }

    private void Configure(string text)
    {
        // Text that cannot be read is reported and changes nothing: the earlier configuration
        // stays and the event is not raised.
        if (JavaRecord.TryRead(text) is not { } data)
        {
            ReportError("Failed to deserialize configuration data");
            return;
        }

        ReadConfiguration(data);
        OnDeviceConfigurationChanged?.Invoke(CurrentDevice);
    }

    /// <summary>
    /// Shared by the start and by later changes, so it reads only what can change while the game
    /// runs.
    /// </summary>
    private void ReadConfiguration(JavaRecord data)
    {
        CurrentDevice.InMultiWindowMode = data.Flag("inMultiWindowMode");
        CurrentDevice.HasQwertyKeyboard = data.Flag("hasQwertyKeyboard");
        CurrentDevice.DisplayMetrics.ParseDisplayData(data.Record("displayMetrics"));
        // Not taken from the record but asked of Android's own configuration each time.
        CurrentDevice.IsSamsungDex = IsSamsungDex();
    }

    /// <summary>Devices that know nothing of it have no such fields.</summary>
    private bool IsSamsungDex()
    {
        try
        {
            using var activity = _device.GetAndroidContext();
            using var resources = activity?.Call("getResources") as IJavaObject;
            using var configuration = resources?.Call("getConfiguration") as IJavaObject;
            // The first field is the value that means "on", the second the current state. With 1
            // and 1 the desktop mode is on, with 1 and 0 it is off; a missing field or an "on"
            // value of 0 also counts as off.
            return configuration?.Get("SEM_DESKTOP_MODE_ENABLED") is int enabled && enabled != 0
                && configuration.Get("semDesktopModeEnabled") is int current && current == enabled;
        }
        catch (Exception)
        {
            return false;
        }
    }
}
