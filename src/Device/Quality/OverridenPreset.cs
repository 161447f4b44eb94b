using System.Text.Json;

namespace VX.QualityManager;

/// <summary>A configured preset in which some settings are replaced.</summary>
public sealed record OverridenPreset(Preset? Preset = null)
{
    public IReadOnlyList<QualitySetting> OverridenSettings { get; init; } = [];

    /// <summary>What tells a custom preset from the one that it was made from.</summary>
    public static OverridenPreset Of(Preset preset, QualityManager qualityManager) =>
        qualityManager.Presets.Contains(preset)
            ? new OverridenPreset(preset)
            : new OverridenPreset(preset.Source) { OverridenSettings = [.. preset.Settings.Except(preset.Source?.Settings ?? [])] };

    public static OverridenPreset Read(string json, QualityManager qualityManager) =>
        (JsonSerializer.Deserialize<OverridenPresetInfo>(json, QualityManagerInfo.Json) ?? new OverridenPresetInfo()).Get(qualityManager);

    public string Write(QualityManager qualityManager) =>
        JsonSerializer.Serialize(OverridenPresetInfo.Of(this, qualityManager), QualityManagerInfo.Json);

    /// <summary>The preset as it is to be used: the configured one itself where nothing is replaced.</summary>
    public Preset? GetPreset()
    {
        if (Preset is null || OverridenSettings.Count == 0) return Preset;
        var result = new Preset($"Overriden from '{Preset.Name}'", Preset);
        result.Settings.RemoveAll(setting => OverridenSettings.Any(other => other.GetType() == setting.GetType()));
        result.Settings.AddRange(OverridenSettings);
        return result;
    }

    /// <summary>In whatever order the settings are.</summary>
    public bool Equals(OverridenPreset? other) =>
        other is not null && other.Preset == Preset && other.OverridenSettings.ToHashSet().SetEquals(OverridenSettings);

    public override int GetHashCode() => Preset?.GetHashCode() ?? 0;
}
