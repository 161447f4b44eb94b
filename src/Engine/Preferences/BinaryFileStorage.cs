namespace Engine;

/// <summary>Keeps each record as a file of its own, named as the key.</summary>
public sealed class BinaryFileStorage(string folder) : IDataStorage
{
    public bool HasKey(string key) => File.Exists(PathOf(key));

    public T? Deserialize<T>(string key)
    {
        var path = PathOf(key);
        if (!File.Exists(path))
        {
            EngineLog.Error("Can't find " + key);
            return default;
        }

        try
        {
            var content = File.ReadAllBytes(path);
            return content.Length == 0 ? default : RecordText.Read<T>(content);
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
            StoredFile.PutAside(path);
            return default;
        }
    }

    public void Serialize<T>(string key, T value)
    {
        try
        {
            StoredFile.Replace(PathOf(key), RecordText.Write(value));
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
        }
    }

    public void Delete(string key)
    {
        try
        {
            if (HasKey(key)) File.Delete(PathOf(key));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            EngineLog.Report(exception);
        }
    }

    /// <summary>Whatever the key holds, it names one file in the folder.</summary>
    private string PathOf(string key)
    {
        var name = Uri.EscapeDataString(key);
        return Path.Combine(folder, name.Length == 0 || name[0] == '.' ? "%" + name : name);
    }
}
