namespace Engine;

/// <summary>Keeps whole records by key. Nothing here throws: what can't be read comes back as the type's default.</summary>
public interface IDataStorage
{
    bool HasKey(string key);

    T? Deserialize<T>(string key);

    void Serialize<T>(string key, T value);

    void Delete(string key);
}
