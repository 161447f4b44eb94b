/*
 * Carries the chosen preset from one run to the next. QualityManager.Initialize asks for the saved
 * state and takes the default one when that is null or throws; SetCurrentPreset then has the new
 * choice saved before it applies the differences. The stored choice is read back through the
 * manager's Presets, Tag and Hash, so these must be set before a state is asked for.
 */
using Engine;

namespace VX.QualityManager;

/// <summary>Remembers the chosen preset, and says which one a device begins with.</summary>
public interface IStateController
{
    Preset? GetDefaultState(QualityManager qualityManager);

    void SaveState(QualityManager qualityManager);

    /// <summary>Null where nothing was stored under this configuration.</summary>
    Preset? GetSavedState(QualityManager qualityManager);

    void ClearSavedState(QualityManager qualityManager);
}

/// <summary>Keeps the choice in the stored preferences, and begins with what the device's group has.</summary>
public class DefaultStateController(StoredPreferences? preferences = null) : IStateController
{
    private const string HashKey = "VX.QualityManager.Hash";
    private const string PresetIndexKey = "VX.QualityManager.PresetIndex";
    private const string PresetInfoKey = "VX.QualityManager.PresetInfo";

    private readonly StoredPreferences _preferences = preferences ?? Runtime.Current.Preferences;

    public static void ClearStoredState(StoredPreferences preferences, string tag = "")
    {
        foreach (var key in (string[])[HashKey, PresetIndexKey, PresetInfoKey]) preferences.Delete(key + tag);
        preferences.Flush();
    }

    /// <summary>
    /// Null where the group's default names no preset; the manager then has no current one.
    /// </summary>
    public virtual Preset? GetDefaultState(QualityManager qualityManager) =>
        qualityManager.DeviceGroupsSettings.GetRelevantDeviceGroup(DeviceDescription.OfThisMachine()).DefaultPreset.GetPreset();

    public virtual void SaveState(QualityManager qualityManager)
    {
        var (tag, current) = (qualityManager.Tag, qualityManager.Current);
        // Only one form may remain: a leftover index would win over a custom preset in
        // GetSavedState.
        ClearSavedState(qualityManager);
        if (current is not null)
        {
            // Presets compare by reference, so a custom one gives -1 even with equal settings, and
            // is written as its source and replaced levels.
            var index = qualityManager.Presets.ToList().IndexOf(current);
            if (index >= 0) _preferences.SetInt(PresetIndexKey + tag, index);
            else _preferences.SetString(PresetInfoKey + tag, OverridenPreset.Of(current, qualityManager).Write(qualityManager));
        }

        _preferences.SetString(HashKey + tag, qualityManager.Hash);
        _preferences.Flush();
    }

    public virtual Preset? GetSavedState(QualityManager qualityManager)
    {
        var tag = qualityManager.Tag;
        // An index is only a place in the list, and would mean another preset under a changed
        // configuration.
        if (_preferences.GetString(HashKey + tag) != qualityManager.Hash) return null;
        // Of three presets, 2 gives the highest; a missing index reads as -1, finds none and leads
        // on to the custom text.
        return qualityManager.Presets.ElementAtOrDefault(_preferences.GetInt(PresetIndexKey + tag, -1))
            ?? (_preferences.GetString(PresetInfoKey + tag) is { Length: > 0 } info
                ? OverridenPreset.Read(info, qualityManager).GetPreset()
                : null);
    }

    public virtual void ClearSavedState(QualityManager qualityManager) => ClearStoredState(_preferences, qualityManager.Tag);
}
