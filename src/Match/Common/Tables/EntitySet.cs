using System.Diagnostics;

namespace Common.ECS;

/// <summary>
/// The entities of a table set and what is done with all tables alike. An entity is an id: it exists while it is in the list, and
/// every row belongs to an entity of the list. The generator adds the tables.
/// </summary>
public abstract class EntitySet<TSet, TEntity>
    where TSet : EntitySet<TSet, TEntity>
    where TEntity : EntityHandle<TSet>, new()
{
    /// <summary>The bits in which the entity count travels.</summary>
    public const int EntityCountBits = 16;

    private readonly EntityPools<TEntity> _pools;
    private readonly EntityList _entities;

    private protected EntitySet(EntityPools<TEntity> pools)
    {
        _pools = pools;
        _entities = new EntityList((TSet)this, pools.Entity);
    }

    /// <summary>The id of the next new entity; 1 is the entity that holds what a match has once.</summary>
    public uint NextId { get; set; } = 2;

    public int EntityCount => _entities.Count;

    /// <summary>The entity ids, ascending; valid until an entity comes or goes.</summary>
    public ReadOnlySpan<uint> EntityIds => _entities.Ids;

    /// <summary>Every table, in the order in which they are declared and travel.</summary>
    public abstract ReadOnlySpan<ITable> AllTables { get; }

    public TEntity? this[uint id] => _entities[id];

    public TEntity CreateEntity() => CreateEntity(NextId++);

    public TEntity CreateEntity(uint id)
    {
        var entity = _entities.Insert(id);
        entity.Id = id;
        return entity;
    }

    /// <summary>Sets the entity count; the caller then writes every id with <see cref="SetEntityAt"/>, ascending.</summary>
    public void DiscardAndResizeEntities(int count) => _entities.DestructiveResize(count);

    public TEntity SetEntityAt(int index, uint id)
    {
        var entity = _entities.SetAtIndex(index, id);
        entity.Id = id;
        return entity;
    }

    /// <summary>Removes every entity that no table holds; an empty list holds its entity.</summary>
    public void DeleteEmptyEntities()
    {
        var count = _entities.Count;
        if (_pools.EntityUseCount.Length < count) _pools.EntityUseCount = new uint[count + 64];

        var uses = _pools.EntityUseCount.AsSpan(0, count);
        uses.Clear();
        var entityIds = _entities.Ids;
        foreach (var table in AllTables)
        {
            var index = 0;
            foreach (var id in table.Ids)
            {
                while (index < entityIds.Length && entityIds[index] < id) index++;

                var known = index < entityIds.Length && entityIds[index] == id;
                Debug.Assert(known, $"A row belongs to {id}, which is no entity.");
                if (known) uses[index]++;
            }
        }

        _entities.KeepUsed(_pools.EntityUseCount);
    }

    public void Clear()
    {
        foreach (var table in AllTables) table.Clear();

        _entities.Clear();
    }

    private protected void CopyEntities(TSet other)
    {
        var ids = other.EntityIds;
        DiscardAndResizeEntities(ids.Length);
        for (var i = 0; i < ids.Length; i++) SetEntityAt(i, ids[i]);
    }

    private sealed class EntityList(TSet owner, Pool<TEntity> pool) : EntityColumn<TEntity>(InitialCapacity)
    {
        private const int InitialCapacity = 2000;

        public void KeepUsed(uint[] uses)
        {
            var test = new Used(uses);
            Keep(ref test);
        }

        private protected override TEntity Take()
        {
            var entity = pool.Get();
            entity.TableSet = owner;
            return entity;
        }

        private protected override void GiveBack(TEntity value) => pool.Release(value);

        private readonly struct Used(uint[] uses) : IKeepTest
        {
            public bool Holds(int index, uint id, TEntity value) => uses[index] > 0;
        }
    }
}
