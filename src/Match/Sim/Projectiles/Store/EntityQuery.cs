/*
 * Keeps a sorted array of the entities that are in all included tables and in no excluded one, and
 * maps them to table rows on demand. A system declares its tables first, calls Update before each
 * run and then reads segments whose items match by index. Update compares table versions, copies
 * the entities of one included table, the driving one, and narrows that copy against the others.
 * Segments share arrays with the query and its tables, so use them before the next Update and
 * before a table inserts, sweeps or clears rows.
 */
namespace Tharn.Common.Projectiles.Ecs;

/// <summary>
/// The projectiles that have certain components and lack others, in ascending order. Built once with its system, refreshed before each use.
/// </summary>
public interface IEntityQuery
{
    void Include<T>()
        where T : struct, IComponentData;

    void IncludeList<T>()
        where T : struct, IComponentListData;

    /// <summary>
    /// A row marked as deleted in the excluded table still keeps its entity out until that table is
    /// swept.
    /// </summary>
    void Exclude<T>()
        where T : struct, IComponentData;

    /// <summary>Brings the result up to date; costs next to nothing while none of the query's tables changed.</summary>
    void Update();

    /// <summary>The <see cref="World.SequenceNumber"/> of the world that is asked.</summary>
    int WorldId { get; }

    int EntityCount { get; }

    EntitySegment GetEntities();

    /// <summary>The components of an included type, item by item those of <see cref="GetEntities"/>.</summary>
    TableSegment<T> GetComponents<T>()
        where T : struct, IComponentData;

    /// <inheritdoc cref="GetComponents{T}"/>
    ListTableSegment<T> GetComponentLists<T>()
        where T : struct, IComponentListData;
}

/// <summary>The entities of a query's result. It stays as it is until the query's next update, also when entities are destroyed.</summary>
public readonly struct EntitySegment(Entity[] entities, int count)
{
    private readonly Entity[] _entities = entities;

    public readonly int Count = count;

    /// <summary>
    /// Not checked against Count: the array is often longer than the result, and slots past Count
    /// hold leftovers.
    /// </summary>
    public Entity this[int index] => _entities[index];
}

/// <inheritdoc/>
public sealed class EntityQuery(int worldId, ITableManager tableManager, int initialBufferCapacity) : IEntityQuery
{
    /// <summary>
    /// Limits included and excluded tables separately; an eleventh of either kind runs off its
    /// array and throws.
    /// </summary>
    private const int MaxTables = 10;

    private readonly ITableManager _tableManager = tableManager;
    private readonly IncludedTable[] _included = new IncludedTable[MaxTables];
    private readonly ExcludedTable[] _excluded = new ExcludedTable[MaxTables];
    private int _includedCount;
    private int _excludedCount;
    private Entity[] _entities = new Entity[initialBufferCapacity];
    private int _entityCount;
    /// <summary>
    /// Goes up with each rebuilt result; a row buffer is valid only while its IndirectionVersion
    /// equals this.
    /// </summary>
    private int _queryVersion;

    public int WorldId { get; } = worldId;

    public int EntityCount => _entityCount;

    public void Include<T>()
        where T : struct, IComponentData =>
        Include((ComponentTableBase)_tableManager.GetTable<T>());

    public void IncludeList<T>()
        where T : struct, IComponentListData =>
        Include((ComponentTableBase)_tableManager.GetListTable<T>());

    public void Exclude<T>()
        where T : struct, IComponentData
    {
        var table = (ComponentTableBase)_tableManager.GetTable<T>();
        _excluded[_excludedCount++] = new ExcludedTable { TableHeader = table.Header, LastTableVersion = -1 };
    }

    public void Update()
    {
        // A query with exclusions alone stays empty, as there is no table to start from. With
        // unchanged tables the last result and its row buffers stay in use.
        if (_includedCount == 0 || !RefreshTables()) return;

        _queryVersion++;
        var driving = _included[0].TableHeader;
        // Takes the table's full capacity rather than its count, so that the next few insertions
        // need no new array.
        if (_entities.Length < driving.Count) _entities = new Entity[driving.Entities.Length];
        // Works on a copy because the steps below filter the array in place, and the table must
        // keep its own rows.
        Array.Copy(driving.Entities, _entities, driving.Count);

        var count = driving.Count;
        for (var i = 0; i < _excludedCount; i++)
        {
            var other = _excluded[i].TableHeader;
            count = Queries.Subtract(_entities, count, other.Entities, other.Count);
        }

        _entityCount = IntersectWithOthers(count);
    }

    public EntitySegment GetEntities() => new(_entities, _entityCount);

    public TableSegment<T> GetComponents<T>()
        where T : struct, IComponentData
    {
        // The default segment has Count 0 and no arrays. This also comes before the check in
        // RowsOf, so asking for a type that is not included throws only when the result has
        // entities.
        if (_entityCount == 0) return default;

        var rows = RowsOf<ComponentTable<T>>(out var table);
        // Hands out the table's own array, so writes through the segment change the components. If
        // the table grows later, the segment still points at the old array and such writes are
        // lost.
        return new TableSegment<T>(rows, table.Data, _entityCount);
    }

    public ListTableSegment<T> GetComponentLists<T>()
        where T : struct, IComponentListData
    {
        if (_entityCount == 0) return default;

        var rows = RowsOf<ListTable<T>>(out var table);
        return new ListTableSegment<T>(rows, table.Data, _entityCount);
    }

    /// <summary>
    /// The versions of -1 make the first Update count the table as changed and the first RowsOf
    /// fill its buffer.
    /// </summary>
    private void Include(ComponentTableBase table) =>
        _included[_includedCount++] = new IncludedTable
        {
            Table = table,
            TableHeader = table.Header,
            LastTableVersion = -1,
            IndirectionVersion = -1,
            IndirectionBuffer = new int[table.Header.Entities.Length],
        };

    /// <summary>
    /// Finds out whether any table changed, and brings a small table to the front to drive the query. Only that one is swept: rows deleted
    /// from the others still count until somebody sweeps them.
    /// </summary>
    private bool RefreshTables()
    {
        var changed = false;
        // The |= operator calls Changed for every table even once one has changed, so each version
        // is recorded in the same pass.
        for (var i = 0; i < _excludedCount; i++) changed |= Changed(_excluded[i].TableHeader, ref _excluded[i].LastTableVersion);

        var driving = 0;
        for (var i = 0; i < _includedCount; i++)
        {
            changed |= Changed(_included[i].TableHeader, ref _included[i].LastTableVersion);
            if (_included[i].TableHeader.Count < _included[0].TableHeader.Count) driving = i;
        }

        // Destroying an entity does not touch table versions; this sweep is what drops dead
        // entities from the driving table, and so from the result. It moves rows, which spoils
        // segments that other queries still hold on that table.
        _included[driving].Table.RemoveGaps();
        // Asked again because the sweep may have raised the version; otherwise the next Update
        // would rebuild for nothing.
        changed |= Changed(_included[driving].TableHeader, ref _included[driving].LastTableVersion);

        // Swaps whole records, so each table keeps its recorded version and row buffer.
        if (driving != 0) (_included[0], _included[driving]) = (_included[driving], _included[0]);
        return changed;
    }

    /// <summary>
    /// Records the version as it compares: with 4 recorded and the table at 6 it stores 6 and
    /// returns true, and a second call returns false.
    /// </summary>
    private static bool Changed(TableHeader header, ref int lastVersion)
    {
        if (header.TableVersion == lastVersion) return false;

        lastVersion = header.TableVersion;
        return true;
    }

    /// <summary>
    /// Slot 0 is the driving table, already copied, so this starts at 1 and takes up to three
    /// tables a pass. With five included tables, four remain: three go in the first pass and one in
    /// the second. An empty result ends it early.
    /// </summary>
    private int IntersectWithOthers(int count)
    {
        var next = 1;
        while (next < _includedCount && count > 0)
        {
            var first = _included[next].TableHeader;
            switch (_includedCount - next)
            {
                case 1:
                    count = Queries.Intersect(_entities, count, first.Entities, first.Count);
                    next++;
                    break;
                case 2:
                    var second = _included[next + 1].TableHeader;
                    count = Queries.Intersect(_entities, count, first.Entities, first.Count, second.Entities, second.Count);
                    next += 2;
                    break;
                default:
                    // Reuses the variable declared in case 2, since a switch block is one scope.
                    second = _included[next + 1].TableHeader;
                    var third = _included[next + 2].TableHeader;
                    count = Queries.Intersect(
                        _entities, count, first.Entities, first.Count, second.Entities, second.Count, third.Entities, third.Count);
                    next += 3;
                    break;
            }
        }

        return count;
    }

    /// <summary>The row of each result entity in one of the included tables, looked up once for each new result.</summary>
    private int[] RowsOf<TTable>(out TTable table)
        where TTable : ComponentTableBase
    {
        for (var i = 0; i < _includedCount; i++)
        {
            ref var included = ref _included[i];
            if (included.Table is not TTable found) continue;

            table = found;
            if (included.IndirectionVersion == _queryVersion) return included.IndirectionBuffer;

            // Sized by the entity array, which is at least as long as any result it holds.
            if (included.IndirectionBuffer.Length < _entityCount) included.IndirectionBuffer = new int[_entities.Length];
            var entities = included.TableHeader.Entities;
            // Both lists ascend and each result entity has a row here, so one forward walk finds
            // them all: table entities 3, 5, 8, 9 and result 5, 9 give rows 1 and 3. This holds
            // only while the table's rows have not moved since Update.
            var row = 0;
            for (var k = 0; k < _entityCount; k++)
            {
                while (entities[row] != _entities[k]) row++;
                included.IndirectionBuffer[k] = row++;
            }

            included.IndirectionVersion = _queryVersion;
            return included.IndirectionBuffer;
        }

        throw new InvalidOperationException("Trying to get data for ComponentType that is not part of the query.");
    }

    private struct IncludedTable
    {
        public ComponentTableBase Table;
        public TableHeader TableHeader;
        public int LastTableVersion;
        public int IndirectionVersion;
        public int[] IndirectionBuffer;
    }

    private struct ExcludedTable
    {
        public TableHeader TableHeader;
        public int LastTableVersion;
    }
}
