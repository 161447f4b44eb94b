namespace Engine;

/// <summary>Keeps each record as a file of its own, named as the key.</summary>
public sealed class BinaryFileStorage(string folder) : IDataStorage
{
    public bool HasKey(string key) => TryFind(key, out var path) && File.Exists(path);

    public T? Deserialize<T>(string key)
    {
        if (!HasKey(key))
        {
            EngineLog.Error("Can't find " + key);
            return default;
        }

        try
        {
            var content = File.ReadAllBytes(Path.Combine(folder, key));
            return content.Length == 0 ? default : RecordText.Read<T>(content);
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
            if (!TryFind(key, out var path)) throw new ArgumentException($"\"{key}\" can't be a file's name.");
            StoredFile.Replace(path, RecordText.Write(value));
        }
        catch (Exception exception)
        {
            EngineLog.Exception(exception);
        }
    }

    public void Delete(string key)
    {
        try
        {
            if (TryFind(key, out var path)) File.Delete(path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            EngineLog.Exception(exception);
        }
    }

    /// <summary>A key names a file in the folder, never one elsewhere.</summary>
    private bool TryFind(string key, out string path)
    {
        path = "";
        if (key.Length == 0 || key is "." or ".." || key.AsSpan().IndexOfAny('/', '\\', '\0') >= 0) return false;
        path = Path.Combine(folder, key);
        return true;
    }
}
