using VX.IntegrationsManager.Core;
using VX.NativeServices;

namespace Client.Startup;

/// <summary>The game's accounts at its publisher.</summary>
[PathToPresetConfig(Path)]
public sealed class OstrelConfig : BasePresetsConfig<OstrelPreset>
{
    public const string Path = "Config/OstrelConfig";
    public const string FileName = "ostrelconfig.asset";
}

public sealed class OstrelPreset : PresetData
{
    public string OstrelAppId = "";
    public string OstrelAppSecret = "";

    /// <summary>Empty for the publisher's own server.</summary>
    public string OverrideOstrelHost = "";

    /// <summary>Only players in the EU see the agreement.</summary>
    public bool IsOnlyForEU;

    public PublisherAccount ToAccount()
    {
        Uri? host = null;
        if (OverrideOstrelHost.Length > 0 && !Uri.TryCreate(OverrideOstrelHost, UriKind.Absolute, out host))
        {
            throw new InvalidDataException(
                $"[OstrelConfig]. OverrideOstrelHost has an invalid host name. Preset {PresetId}, host {OverrideOstrelHost}");
        }

        return new PublisherAccount(OstrelAppId, OstrelAppSecret, host, IsOnlyForEU);
    }
}
