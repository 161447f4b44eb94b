using VX.QualityManager;

namespace Client.Quality;

/// <summary>The game's presets.</summary>
public sealed class TharnQualityManager : QualityManager<TharnQualitySettings, TharnQualityManagerSettings>
{
    public override IReadOnlyList<Type> KnownTypes =>
        [typeof(TharnCommonSettings), typeof(TharnEngineSettings), typeof(TharnQualityManagerSettings)];

    public override TharnQualitySettings ConvertFrom(Preset preset) => new(
        preset.Settings.OfType<TharnCommonSettings>().FirstOrDefault() ?? new TharnCommonSettings(),
        preset.Settings.OfType<TharnEngineSettings>().FirstOrDefault() ?? new TharnEngineSettings());
}
