using Engine;

namespace VX.QualityManager;

/// <summary>What quality depends on.</summary>
/// <param name="Memory">MB.</param>
/// <param name="Frequency">MHz of the processor.</param>
public readonly record struct DeviceDescription(string ModelName, string GpuName, int Memory, int Frequency)
{
    public static DeviceDescription OfThisMachine() =>
        new(Engine.Device.Model, Runtime.Current.Graphics.DeviceName, Engine.Device.SystemMemorySize, Engine.Device.ProcessorFrequency);
}

/// <summary>Which devices belong to a group. Names count letter by letter; none, or <see cref="Any"/>, accept all.</summary>
public sealed record DeviceGroupRelevanceParams
{
    public const string Any = "_ANY";

    public IReadOnlyList<string> GpuNames { get; init; } = [];

    public IReadOnlyList<string> DeviceModelNames { get; init; } = [];

    /// <summary>MB; 0 for no limit.</summary>
    public int MinMemory { get; init; }

    /// <summary>MHz; 0 for no limit.</summary>
    public int MinFrequency { get; init; }

    public bool IsFitting(in DeviceDescription device) =>
        (MinMemory < 1 || device.Memory >= MinMemory) && (MinFrequency < 1 || device.Frequency >= MinFrequency)
        && Accepts(GpuNames, device.GpuName) && Accepts(DeviceModelNames, device.ModelName);

    private static bool Accepts(IReadOnlyList<string> names, string name) =>
        name.Length == 0 || names.Count == 0 || names.Contains(Any) || names.Contains(name);
}

public sealed record DeviceGroupParams
{
    public OverridenPreset DefaultPreset { get; init; } = new();

    public IReadOnlyList<OverridenPreset> SupportedPresets { get; init; } = [];
}

/// <param name="GroupName">For people.</param>
public sealed record DeviceGroupSettings(
    string GroupName, DeviceGroupRelevanceParams DeviceGroupRelevanceParams, DeviceGroupParams DeviceGroupParams);

/// <summary>Sorts devices into groups, each with the preset that it begins with and those that it can bear.</summary>
public sealed class DeviceGroupsSettings
{
    /// <summary>For a device of no group.</summary>
    public DeviceGroupParams DefaultDeviceGroupParams { get; init; } = new();

    /// <summary>The heavier a group's default preset, the later it stands.</summary>
    public IReadOnlyList<DeviceGroupSettings> Settings { get; init; } = [];

    /// <summary>A group that names this very model, or else the last that fits.</summary>
    public DeviceGroupParams GetRelevantDeviceGroup(DeviceDescription device)
    {
        var fitting = Settings.Where(group => group.DeviceGroupRelevanceParams.IsFitting(device)).Reverse().ToList();
        var group = fitting.Find(group => group.DeviceGroupRelevanceParams.DeviceModelNames.Contains(device.ModelName))
            ?? fitting.FirstOrDefault();
        return group?.DeviceGroupParams ?? DefaultDeviceGroupParams;
    }

    public IReadOnlyList<Preset> GetSupportedPresets(in DeviceDescription device) =>
        [.. GetRelevantDeviceGroup(device).SupportedPresets.Select(preset => preset.GetPreset()).OfType<Preset>()];

    /// <summary>A custom preset counts as the supported one that weighs as much.</summary>
    public bool IsSupportedPreset(Preset preset, in DeviceDescription device, QualityManager qualityManager)
    {
        var supported = GetSupportedPresets(device);
        if (supported.Contains(preset)) return true;
        var weight = GetPresetWeight(preset, qualityManager);
        return !qualityManager.Presets.Contains(preset) && supported.Any(other => GetPresetWeight(other, qualityManager).Equals(weight));
    }

    /// <summary>1 for each kind at its highest level.</summary>
    public static float GetPresetWeight(Preset preset, QualityManager qualityManager) =>
        preset.Settings.Sum(setting => (qualityManager.LevelOf(setting) + 1) / (float)qualityManager.LevelsOf(setting).Count);

    /// <summary>Without the groups and presets that name nothing, and in the order in which groups are asked.</summary>
    internal DeviceGroupsSettings ClearAndSort(QualityManager qualityManager)
    {
        return new DeviceGroupsSettings
        {
            DefaultDeviceGroupParams = Clear(DefaultDeviceGroupParams),
            Settings = [.. Settings.Where(group => group.DeviceGroupParams.DefaultPreset.Preset is not null)
                .Select(group => group with { DeviceGroupParams = Clear(group.DeviceGroupParams) })
                .OrderBy(group => Weigh(group.DeviceGroupParams.DefaultPreset))],
        };

        DeviceGroupParams Clear(DeviceGroupParams group) =>
            group with { SupportedPresets = [.. group.SupportedPresets.Where(preset => preset.Preset is not null).OrderBy(Weigh)] };

        float Weigh(OverridenPreset preset) => GetPresetWeight(preset.GetPreset()!, qualityManager);
    }
}
