using Engine;

namespace Client.Preferences;

/// <summary>What this device remembers, whoever plays on it. Every change is stored at once.</summary>
public interface ICommonData
{
    /// <summary>From 0 to 1.</summary>
    float SoundVolume { get; set; }

    /// <summary>From 0 to 1.</summary>
    float MusicVolume { get; set; }

    /// <summary>Empty until one was chosen.</summary>
    string CurrentLanguage { get; set; }
}

/// <summary>Keeps the device's choices among the platform's preferences.</summary>
public sealed class StoredCommonData(StoredPreferences preferences) : ICommonData
{
    public float SoundVolume
    {
        get => preferences.GetFloat(nameof(SoundVolume), 1);
        set => Store(nameof(SoundVolume), value);
    }

    public float MusicVolume
    {
        get => preferences.GetFloat(nameof(MusicVolume), 1);
        set => Store(nameof(MusicVolume), value);
    }

    public string CurrentLanguage
    {
        get => preferences.GetString(nameof(CurrentLanguage));
        set
        {
            preferences.SetString(nameof(CurrentLanguage), value);
            preferences.Flush();
        }
    }

    private void Store(string key, float value)
    {
        preferences.SetFloat(key, value);
        preferences.Flush();
    }
}
