/*
 * Lets tests read and change tables through plain objects when the row class is known only as a
 * Type. For uses reflection once to build a Rows or Lists adapter closed over that class, and from
 * then on the adapter's calls are ordinary casts. An adapter holds no table, so the table, row or
 * list is passed to each call and must be of the matching type.
 */
using Common.ECS;

namespace Tharn.Tests.Codec;

/// <summary>A table, or a list of items, for tests that know its row class at run time only.</summary>
internal abstract class TableAccess
{
    /// <summary>
    /// Expects a closed generic table type whose first argument is the row class. MultiTable gives
    /// Lists, and any other generic type gives Rows.
    /// </summary>
    public static TableAccess For(Type table)
    {
        var row = table.GetGenericArguments()[0];
        var access = table.GetGenericTypeDefinition() == typeof(MultiTable<>) ? typeof(Lists<>) : typeof(Rows<>);
        return (TableAccess)Activator.CreateInstance(access.MakeGenericType(row))!;
    }

    public abstract SortedList<uint, object> All(object table);

    public abstract object Insert(object table, uint id);

    /// <summary>
    /// Gives the items of a list, or the row itself for a plain table, so callers can walk both
    /// alike.
    /// </summary>
    public abstract List<object> Items(object row);

    /// <summary>
    /// This and the members below make sense for lists only; Rows does not override them, so
    /// calling them there throws.
    /// </summary>
    public virtual int ListId(object list) => throw new NotSupportedException();

    public virtual List<ushort> Identities(object list) => throw new NotSupportedException();

    public virtual object AddItem(object list) => throw new NotSupportedException();

    public virtual void DeleteItem(object list, int index) => throw new NotSupportedException();

    public virtual void ClearItems(object list) => throw new NotSupportedException();

    private static SortedList<uint, object> AllOf<T>(EntityColumn<T> column)
        where T : class
    {
        // The list is new but holds the table's own row objects, so changes to a row show in the
        // table. Add throws if an id occurs twice.
        var rows = new SortedList<uint, object>();
        for (var i = 0; i < column.Count; i++) rows.Add(column.IdAt(i), column.Values[i]);

        return rows;
    }

    private sealed class Rows<T> : TableAccess
        where T : class, IComponent, new()
    {
        public override SortedList<uint, object> All(object table) => AllOf((Table<T>)table);

        public override object Insert(object table, uint id) => ((Table<T>)table).Insert(id);

        public override List<object> Items(object row) => [row];
    }

    private sealed class Lists<T> : TableAccess
        where T : class, IComponent, new()
    {
        public override SortedList<uint, object> All(object table) => AllOf((MultiTable<T>)table);

        public override object Insert(object table, uint id) => ((MultiTable<T>)table).Insert(id);

        /// <summary>
        /// Copied into a new list, so later additions or deletions do not disturb a caller's loop.
        /// </summary>
        public override List<object> Items(object row) => [.. ((ComponentList<T>)row).Items];

        public override int ListId(object list) => ((ComponentList<T>)list).ListId;

        public override List<ushort> Identities(object list) => [.. ((ComponentList<T>)list).InternalIds];

        public override object AddItem(object list) => ((ComponentList<T>)list).Add();

        public override void DeleteItem(object list, int index) => ((ComponentList<T>)list).DeleteAt(index);

        public override void ClearItems(object list) => ((ComponentList<T>)list).Clear();
    }
}
