using Engine;

namespace Session.Preferences;

/// <summary>One value that the device remembers under a key of its own. Whoever reads it first stores the default.</summary>
public abstract class PrefsProperty<T>(StoredPreferences preferences, string key, T defaultValue)
{
    public T Value
    {
        get
        {
            if (!preferences.Has(key)) Value = defaultValue;
            return Read(preferences, key);
        }

        set
        {
            Write(preferences, key, value);
            preferences.Flush();
        }
    }

    protected abstract T Read(StoredPreferences preferences, string key);

    protected abstract void Write(StoredPreferences preferences, string key, T value);
}

/// <inheritdoc/>
public sealed class PrefsBoolProperty(StoredPreferences preferences, string key, bool defaultValue)
    : PrefsProperty<bool>(preferences, key, defaultValue)
{
    protected override bool Read(StoredPreferences preferences, string key) => preferences.GetInt(key) == 1;

    protected override void Write(StoredPreferences preferences, string key, bool value) => preferences.SetInt(key, value ? 1 : 0);
}

/// <inheritdoc/>
public sealed class PrefsFloatProperty(StoredPreferences preferences, string key, float defaultValue)
    : PrefsProperty<float>(preferences, key, defaultValue)
{
    protected override float Read(StoredPreferences preferences, string key) => preferences.GetFloat(key);

    protected override void Write(StoredPreferences preferences, string key, float value) => preferences.SetFloat(key, value);
}

/// <inheritdoc/>
public sealed class PrefsIntProperty(StoredPreferences preferences, string key, int defaultValue)
    : PrefsProperty<int>(preferences, key, defaultValue)
{
    protected override int Read(StoredPreferences preferences, string key) => preferences.GetInt(key);

    protected override void Write(StoredPreferences preferences, string key, int value) => preferences.SetInt(key, value);
}

/// <inheritdoc/>
public sealed class PrefsStringProperty(StoredPreferences preferences, string key, string defaultValue)
    : PrefsProperty<string>(preferences, key, defaultValue)
{
    protected override string Read(StoredPreferences preferences, string key) => preferences.GetString(key);

    protected override void Write(StoredPreferences preferences, string key, string value) => preferences.SetString(key, value);
}
