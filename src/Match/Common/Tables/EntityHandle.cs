namespace Common.ECS;

/// <summary>
/// An entity of a table set, through which its rows are reached. Handles are pooled: keep the id, not the handle, across anything
/// that can remove the entity.
/// </summary>
public abstract class EntityHandle<TSet>
    where TSet : class
{
    public uint Id { get; internal set; }

    public TSet TableSet { get; internal set; } = null!;
}
