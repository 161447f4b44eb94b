using System.Collections;

namespace Common.ECS;

/// <summary>At most one row for each entity. Walk it by index from the last row when you delete on the way.</summary>
public sealed class Table<T>(Pool<T> pool, int capacity = 16) : EntityColumn<T>(capacity), IEnumerable<(uint Id, T Row)>
    where T : class, IComponent, new()
{
    /// <summary>The ids for a <c>foreach</c> that sees changes made on the way.</summary>
    public IdSequence ComponentIds => new(this);

    /// <summary>The rows for a <c>foreach</c> that sees changes made on the way.</summary>
    public RowSequence ComponentValues => new(this);

    private protected override string CountName => "_count";

    public T CmpAt(int index) => Values[index];

    public (uint Id, T Row) At(int index) => (IdAt(index), Values[index]);

    public void Delete(Func<uint, bool> predicate)
    {
        var test = new NotId(predicate);
        Keep(ref test);
    }

    public void Delete(Func<uint, T, bool> predicate)
    {
        var test = new NotRow(predicate);
        Keep(ref test);
    }

    /// <summary>Takes over the ids; the caller then writes every field of every row.</summary>
    public void CopyIds(Table<T> other) => CopyIdsFrom(other);

    public Enumerator GetEnumerator() => new(this);

    IEnumerator<(uint Id, T Row)> IEnumerable<(uint Id, T Row)>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private protected override T Take() => pool.Get();

    private protected override T TakeClean()
    {
        var row = pool.Get();
        row.Reset();
        return row;
    }

    private protected override void GiveBack(T value) => pool.Release(value);

    public struct Enumerator(Table<T> table) : IEnumerator<(uint Id, T Row)>
    {
        private int _index = -1;

        public readonly (uint Id, T Row) Current => table.At(_index);

        readonly object IEnumerator.Current => Current;

        public bool MoveNext() => ++_index < table.Count;

        public readonly void Reset() => throw new NotSupportedException();

        public readonly void Dispose()
        {
        }
    }

    public readonly struct IdSequence(Table<T> table)
    {
        public IdEnumerator GetEnumerator() => new(table);
    }

    public readonly struct RowSequence(Table<T> table)
    {
        public RowEnumerator GetEnumerator() => new(table);
    }

    public struct IdEnumerator(Table<T> table)
    {
        private int _index = -1;

        public readonly uint Current => table.IdAt(_index);

        public bool MoveNext() => ++_index < table.Count;
    }

    public struct RowEnumerator(Table<T> table)
    {
        private int _index = -1;

        public readonly T Current => table.CmpAt(_index);

        public bool MoveNext() => ++_index < table.Count;
    }

    private readonly struct NotId(Func<uint, bool> predicate) : IKeepTest
    {
        public bool Holds(int index, uint id, T value) => !predicate(id);
    }

    private readonly struct NotRow(Func<uint, T, bool> predicate) : IKeepTest
    {
        public bool Holds(int index, uint id, T value) => !predicate(id, value);
    }
}
