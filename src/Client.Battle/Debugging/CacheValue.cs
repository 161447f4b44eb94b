namespace Client.Battle;

/// <summary>Remembers the last value, so that a text is written only when its value has changed.</summary>
public struct CacheValue<T>
{
    private T _cache;

    /// <summary>False when the value is the one that it has.</summary>
    public bool SetValue(T value)
    {
        if (EqualityComparer<T>.Default.Equals(value, _cache)) return false;
        _cache = value;
        return true;
    }
}
