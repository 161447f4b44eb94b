using Engine;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Catalogs;
using Session.Models;
using Tharn.Common.Logger;
using VX.QualityManager;

namespace Client.Quality;

/// <summary>A preset for some graphics cards: both fragments stand in the name of the device. All in lower case.</summary>
public sealed record DefaultPresetData(string GpuBrand, string GpuModel, string PresetName);

/// <summary>Begins with the preset that the catalog names for this graphics card, or else with that of the device's group.</summary>
public sealed class TharnStateController(
    IReadOnlyList<DefaultPresetData> presets, IAnalyticsService? analytics, StoredPreferences preferences)
    : DefaultStateController(preferences)
{
    private static readonly Tag DefaultQuality = new("default_quality");

    /// <summary>Up to the first item that can't be read.</summary>
    public static IReadOnlyList<DefaultPresetData> ReadPresets(ICatalog? catalog)
    {
        var presets = new List<DefaultPresetData>();
        try
        {
            foreach (var item in catalog?.FindItemBlueprints(DefaultQuality) ?? [])
            {
                presets.Add(new DefaultPresetData(Read("gpu_brand"), Read("gpu_model"), Read("quality_name")));
                string Read(string attribute) => item.Attributes[attribute].AsString().ToLowerInvariant();
            }
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }

        return presets;
    }

    public override Preset? GetDefaultState(QualityManager qualityManager)
    {
        var device = Runtime.Current.Graphics.DeviceName.Replace(" ", "").ToLowerInvariant();
        var entry = presets.FirstOrDefault(entry => device.Contains(entry.GpuBrand) && device.Contains(entry.GpuModel));
        var preset = entry is null
            ? null
            : qualityManager.Presets.FirstOrDefault(preset => preset.Name.Equals(entry.PresetName, StringComparison.OrdinalIgnoreCase));
        analytics?.SendEvent(
            entry is null ? "quality_set_default" : preset is null ? "quality_set_fail" : "quality_set_success",
            entry is null
                ? new Dictionary<string, object>()
                : new Dictionary<string, object> { [entry.GpuBrand + entry.GpuModel] = entry.PresetName },
            flush: entry is not null && preset is null);
        return preset ?? base.GetDefaultState(qualityManager);
    }
}
