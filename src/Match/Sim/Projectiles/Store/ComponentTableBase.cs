namespace Tharn.Common.Projectiles.Ecs;

/// <summary>What can be done with the table of any component type.</summary>
public interface IComponentTable
{
    /// <summary>Rows in use; rows that are marked as deleted count until the next sweep.</summary>
    int Count { get; }

    Entity EntityAt(int index);

    /// <summary>Marks the entity's row as deleted. Nothing moves, so that a system may delete while it iterates.</summary>
    void Delete(Entity entity);

    bool HasComponent(Entity entity);

    void Clear();

    /// <summary>Removes the rows that are marked as deleted or belong to destroyed entities.</summary>
    void RemoveGaps();
}

/// <summary>The rows of a table without their values: who has one, in ascending order of entities.</summary>
public abstract class ComponentTableBase : IComponentTable
{
    protected readonly IEntityManager _manager;
    protected readonly TableHeader _header;

    protected ComponentTableBase(IEntityManager manager, int capacity)
    {
        _manager = manager;
        _header = new TableHeader(capacity) { EntityVersion = manager.GenerationVersion };
    }

    public int Count => _header.Count;

    internal TableHeader Header => _header;

    public Entity EntityAt(int index) => _header.Entities[index];

    public void Delete(Entity entity)
    {
        if (!_manager.IsAlive(entity) || !TryGetIndex(entity, out var row)) return;

        _header.Gaps[row] = true;
        _header.HasGaps = true;
        _header.TableVersion++;
    }

    public bool HasComponent(Entity entity) => _manager.IsAlive(entity) && TryGetIndex(entity, out var row) && !_header.Gaps[row];

    public virtual void Clear()
    {
        if (_header.Count == 0) return;

        _header.Count = 0;
        _header.HasGaps = false;
        _header.TableVersion++;
    }

    public abstract void RemoveGaps();

    /// <summary>Finds the entity's row, marked as deleted or not, or else the row where it would be inserted.</summary>
    protected bool TryGetIndex(Entity entity, out int indexOrLowerBound)
    {
        var entities = _header.Entities;
        int low = 0, high = _header.Count;
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (entities[middle] < entity) low = middle + 1;
            else high = middle;
        }

        indexOrLowerBound = low;
        return low < _header.Count && entities[low] == entity;
    }
}

/// <summary>A table whose rows each hold one <typeparamref name="TValue"/>: a component, or an entity's list of them.</summary>
public abstract class ComponentTableBase<TValue>(IEntityManager manager, int capacity) : ComponentTableBase(manager, capacity)
{
    protected TValue[] _data = new TValue[capacity];

    internal TValue[] Data => _data;

    public sealed override void RemoveGaps()
    {
        MarkDeadEntities();
        if (!_header.HasGaps) return;

        var removed = 0;
        for (var row = 0; row < _header.Count; row++)
        {
            if (_header.Gaps[row])
            {
                _header.Gaps[row] = false;
                Release(row);
                removed++;
            }
            else if (removed > 0)
            {
                _header.Entities[row - removed] = _header.Entities[row];
                _data[row - removed] = _data[row];
            }
        }

        _header.HasGaps = false;
        if (removed == 0) return;

        _header.Count -= removed;
        _header.TableVersion++;
    }

    /// <summary>Makes room for an entity that has no row yet; the caller stores the value.</summary>
    protected void Insert(Entity entity, int row)
    {
        if (_header.Count == _data.Length)
        {
            Array.Resize(ref _header.Entities, _header.Count * 2);
            Array.Resize(ref _header.Gaps, _header.Count * 2);
            Array.Resize(ref _data, _header.Count * 2);
        }

        var after = _header.Count - row;
        if (after > 0)
        {
            Array.Copy(_header.Entities, row, _header.Entities, row + 1, after);
            Array.Copy(_data, row, _data, row + 1, after);
            Array.Copy(_header.Gaps, row, _header.Gaps, row + 1, after);
        }

        _header.Entities[row] = entity;
        _header.Gaps[row] = false;
        _header.Count++;
        _header.TableVersion++;
    }

    /// <summary>Called for each row that a sweep removes.</summary>
    protected virtual void Release(int row)
    {
    }

    private void MarkDeadEntities()
    {
        if (_header.EntityVersion == _manager.GenerationVersion) return;

        for (var row = 0; row < _header.Count; row++)
        {
            if (_manager.IsAlive(_header.Entities[row])) continue;

            _header.Gaps[row] = true;
            _header.HasGaps = true;
        }

        _header.EntityVersion = _manager.GenerationVersion;
    }
}
