namespace Session.Preferences;

/// <summary>A view of a stored record through which no change goes unsaved.</summary>
public abstract class RecordWrapper<TRecord>(TRecord data, Action<TRecord> save)
{
    protected TRecord Data => data;

    /// <summary>For whoever has changed a list or a map in place.</summary>
    public void Save() => save(data);

    protected void Set<T>(out T field, T value)
    {
        field = value;
        Save();
    }
}
