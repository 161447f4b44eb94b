using Common.ECS;

namespace Client.View;

/// <summary>A new view element, or the answer that none can be made now; then it is asked for again in the next pass.</summary>
public readonly record struct CreationResult<T>(bool IsCreated, T? Result)
{
    public static CreationResult<T> None => default;

    public static implicit operator CreationResult<T>(T result) => new(true, result);
}

/// <summary>
/// Says how the rows of one table of the world state are shown. The index is the row's place in the table during this pass.
/// </summary>
public interface IUpdateImplementer<T>
{
    /// <summary>Null leaves everything as it is.</summary>
    ITable? GetTable();

    CreationResult<T> Factory(uint entityId, int entityIndex);

    void Update(uint entityId, int entityIndex, T view);

    void Dispose(uint entityId, T view);

    /// <summary>False for rows that are not to be seen.</summary>
    bool HasEntityWithId(uint entityId, int entityIndex);

    /// <summary>
    /// A view ends with the life for which it was made. The next one may have begun under the same id while nobody looked.
    /// </summary>
    int GetLife(uint entityId, int entityIndex) => 0;
}

public interface ICollectionUpdater<T>
{
    void ProcessUpdate(IUpdateImplementer<T> implementer);

    void Dispose(IUpdateImplementer<T> implementer);

    T? GetById(uint entityId);
}
