using Tharn.Startup;

namespace Session.Preferences;

/// <summary>What this device remembers, whoever plays on it. Every change is stored at once.</summary>
public interface ICommonData
{
    /// <summary>From 0 to 1.</summary>
    float SoundVolume { get; set; }

    /// <summary>From 0 to 1.</summary>
    float MusicVolume { get; set; }

    /// <summary>Null until one was chosen.</summary>
    string? CurrentLanguage { get; set; }

    /// <summary>The start-up has shown the terms, and the backend has still to hear of it.</summary>
    bool GdprWasShown { get; set; }

    /// <summary>The player wants messages.</summary>
    bool PushNotificationsAreAllowed { get; set; }

    /// <summary>His device lets them through.</summary>
    bool NativePushNotificationsAreAllowed { get; set; }

    VideoProdSettings VideoProdSettings { get; set; }

    IDebugData DebugData { get; }
}

/// <summary>Switches for testers.</summary>
public interface IDebugData
{
    /// <summary>Which of the known servers was chosen last.</summary>
    int ServerAddressIndex { get; set; }

    string PlayerName { get; set; }

    string ServerAddress { get; set; }

    LaunchSettings.EnvironmentType PrefsEnvProperty { get; set; }

    bool EnableFakeMetaService { get; set; }

    bool DebugLauncher { get; set; }

    /// <summary>Greets the player as one who was away. Whoever reads it has greeted him.</summary>
    bool TutorialWelcomeBack { get; set; }

    ZendeskEnvironment ZendeskEnvironment { get; set; }

    /// <summary>A bot plays in the player's place.</summary>
    bool BotControl { get; set; }

    /// <summary>One match follows the other without a click.</summary>
    bool AutoMM { get; set; }
}
