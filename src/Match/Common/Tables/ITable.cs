namespace Common.ECS;

/// <summary>Any table, for code that walks entity ids without knowing the rows.</summary>
public interface ITable
{
    int Count { get; }

    uint IdAt(int index);

    void Clear();

    /// <summary>For whoever writes every id and row anew: what was there is lost.</summary>
    void DestructiveResize(int count);

    void Delete(uint id);

    /// <summary>The entity ids, ascending; valid until the table changes.</summary>
    ReadOnlySpan<uint> Ids { get; }
}
