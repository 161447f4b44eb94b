using Engine;

namespace Tharn.Startup;

/// <summary>Which support desk players reach.</summary>
public enum ZendeskEnvironment
{
    Test = 0,
    Game = 1,
}

/// <summary>How the game reaches the support desk. A content file.</summary>
public sealed class ZendeskSettings : Asset
{
    public const string FileName = "zendesksettings.asset";

    [Authored] private List<ZendeskSettingsPreset> _presets = [];

    /// <summary>Null where there is none.</summary>
    public ZendeskSettingsPreset? GetZendeskSettings(ZendeskEnvironment app) => _presets.Find(preset => preset.App == app);
}

public sealed class ZendeskSettingsPreset
{
    public ZendeskEnvironment App;
    public string ZendeskUrl = "";
    public string ApplicationId = "";
    public string OauthClientId = "";

    /// <summary>For letters of players whom nobody knows yet; empty for none.</summary>
    public string SupportEmail = "";
}
