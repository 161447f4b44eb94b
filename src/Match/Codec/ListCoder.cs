/*
 * Codes a whole component list as if it were one row, leaving the fields of each item to TCoder.
 * WriteUpdate picks one of three forms, namely emptied, sent whole or patched, and ReadUpdate
 * takes the same bits in the same order, so the two must change together. ListSection sets the
 * width of item counts before any list is coded.
 */
namespace Common.Packer;

/// <summary>
/// Whole lists, and updates that say of each item that the client has whether it stays, changed or went, and then add the new ones.
/// Items are recognised by their identity in the list; the client needs none.
/// </summary>
public readonly struct ListCoder<TItem, TCoder> : IRowCoder<ComponentList<TItem>>
    where TItem : class, IComponent, new()
    where TCoder : struct, IRowCoder<TItem>
{
    /// <summary>
    /// A default value does all the work, so an item coder must not depend on state set up
    /// beforehand.
    /// </summary>
    private static TCoder Items => default;

    public bool HasUpdates => true;

    public RowChange Compare(ComponentList<TItem> was, ComponentList<TItem> now)
    {
        // Neither ListId nor the item identities are written, so two empty lists look the same to
        // a client even if their ids differ.
        if (was.Count == 0 && now.Count == 0) return RowChange.None;

        if (was.ListId != now.ListId || !was.InternalIds.SequenceEqual(now.InternalIds)) return RowChange.Update;

        for (var i = 0; i < now.Count; i++)
        {
            // Equal identities mean equal lengths, so i is valid in both lists. An item that needs
            // Replace still makes the list an Update, and CanPatch then has it sent whole.
            if (Items.Compare(was.CmpAt(i), now.CmpAt(i)) != RowChange.None) return RowChange.Update;
        }

        return RowChange.None;
    }

    public void Write(ref RowWriter writer, ComponentList<TItem> list)
    {
        writer.ItemCount(list.Count);
        foreach (var item in list) Items.Write(ref writer, item);
    }

    public void WriteUpdate(ref RowWriter writer, ComponentList<TItem> was, ComponentList<TItem> now)
    {
        if (writer.Bool(now.Count == 0)) return;

        if (writer.Bool(!CanPatch(was, now)))
        {
            Write(ref writer, now);
            return;
        }

        // Old items 5, 6, 7 and new items 6, 7, 8 give the count 3, a "gone" mark for 5, one bit
        // each for 6 and 7 if unchanged, then 8 in full. Old items left over once the new list is
        // used up get no bits, as the count tells the reader where to stop.
        writer.ItemCount(now.Count);
        var next = 0;
        for (var i = 0; i < was.Count && next < now.Count; i++)
        {
            if (was.InternalIdAt(i) != now.InternalIdAt(next))
            {
                writer.Bool(false);
                if (Items.HasUpdates) writer.Bool(true);

                continue;
            }

            var (before, after) = (was.CmpAt(i), now.CmpAt(next++));
            if (!writer.Bool(Items.Compare(before, after) == RowChange.None))
            {
                writer.Bool(false);
                Items.WriteUpdate(ref writer, before, after);
            }
        }

        for (; next < now.Count; next++) Items.Write(ref writer, now.CmpAt(next));
    }

    public void Read(ref RowReader reader, ComponentList<TItem> list)
    {
        list.ResizeToFit(reader.ItemCount());
        foreach (var item in list) Items.Read(ref reader, item);
    }

    public void ReadUpdate(ref RowReader reader, ComponentList<TItem> was, ComponentList<TItem> list)
    {
        if (reader.Bool())
        {
            list.Clear();
            return;
        }

        if (reader.Bool())
        {
            Read(ref reader, list);
            return;
        }

        // The old list must be a different object, because this one is resized before the old
        // items are read.
        list.ResizeToFit(reader.ItemCount());
        var next = 0;
        for (var i = 0; i < was.Count && next < list.Count; i++)
        {
            // A 1 means unchanged. After a 0, a second bit tells gone (1) from changed (0), but it
            // exists only when items have updates; otherwise 0 alone means gone.
            if (reader.Bool()) Items.Copy(list.CmpAt(next++), was.CmpAt(i));
            else if (Items.HasUpdates && !reader.Bool()) Items.ReadUpdate(ref reader, was.CmpAt(i), list.CmpAt(next++));
        }

        for (; next < list.Count; next++) Items.Read(ref reader, list.CmpAt(next));
    }

    public void Copy(ComponentList<TItem> to, ComponentList<TItem> from)
    {
        to.ResizeToFitAndCopyIds(from);
        for (var i = 0; i < from.Count; i++) Items.Copy(to.CmpAt(i), from.CmpAt(i));
    }

    /// <summary>
    /// Whether the new list goes on from the old one: the same list, whose first item the client may have, and no item that stayed
    /// needs to be replaced.
    /// </summary>
    private static bool CanPatch(ComponentList<TItem> was, ComponentList<TItem> now)
    {
        if (was.Count == 0 || was.ListId != now.ListId) return false;

        // WriteUpdate has already dealt with an empty new list, so item 0 exists.
        var first = now.InternalIdAt(0);
        if (first < was.InternalIdAt(0) || first > was.InternalIdAt(was.Count - 1)) return false;

        for (int i = 0, next = 0; i < was.Count && next < now.Count; i++)
        {
            // Takes the same steps as WriteUpdate, so it tests exactly the pairs that would be
            // patched; next advances only when the identities match.
            if (was.InternalIdAt(i) == now.InternalIdAt(next) && Items.Compare(was.CmpAt(i), now.CmpAt(next++)) == RowChange.Replace)
                return false;
        }

        return true;
    }
}
