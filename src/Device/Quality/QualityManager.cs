using Engine;

namespace VX.QualityManager;

/// <summary>
/// Knows all presets, from the lowest to the highest quality, and which one holds. Every change is stored first; then exactly those
/// settings are applied that differ, and then <see cref="CurrentPresetChanged"/> tells.
/// </summary>
public class QualityManager
{
    public event Action? CurrentPresetChanged;

    /// <summary>Ends the names under which the choice is stored.</summary>
    public string Tag { get; internal set; } = "";

    /// <summary>The levels of each kind, from the lowest.</summary>
    public IReadOnlyDictionary<Type, IReadOnlyList<QualitySetting>> SettingsMap { get; internal set; } =
        new Dictionary<Type, IReadOnlyList<QualitySetting>>();

    public IReadOnlyList<Preset> Presets { get; internal set; } = [];

    /// <summary>What the configuration has for the project itself.</summary>
    public object? CustomData { get; set; }

    public DeviceGroupsSettings DeviceGroupsSettings { get; internal set; } = new();

    /// <summary>One of <see cref="Presets"/>, or a custom one made from it. Null before <see cref="Initialize"/>.</summary>
    public Preset? Current { get; private set; }

    public IStateController? StateController { get; private set; }

    /// <summary>Of the configuration: what was stored under another one no longer counts.</summary>
    public string Hash { get; private set; } = "";

    /// <summary>The classes that a configuration may name. It makes no others.</summary>
    public virtual IReadOnlyList<Type> KnownTypes => [];

    /// <summary>Brings back what was chosen last, or else what suits the device.</summary>
    public virtual void Initialize(string hash, IStateController? stateController = null)
    {
        (Hash, StateController) = (hash, stateController ?? StateController ?? new DefaultStateController());
        Preset? saved = null;
        try
        {
            saved = StateController.GetSavedState(this);
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
        }

        if (saved is null) SetDefaultPreset();
        else SetCurrentPreset(saved);
    }

    public void SetCurrentPreset(Preset? preset)
    {
        var old = Current;
        Current = preset;
        StateController?.SaveState(this);
        if (old is null) ApplyCurrentPreset();
        else foreach (var setting in preset?.Settings.Except(old.Settings) ?? []) setting.Apply();
        OnCurrentPresetChanged();
    }

    /// <summary>False where there is none at this place.</summary>
    public bool SetCurrentPreset(int index)
    {
        if (index < 0 || index >= Presets.Count) return false;
        SetCurrentPreset(Presets[index]);
        return true;
    }

    /// <param name="customPresetData">As the state controller stores one.</param>
    /// <returns>False where it can't be read.</returns>
    public bool SetCurrentPreset(string customPresetData)
    {
        try
        {
            if (OverridenPreset.Read(customPresetData, this).GetPreset() is not { } preset) return false;
            SetCurrentPreset(preset);
            return true;
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
            return false;
        }
    }

    public Preset? SetDefaultPreset()
    {
        SetCurrentPreset(StateController?.GetDefaultState(this));
        return Current;
    }

    /// <summary>False at the lowest one, and for a custom preset.</summary>
    public bool DowngradePreset() => SetCurrentPreset(IndexOfCurrent - 1);

    /// <summary>False at the highest one. Up from a custom preset is the lowest.</summary>
    public bool UpgradePreset() => SetCurrentPreset(IndexOfCurrent + 1);

    public QualitySetting? GetSettings(Type kind) => Current?.Settings.Find(setting => setting.GetType() == kind);

    public TSetting? GetSettings<TSetting>() where TSetting : QualitySetting => Current?.Settings.OfType<TSetting>().FirstOrDefault();

    /// <summary>Puts one level into the current preset, which is a custom one from then on.</summary>
    /// <exception cref="ArgumentOutOfRangeException">The preset has no setting of this kind.</exception>
    public void SetSetting(QualitySetting setting)
    {
        var index = Current?.Settings.FindIndex(present => present.GetType() == setting.GetType()) ?? -1;
        ArgumentOutOfRangeException.ThrowIfNegative(index, nameof(setting));
        var isConfigured = Presets.Contains(Current);
        var custom = isConfigured ? new Preset($"Custom from '{Current!.Name}'", Current) : Current!;
        custom.Settings[index] = setting;
        // The preset has this one already when it is compared with itself.
        if (!isConfigured) setting.Apply();
        SetCurrentPreset(custom);
    }

    /// <summary>False where there is no such level.</summary>
    public bool ChangeSetting(QualitySetting? setting, int delta)
    {
        if (!CanBeChanged(setting, delta)) return false;
        SetSetting(LevelBeside(setting!, delta)!);
        return true;
    }

    public bool ChangeSetting(Type kind, int delta) => ChangeSetting(GetSettings(kind), delta);

    public bool ChangeSetting<TSetting>(int delta) where TSetting : QualitySetting => ChangeSetting(GetSettings<TSetting>(), delta);

    public bool DowngradeSetting<TSetting>() where TSetting : QualitySetting => ChangeSetting<TSetting>(-1);

    public bool UpgradeSetting<TSetting>() where TSetting : QualitySetting => ChangeSetting<TSetting>(1);

    /// <summary>Lowers the kind that stays highest for its number of levels.</summary>
    public bool DowngradeSettings() => ChangeSetting(Changeable(-1).MaxBy(setting => ShareAfter(setting, -1)), -1);

    /// <summary>Raises the kind that is lowest for its number of levels.</summary>
    public bool UpgradeSettings() => ChangeSetting(Changeable(1).MinBy(setting => ShareAfter(setting, 1)), 1);

    /// <summary>Where a setting stands among the levels of its kind: -1 for one that does not.</summary>
    internal int LevelOf(QualitySetting setting) => LevelsOf(setting).IndexOf(setting);

    internal List<QualitySetting> LevelsOf(QualitySetting setting) => [.. SettingsMap.GetValueOrDefault(setting.GetType()) ?? []];

    protected virtual void OnCurrentPresetChanged() => CurrentPresetChanged?.Invoke();

    protected virtual bool CanBeChanged(FlexibleQualitySetting source, FlexibleQualitySetting target) => source.CanBeSwitchedTo(target);

    protected virtual void ApplyCurrentPreset() => Current?.Apply();

    private int IndexOfCurrent
    {
        get
        {
            // Asked in the middle of a fight.
            var index = Presets.Count - 1;
            while (index >= 0 && Presets[index] != Current) index--;
            return index;
        }
    }

    private QualitySetting? LevelBeside(QualitySetting setting, int delta) =>
        LevelOf(setting) is >= 0 and var level ? LevelsOf(setting).ElementAtOrDefault(level + delta) : null;

    private bool CanBeChanged(QualitySetting? setting, int delta) =>
        setting is FlexibleQualitySetting source && LevelBeside(source, delta) is FlexibleQualitySetting target
        && CanBeChanged(source, target);

    private IEnumerable<QualitySetting> Changeable(int delta) => Current?.Settings.Where(setting => CanBeChanged(setting, delta)) ?? [];

    private float ShareAfter(QualitySetting setting, int delta) => (LevelOf(setting) + delta) / (float)LevelsOf(setting).Count;
}

/// <summary>Keeps the current preset in the form that a project works with.</summary>
public abstract class QualityManager<TProjectSettings> : QualityManager
{
    /// <summary>Up to date before <see cref="QualityManager.CurrentPresetChanged"/> tells.</summary>
    public TProjectSettings? Settings { get; set; }

    public abstract TProjectSettings ConvertFrom(Preset preset);

    protected override void OnCurrentPresetChanged()
    {
        Settings = Current is null ? default : ConvertFrom(Current);
        base.OnCurrentPresetChanged();
    }
}

/// <inheritdoc cref="QualityManager{TProjectSettings}"/>
public abstract class QualityManager<TProjectSettings, TCustomData> : QualityManager<TProjectSettings>
    where TCustomData : class
{
    /// <summary>Null where the configuration has none, or of another class.</summary>
    public new TCustomData? CustomData
    {
        get => base.CustomData as TCustomData;
        set => base.CustomData = value;
    }
}
