/*
 * Holds the device's settings as one plain record and offers them through wrappers that store what
 * is changed. CommonData is the root and DebugData a part inside it; PrefsDataProvider reads or
 * creates the root and hands it to CommonDataWrapper together with the save action. Getters read
 * the record directly, and setters pass the field itself to Set. The data members must stay
 * fields, since C# does not accept a property as an out argument.
 */
using Tharn.Startup;

namespace Session.Preferences;

/// <summary>The stored form of <see cref="ICommonData"/>.</summary>
public sealed class CommonData
{
    /// <summary>
    /// Volumes run from 0 to 1, so a new record begins at full loudness.
    /// </summary>
    public float SoundVolume = 1;
    public float MusicVolume = 1;
    public string? CurrentLanguage;
    public bool GdprWasShown;
    public bool PushNotificationsAreAllowed;
    public bool NativePushNotificationsAreAllowed;
    /// <summary>
    /// Never null in a new record: DebugDataWrapper reaches through it without a check, so a null
    /// here would make each of its properties throw.
    /// </summary>
    public DebugData DebugData = new();
    public VideoProdSettings VideoProdSettings = new();
}

/// <summary>The stored form of <see cref="IDebugData"/>.</summary>
public sealed class DebugData
{
    public int ServerAddressIndex;
    public string PlayerName = "Tester";
    /// <summary>
    /// The loopback address, so a new record points at a server on the same machine.
    /// </summary>
    public string ServerAddress = "127.0.0.1";
    /// <summary>
    /// The enum's default holds only until PrefsDataProvider creates the record: it fills this and
    /// ZendeskEnvironment from the launch settings when it has them.
    /// </summary>
    public LaunchSettings.EnvironmentType PrefsEnvProperty;
    public bool EnableFakeMetaService;
    public bool DebugLauncher;
    public bool BotControl;
    public bool AutoMM;
    public bool TutorialWelcomeBack;
    public ZendeskEnvironment ZendeskEnvironment;
}

/// <inheritdoc cref="ICommonData"/>
public sealed class CommonDataWrapper(CommonData data, Action<CommonData> save) : RecordWrapper<CommonData>(data, save), ICommonData
{
    public float SoundVolume { get => Data.SoundVolume; set => Set(out Data.SoundVolume, value); }

    public float MusicVolume { get => Data.MusicVolume; set => Set(out Data.MusicVolume, value); }

    public string? CurrentLanguage { get => Data.CurrentLanguage; set => Set(out Data.CurrentLanguage, value); }

    public bool GdprWasShown { get => Data.GdprWasShown; set => Set(out Data.GdprWasShown, value); }

    public bool PushNotificationsAreAllowed
    {
        get => Data.PushNotificationsAreAllowed;
        set => Set(out Data.PushNotificationsAreAllowed, value);
    }

    public bool NativePushNotificationsAreAllowed
    {
        get => Data.NativePushNotificationsAreAllowed;
        set => Set(out Data.NativePushNotificationsAreAllowed, value);
    }

    /// <summary>
    /// Storing hangs on the setter, so a change to part of the settings has to end with an
    /// assignment to this property.
    /// </summary>
    public VideoProdSettings VideoProdSettings { get => Data.VideoProdSettings; set => Set(out Data.VideoProdSettings, value); }

    /// <summary>
    /// Built on the same record and the same save action as this wrapper. A change to a debug
    /// switch therefore writes the whole common record, and neither wrapper can overwrite the other
    /// with an older copy.
    /// </summary>
    public IDebugData DebugData { get; } = new DebugDataWrapper(data, save);
}

/// <inheritdoc cref="IDebugData"/>
public sealed class DebugDataWrapper(CommonData data, Action<CommonData> save) : RecordWrapper<CommonData>(data, save), IDebugData
{
    public int ServerAddressIndex { get => Data.DebugData.ServerAddressIndex; set => Set(out Data.DebugData.ServerAddressIndex, value); }

    public string PlayerName { get => Data.DebugData.PlayerName; set => Set(out Data.DebugData.PlayerName, value); }

    public string ServerAddress { get => Data.DebugData.ServerAddress; set => Set(out Data.DebugData.ServerAddress, value); }

    /// <summary>
    /// OverridedSettingsMediator also writes this at construction, when the build names an
    /// environment other than the authored one, so a tester's earlier choice gives way to the
    /// build's.
    /// </summary>
    public LaunchSettings.EnvironmentType PrefsEnvProperty
    {
        get => Data.DebugData.PrefsEnvProperty;
        set => Set(out Data.DebugData.PrefsEnvProperty, value);
    }

    public bool EnableFakeMetaService
    {
        get => Data.DebugData.EnableFakeMetaService;
        set => Set(out Data.DebugData.EnableFakeMetaService, value);
    }

    public bool DebugLauncher { get => Data.DebugData.DebugLauncher; set => Set(out Data.DebugData.DebugLauncher, value); }

    public bool TutorialWelcomeBack
    {
        get
        {
            // Reading uses the flag up: after it was set to true, the first read gives true and
            // the second false. Read it once and keep the result, and don't read it just for a log
            // or a debugger watch.
            var isWelcome = Data.DebugData.TutorialWelcomeBack;
            Data.DebugData.TutorialWelcomeBack = false;
            return isWelcome;
        }
        set => Set(out Data.DebugData.TutorialWelcomeBack, value);
    }

    public ZendeskEnvironment ZendeskEnvironment
    {
        get => Data.DebugData.ZendeskEnvironment;
        set => Set(out Data.DebugData.ZendeskEnvironment, value);
    }

    public bool BotControl { get => Data.DebugData.BotControl; set => Set(out Data.DebugData.BotControl, value); }

    public bool AutoMM { get => Data.DebugData.AutoMM; set => Set(out Data.DebugData.AutoMM, value); }
}
