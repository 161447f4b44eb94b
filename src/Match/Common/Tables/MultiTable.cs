namespace Common.ECS;

/// <summary>At most one list of items for each entity.</summary>
public sealed class MultiTable<T>(ComponentListPool<T> listPool, int capacity = 16) : EntityColumn<ComponentList<T>>(capacity)
    where T : class, IComponent, new()
{
    public ComponentList<T> ListAt(int index) => Values[index];

    public (uint Id, ComponentList<T> List) At(int index) => (IdAt(index), Values[index]);

    /// <summary>Takes over the ids; the caller then fills every list.</summary>
    public void CopyIds(MultiTable<T> other) => CopyIdsFrom(other);

    private protected override ComponentList<T> Take() => listPool.Get();

    private protected override void GiveBack(ComponentList<T> value) => listPool.Return(value);
}
