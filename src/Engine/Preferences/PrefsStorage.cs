using System.Text;

namespace Engine;

/// <summary>Keeps each record as a text in the stored preferences, and writes them to disk at once.</summary>
public sealed class PrefsStorage(StoredPreferences preferences) : IDataStorage
{
    public bool HasKey(string key) => preferences.Has(key);

    public T? Deserialize<T>(string key)
    {
        if (!preferences.Has(key))
        {
            EngineLog.Error("Wrong key : " + key);
            return default;
        }

        try
        {
            return RecordText.Read<T>(Encoding.UTF8.GetBytes(preferences.GetString(key)));
        }
        catch (Exception exception)
        {
            EngineLog.Exception(exception);
            return default;
        }
    }

    public void Serialize<T>(string key, T value)
    {
        try
        {
            preferences.SetString(key, Encoding.UTF8.GetString(RecordText.Write(value)));
            preferences.Flush();
        }
        catch (Exception exception)
        {
            EngineLog.Exception(exception);
        }
    }

    public void Delete(string key)
    {
        if (preferences.Has(key)) preferences.Delete(key);
        else EngineLog.Error("Wrong key : " + key);
    }
}
