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

        var text = preferences.GetString(key);
        try
        {
            return RecordText.Read<T>(Encoding.UTF8.GetBytes(text));
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
            // The next write replaces the record; what was there stays under another name.
            preferences.SetString(key + ".unreadable", text);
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
            EngineLog.Report(exception);
        }
    }

    public void Delete(string key)
    {
        if (preferences.Has(key)) preferences.Delete(key);
        else EngineLog.Error("Wrong key : " + key);
    }
}
