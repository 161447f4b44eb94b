using System.Text.Json;
using System.Text.Json.Serialization;
using Engine;
using VX.Common.Utils;

namespace VX.QualityManager;

/// <summary>
/// The configuration as it is written: the levels of each kind under the name of its class, and presets that name levels by their place.
/// What is made from it are only classes that the manager knows.
/// </summary>
public sealed class QualityManagerInfo
{
    public const string ConfigPath = "VX.QualityManager.Config";
    private const string TypeMember = "$type";

    internal static readonly JsonSerializerOptions Json = new()
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
    };

    [JsonPropertyName("TAG")]
    public string Tag { get; init; } = "";

    public Dictionary<string, JsonElement[]> SettingsMap { get; init; } = [];

    /// <summary>Says in "$type" what it is.</summary>
    public JsonElement? CustomData { get; init; }

    public IReadOnlyList<PresetInfo> PresetInfos { get; init; } = [];

    public DeviceGroupsSettingsInfo DeviceGroupsSettingsInfo { get; init; } = new();

    /// <summary>Reads the configuration that a build comes with. Without one the manager stays empty, and the log says why.</summary>
    /// <param name="loadText">Gives the text of a resource by name, or none.</param>
    public static TQualityManager Initialize<TQualityManager>(
        Func<string, string?> loadText, IStateController? stateController = null, string tag = "")
        where TQualityManager : QualityManager, new()
    {
        try
        {
            var path = ConfigPath + tag;
            var text = loadText(path) ?? throw new FileNotFoundException($"Can't load VX.QualityManager config by path '{path}'");
            return InitializeFrom<TQualityManager>(text, stateController);
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
            return new TQualityManager();
        }
    }

    /// <summary>How the presets of a configuration are called, from the lowest to the highest.</summary>
    public static IEnumerable<string> ReadPresetNames(string data) =>
        JsonSerializer.Deserialize<QualityManagerInfo>(data, Json)?.PresetInfos.Select(static preset => preset.Name) ?? [];

    /// <summary>The manager is live when this returns.</summary>
    /// <param name="instance">Takes the configuration in place of a new manager.</param>
    public static TQualityManager InitializeFrom<TQualityManager>(
        string data, IStateController? stateController = null, TQualityManager? instance = null)
        where TQualityManager : QualityManager, new()
    {
        var manager = instance ?? new TQualityManager();
        (JsonSerializer.Deserialize<QualityManagerInfo>(data, Json) ?? new QualityManagerInfo()).Restore(manager);
        manager.Initialize(MD5.CalculateStringMD5(data), stateController);
        return manager;
    }

    private void Restore(QualityManager manager)
    {
        manager.Tag = Tag;
        manager.SettingsMap = SettingsMap.ToDictionary(
            levels => FindType(manager, levels.Key),
            levels =>
                (IReadOnlyList<QualitySetting>)[.. levels.Value.Select(level =>
                    (QualitySetting)Make(level, FindType(manager, levels.Key)))]);
        manager.CustomData = MakeCustom(CustomData);
        manager.Presets = [.. PresetInfos.Select(preset =>
            new Preset(preset.Name, preset.QualitySettingInfos.Select(setting => setting.Get(manager)).OfType<QualitySetting>(),
                MakeCustom(preset.CustomData)))];
        manager.DeviceGroupsSettings = DeviceGroupsSettingsInfo.Get(manager).ClearAndSort(manager);

        object? MakeCustom(JsonElement? data) =>
            data is { } one ? Make(one, FindType(manager, one.GetProperty(TypeMember).GetString()!)) : null;
    }

    private static object Make(JsonElement data, Type type) => data.Deserialize(type, Json)!;

    private static Type FindType(QualityManager manager, string name) => manager.KnownTypes.FirstOrDefault(type => type.Name == name)
        ?? throw new JsonException($"The quality configuration names \"{name}\". Known: {string.Join(", ", manager.KnownTypes.Select(type => type.Name))}.");
}

public sealed record PresetInfo
{
    public string Name { get; init; } = "";

    public IReadOnlyList<QualitySettingInfo> QualitySettingInfos { get; init; } = [];

    public JsonElement? CustomData { get; init; }
}

/// <param name="Type">The name of the setting's class.</param>
/// <param name="Index">The level.</param>
public sealed record QualitySettingInfo(string Type, int Index)
{
    /// <summary>Null where there is no such level.</summary>
    public QualitySetting? Get(QualityManager manager) =>
        manager.SettingsMap.FirstOrDefault(levels => levels.Key.Name == Type).Value?.ElementAtOrDefault(Index);
}

public sealed record OverridenPresetInfo
{
    /// <summary>-1 for no preset.</summary>
    public int Index { get; init; } = -1;

    public IReadOnlyList<QualitySettingInfo> QualitySettingInfos { get; init; } = [];

    public static OverridenPresetInfo Of(OverridenPreset preset, QualityManager manager) => new()
    {
        Index = manager.Presets.ToList().IndexOf(preset.Preset!),
        QualitySettingInfos = [.. preset.OverridenSettings.Select(setting =>
            new QualitySettingInfo(setting.GetType().Name, manager.LevelOf(setting)))],
    };

    public OverridenPreset Get(QualityManager manager) => new(manager.Presets.ElementAtOrDefault(Index))
    {
        OverridenSettings = [.. QualitySettingInfos.Select(setting => setting.Get(manager)).OfType<QualitySetting>()],
    };
}

public sealed record DeviceGroupsSettingsInfo
{
    public DeviceGroupParamsInfo DefaultDeviceGroupParams { get; init; } = new();

    public IReadOnlyList<DeviceGroupSettingsInfo> Settings { get; init; } = [];

    public DeviceGroupsSettings Get(QualityManager manager) => new()
    {
        DefaultDeviceGroupParams = DefaultDeviceGroupParams.Get(manager),
        Settings = [.. Settings.Select(group =>
            new DeviceGroupSettings(group.GroupName, group.DeviceGroupRelevanceParams, group.DeviceGroupParams.Get(manager)))],
    };
}

public sealed record DeviceGroupParamsInfo
{
    public OverridenPresetInfo DefaultPreset { get; init; } = new();

    public IReadOnlyList<OverridenPresetInfo> SupportedPresets { get; init; } = [];

    public DeviceGroupParams Get(QualityManager manager) => new()
    {
        DefaultPreset = DefaultPreset.Get(manager), SupportedPresets = [.. SupportedPresets.Select(preset => preset.Get(manager))],
    };
}

public sealed record DeviceGroupSettingsInfo
{
    public string GroupName { get; init; } = "";

    public DeviceGroupRelevanceParams DeviceGroupRelevanceParams { get; init; } = new();

    public DeviceGroupParamsInfo DeviceGroupParams { get; init; } = new();
}
