namespace Tharn.Common.Projectiles.Ecs;

/// <summary>
/// All components of one type in a world, read and changed in place. References stay good until the table's next insertion, sweep or clear.
/// </summary>
public interface IComponentTable<T> : IComponentTable
    where T : struct, IComponentData
{
    ref T ComponentAt(int index);

    /// <summary>The entity's component, or a scratch value when <paramref name="found"/> is false.</summary>
    ref T FindComponent(Entity entity, out bool found);

    /// <exception cref="KeyNotFoundException">The entity is dead or has no such component.</exception>
    ref T FindComponent(Entity entity);

    /// <summary>
    /// Gives a living entity the component or overwrites the one it has. One that was deleted since the last sweep stays deleted.
    /// </summary>
    void AddComponent(Entity entity, T value);

    /// <summary>Adds the component with every field zero: the way to set a tag.</summary>
    void AddDefaultComponent(Entity entity);
}

/// <inheritdoc cref="IComponentTable{T}"/>
public sealed class ComponentTable<T>(IEntityManager manager, int capacity) : ComponentTableBase<T>(manager, capacity), IComponentTable<T>
    where T : struct, IComponentData
{
    private T _dummy;

    public ref T ComponentAt(int index) => ref _data[index];

    public ref T FindComponent(Entity entity, out bool found)
    {
        found = TryGetIndex(entity, out var row) && _manager.IsAlive(entity);
        return ref found ? ref _data[row] : ref _dummy;
    }

    public ref T FindComponent(Entity entity)
    {
        ref var component = ref FindComponent(entity, out var found);
        if (!found) throw new KeyNotFoundException("Entity was not found.");
        return ref component;
    }

    public void AddComponent(Entity entity, T value)
    {
        if (!_manager.IsAlive(entity)) return;

        if (!TryGetIndex(entity, out var row)) Insert(entity, row);
        _data[row] = value;
    }

    public void AddDefaultComponent(Entity entity) => AddComponent(entity, default);
}

/// <summary>One component type of a query's result: item i belongs to the i-th entity of the result.</summary>
public readonly struct TableSegment<T>(int[] indexes, T[] data, int count)
    where T : struct, IComponentData
{
    private readonly int[] _indexes = indexes;
    private readonly T[] _data = data;

    public readonly int Count = count;

    public ref T this[int index] => ref _data[_indexes[index]];
}
