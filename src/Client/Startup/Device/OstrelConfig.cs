using Engine;
using VX.NativeServices;

namespace Client.Startup;

/// <summary>What an outside service is called with: one preset for each environment, of which one is chosen.</summary>
public abstract class PresetsConfig<TPreset> : Asset where TPreset : PresetData
{
    public string SelectedPresetId = "";
    public TPreset[] Configs = [];

    /// <param name="presetId">Empty for the chosen one.</param>
    /// <returns>Null where there is none of this name.</returns>
    public TPreset? GetPreset(string presetId = "") =>
        Array.Find(Configs, preset => preset.PresetId == (presetId.Length > 0 ? presetId : SelectedPresetId));
}

public abstract class PresetData
{
    public string PresetId = "";
}

/// <summary>The game's accounts at its publisher.</summary>
public sealed class OstrelConfig : PresetsConfig<OstrelPreset>
{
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
