namespace Common.Packer;

/// <summary>What became of a row since the state that a client already has.</summary>
public enum RowChange
{
    None,

    /// <summary>An update carries the difference.</summary>
    Update,

    /// <summary>Something changed that updates don't carry: the row is deleted and added again.</summary>
    Replace,
}

/// <summary>
/// How the rows of one kind, or whole lists of items, become bits. The generator writes one struct for each row class, so that the
/// routines over all tables are compiled for each of them.
/// </summary>
public interface IRowCoder<T>
{
    /// <summary>False for rows that never change while they exist; their tables have no updates on the wire.</summary>
    bool HasUpdates { get; }

    RowChange Compare(T was, T now);

    void Write(ref RowWriter writer, T row);

    void WriteUpdate(ref RowWriter writer, T was, T now);

    /// <summary>Sets every field, whatever the row held before.</summary>
    void Read(ref RowReader reader, T row);

    void ReadUpdate(ref RowReader reader, T was, T row);

    void Copy(T to, T from);
}
