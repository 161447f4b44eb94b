using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;

namespace VX.IntegrationsManager.Core;

/// <summary>
/// With what one outside service is called: a preset for each environment or store, of which one is chosen. A content file.
/// </summary>
public abstract class BasePresetsConfig : Asset
{
    public string SelectedPresetId = "";

    /// <summary>Otherwise players get the chosen preset alone: see <see cref="ClearPresets"/>.</summary>
    public bool KeepPresetsOnBuild;

    /// <summary>Takes the keys of all other environments out of the file that players get.</summary>
    public static byte[] ClearPresets(byte[] file)
    {
        var comments = new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };
        if (JsonNode.Parse(file, null, comments) is not JsonObject config || (bool?)config[nameof(KeepPresetsOnBuild)] == true) return file;
        var selected = (string?)config[nameof(SelectedPresetId)] ?? "";
        EngineLog.Info($"[{config["type"]}]. KeepPresetsOnBuild is false. Keep preset only with id '{selected}'");
        (config[nameof(BasePresetsConfig<>.Configs)] as JsonArray)?.RemoveAll(preset =>
            (string?)preset?[nameof(PresetData.PresetId)] != selected);
        return JsonSerializer.SerializeToUtf8Bytes(config);
    }
}

/// <inheritdoc cref="BasePresetsConfig"/>
public abstract class BasePresetsConfig<TConfig> : BasePresetsConfig
    where TConfig : PresetData
{
    public List<TConfig> Configs = [];

    /// <summary>The ids among which there is a choice.</summary>
    public string[] AvailablePresets() => [.. Configs.Select(preset => preset.PresetId)];

    /// <summary>Null where none is called that.</summary>
    public TConfig? GetConfig(string presetId) => Configs.Find(preset => preset.PresetId == presetId);

    public TConfig? SelectedConfig() => GetConfig(SelectedPresetId);
}

public abstract class PresetData
{
    public string PresetId = "";
}
