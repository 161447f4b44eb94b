namespace Common.Packer;

/// <summary>
/// A table of lists. One bit says whether some list is longer than the table is meant for: then every item count takes 16 bits.
/// </summary>
public sealed class ListSection<TSet, TItem, TCoder>(string name, IPersonalizer<TSet>? personalizer, int capacity)
    : TableSection<TSet, ComponentList<TItem>, ListCoder<TItem, TCoder>>(name, personalizer)
    where TItem : class, IComponent, new()
    where TCoder : struct, IRowCoder<TItem>
{
    private const int LongCountBits = 16;

    private readonly int _countBits = BitMath.CalcUsedBits((uint)capacity);

    private protected override void WriteItemCountBits(ref RowWriter writer, EntityColumn<ComponentList<TItem>> table)
    {
        var isLong = false;
        foreach (var list in table.Values) isLong |= list.Count > capacity;

        writer.ItemCountBits = writer.Bool(isLong) ? LongCountBits : _countBits;
    }

    private protected override void ReadItemCountBits(ref RowReader reader) =>
        reader.ItemCountBits = reader.Bool() ? LongCountBits : _countBits;
}
