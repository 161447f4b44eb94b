using Tharn.Startup;

namespace Session.Preferences;

/// <summary>
/// What testers have set on this device in place of the authored launch settings. Players' builds keep to the authored ones.
/// </summary>
public sealed class OverridedSettingsMediator
{
    private readonly IDebugData _choices;

    /// <param name="build">May name an environment, which then counts here, too.</param>
    public OverridedSettingsMediator(LaunchSettings authored, IPrefsDataProvider preferences, BuildInfoProvider build)
    {
        _choices = preferences.CommonData.DebugData;
        if (build.HasEnvironmentOverride && authored.DefaultEnvironmentType != build.EnvType) PrefsEnvProperty = build.EnvType;
        HasAnyOverrides = PrefsEnvProperty != authored.DefaultEnvironmentType || EnableFakeMetaService != authored.EnableFakeMetaService
            || DebugLauncher != authored.DebugLauncher || BotControl != authored.BotControl || AutoMM != authored.AutoMM
            || ZendeskEnvironment != authored.DefaultZendeskEnvironment;
    }

    /// <summary>Since the start: what changes later counts at the next one.</summary>
    public bool HasAnyOverrides { get; }

    /// <summary>The place that a tester wants behind the lobby. It is kept for whoever builds one that can choose.</summary>
    public string? MetaMapPreference { get; set; }

    public LaunchSettings.EnvironmentType PrefsEnvProperty { get => _choices.PrefsEnvProperty; set => _choices.PrefsEnvProperty = value; }

    public bool EnableFakeMetaService { get => _choices.EnableFakeMetaService; set => _choices.EnableFakeMetaService = value; }

    public bool DebugLauncher { get => _choices.DebugLauncher; set => _choices.DebugLauncher = value; }

    public bool BotControl { get => _choices.BotControl; set => _choices.BotControl = value; }

    public bool AutoMM { get => _choices.AutoMM; set => _choices.AutoMM = value; }

    public ZendeskEnvironment ZendeskEnvironment { get => _choices.ZendeskEnvironment; set => _choices.ZendeskEnvironment = value; }
}
