using Engine;
using VX.IntegrationsManager.Core;
using VX.NativeServices;

namespace Client.Startup;

/// <summary>The game's accounts at its publisher.</summary>
[PathToPresetConfig(Path)]
public sealed class OstrelConfig : BasePresetsConfig<OstrelPreset>
{
    public const string Path = "Config/OstrelConfig";
    public const string FileName = "ostrelconfig.asset";

    /// <summary>Players read the game's own terms, and not the publisher's.</summary>
    public bool UseOurGdprView;
}

public sealed class OstrelPreset : PresetData
{
    public string OstrelAppId = "";
    public string OstrelAppSecret = "";

    /// <summary>Content may name it; nothing reads it.</summary>
    public string PelvinId = "";

    /// <summary>The store that the game was bought in, by the publisher's own number.</summary>
    public int AndroidStore;

    /// <summary>Empty for the publisher's own server.</summary>
    public string OverrideOstrelHost = "";

    /// <summary>Only players in the EU see the agreement.</summary>
    public bool IsOnlyForEU;

    /// <summary>What the agreement is written on. White leaves it to the publisher.</summary>
    public Color OverrideGdprBgColor = Color.White;

    /// <summary>The culture in which everybody reads the agreement, such as "de-DE"; empty for the player's own.</summary>
    public string OverrideLanguage = "";

    /// <param name="page">The game's own terms, where players are to read them.</param>
    public AgreementWindow ToWindow(string? page) =>
        new() { Background = OverrideGdprBgColor == Color.White ? null : OverrideGdprBgColor, Language = OverrideLanguage, Page = page };

    public PublisherAccount ToAccount() =>
        new(OstrelAppId, OstrelAppSecret, OverrideOstrelHost, IsOnlyForEU) { PresetId = PresetId, AndroidStore = AndroidStore };
}
