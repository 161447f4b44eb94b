using Engine;
using Nexarch.Domain.Model.Catalogs;
using Session.Models;
using Tharn.Net.Gameplay;
using VX.QualityManager;

namespace Client.Quality;

/// <summary>
/// Finds the best picture that keeps its frame rate: begins with the preset that suits the device, and goes down or up by one when the
/// frames come too slowly or fast enough for more.
/// </summary>
/// <param name="loadText">Gives the text of a resource by name, or none.</param>
/// <param name="activePresetAutoSwitch">See <see cref="SetActivePresetAutoSwitch"/>.</param>
public sealed class QualityService(ITharnQualityController controller, Func<string, string?> loadText, bool activePresetAutoSwitch)
{
    private const int FramesPerSecond = 30;

    /// <summary>Seconds. Who could not bear more ten times can't the eleventh time.</summary>
    private const float LongestWait = 600;

    private TharnQualityManager? _manager;
    private TharnQualityManagerSettings _settings = new();
    private AverageCalculator _frameRate = new(1);
    private double _now;
    private double _lastSwitch;
    private double _waitForMore;
    private bool _hasGoneUp;

    /// <summary>Null before a catalog has come.</summary>
    public TharnQualitySettings? CurrentSettings => _manager?.Settings;

    public string PresetName => _manager?.Current?.Name ?? "";

    /// <summary>Whether the frame rate decides. Otherwise the preset stays until somebody steps.</summary>
    public bool SetActivePresetAutoSwitch { get; set; } = activePresetAutoSwitch;

    /// <summary>Call it when a catalog has come; before that, nothing is chosen.</summary>
    /// <param name="clearPreviousQuality">The device is judged anew.</param>
    public void Initialize(ICatalog? catalog, IAnalyticsService? analyticsService, bool clearPreviousQuality)
    {
        var runtime = Runtime.Current;
        if (clearPreviousQuality) DefaultStateController.ClearStoredState(runtime.Preferences);
        var device = new TharnStateController(TharnStateController.ReadPresets(catalog), analyticsService, runtime.Preferences);
        _manager = QualityManagerInfo.Initialize<TharnQualityManager>(loadText, device);
        // Without a configuration everything is drawn at its best.
        if (_manager.Current is null)
            _manager.SetCurrentPreset(new Preset("Built-in", [new TharnCommonSettings(), new TharnEngineSettings()]));
        runtime.Graphics.Qualities.Clear();
        runtime.Graphics.Qualities.AddRange(_manager.Presets.Select(preset => _manager.ConvertFrom(preset).Shaders));
        controller.ApplyQualitySettings(CurrentSettings!.TharnCommonSettings);
        _settings = _manager.CustomData ?? new TharnQualityManagerSettings();
        _frameRate = new AverageCalculator(_settings.CoolDown * FramesPerSecond);
        (_waitForMore, _hasGoneUp) = (_settings.CoolDown, false);
        // The first frames after it say little of the machine.
        _lastSwitch = _now;
    }

    /// <summary>Once a frame.</summary>
    public void Update(TimeData timeData)
    {
        _now = timeData.UnscaledRealTimeSinceStartUp;
        if (_manager is null || timeData.UnscaledDeltaTime <= 0) return;
        if (Runtime.Current is { IsPaused: true } or { Graphics.IsBuilding: true })
        {
            // A minimised window costs nothing, and one whose shaders are built costs more than ever again.
            _lastSwitch = _now;
            return;
        }

        _frameRate.Add(1 / timeData.UnscaledDeltaTime);
        var waited = _now - _lastSwitch;
        if (!SetActivePresetAutoSwitch || !(waited > _settings.CoolDown)) return;
        if (_frameRate.Average < _settings.FpsMin)
        {
            if (!DowngradeQuality() || !_hasGoneUp) return;
            // It was better before: the next try has to wait longer.
            (_hasGoneUp, _waitForMore) = (false, Math.Min(_waitForMore * 2, LongestWait));
        }
        else if (_frameRate.Average > _settings.FpsMax && waited > _waitForMore && controller.HasRoom)
        {
            _hasGoneUp |= UpgradeQuality();
        }
    }

    /// <summary>False where no preset is called that.</summary>
    public bool Choose(string presetName) => Step(manager =>
        manager.SetCurrentPreset(manager.Presets.ToList()
            .FindIndex(preset => preset.Name.Equals(presetName, StringComparison.OrdinalIgnoreCase))));

    /// <summary>False where there is no lower preset.</summary>
    public bool DowngradeQuality() => Step(static manager => manager.DowngradePreset());

    /// <summary>False where there is no higher preset.</summary>
    public bool UpgradeQuality() => Step(static manager => manager.UpgradePreset());

    private bool Step(Func<TharnQualityManager, bool> step)
    {
        if (_manager is null) return false;
        _lastSwitch = _now;
        if (!step(_manager)) return false;
        controller.ApplyQualitySettings(CurrentSettings!.TharnCommonSettings);
        return true;
    }
}
