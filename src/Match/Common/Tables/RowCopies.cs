namespace Common.ECS;

/// <summary>One entity's row, taken over from the same table of another set.</summary>
public static class RowCopies
{
    /// <summary>Nothing happens where one of the two has no row.</summary>
    public static void Update<T>(this Table<T> to, Table<T> from, uint id)
        where T : class, IRow<T>, new()
    {
        if (from[id] is { } source && to[id] is { } target) target.CopyFrom(source);
    }

    /// <summary>Afterwards the entity has the same row in both, or none.</summary>
    public static void Replace<T>(this Table<T> to, Table<T> from, uint id)
        where T : class, IRow<T>, new()
    {
        if (from[id] is { } source) to.Insert(id).CopyFrom(source);
        else to.Delete(id);
    }
}
