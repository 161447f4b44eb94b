namespace Common.Packer;

/// <summary>
/// Writes table sets for one client, whole or as the difference from a state that the client has, and reads them back. The
/// generator derives the packer of each set and lists its sections. One call at a time.
/// </summary>
public abstract class StatePacker<TSet, TEntity>
    where TSet : EntitySet<TSet, TEntity>
    where TEntity : EntityHandle<TSet>, new()
{
    private const int GapBits = 4;
    private const int WidthBits = 4;
    private const int WholeIdBits = 32;

    private readonly DeltaPlan _plan = new();
    private readonly TableSection<TSet>?[] _sections;
    private readonly int[] _sectionBits;

    /// <param name="sections">One for each table of the set, null for a table that is never sent.</param>
    private protected StatePacker(TableSection<TSet>?[] sections)
    {
        _sections = sections;
        _sectionBits = new int[sections.Length];
    }

    /// <summary>The bits that the entity list took in the last message written.</summary>
    public int EntityBits { get; private set; }

    /// <summary>The bits that each replicated table took in the last message written.</summary>
    public IEnumerable<(string Table, int Bits)> SectionBits =>
        _sections.Zip(_sectionBits).Where(pair => pair.First is not null).Select(pair => (pair.First!.Name, pair.Second));

    /// <summary>Writes the whole set for everybody.</summary>
    public void Pack(TSet ts, BitPacker p) => Write(ts, p, default);

    /// <summary>Writes the whole set without what the client must not know. Its id is the entity of its avatar.</summary>
    public void PersonalizedPack(TSet ts, BitPacker p, uint clientId) => Write(ts, p, new Audience(clientId));

    /// <summary>Writes what changed from the first set to the second for everybody.</summary>
    public void PackDiff(TSet ts1, TSet ts2, BitPacker p) => WriteDelta(ts1, ts2, p, default);

    /// <summary>Writes what changed for a client that got the first set by such a message or by a whole one.</summary>
    public void PersonalizedPackDiff(TSet ts1, TSet ts2, BitPacker p, uint clientId) => WriteDelta(ts1, ts2, p, new Audience(clientId));

    /// <summary>
    /// Replaces the set by what the message holds. After a <see cref="DamagedMessageException"/> the set is empty and can be used again.
    /// </summary>
    public void Unpack(TSet ts, BitUnpacker u)
    {
        try
        {
            Read(ts, u);
        }
        catch
        {
            ts.Clear();
            throw;
        }
    }

    /// <summary>
    /// Replaces the second set by the first with the changes of the message. After a <see cref="DamagedMessageException"/> the second
    /// set is empty and can be used again.
    /// </summary>
    public void UnpackDiff(TSet ts1, TSet ts2, BitUnpacker u)
    {
        if (ts1 == ts2) throw new ArgumentException("A delta needs a second set.", nameof(ts2));

        try
        {
            ReadDelta(ts1, ts2, u);
        }
        catch
        {
            ts2.Clear();
            throw;
        }
    }

    private static int WidthFor(int entityCount) => BitMath.CalcUsedBits((uint)entityCount + 1);

    private static void WriteId(BitPacker p, uint id, uint previous, int wholeBits)
    {
        var gap = id - previous;
        if (gap < 1 << GapBits)
        {
            p.PackUInt32(gap, GapBits);
            return;
        }

        p.PackUInt32(0, GapBits);
        p.PackUInt32(id, wholeBits);
    }

    private static uint ReadId(BitUnpacker u, uint previous, int wholeBits)
    {
        var gap = u.UnpackUInt32(GapBits);
        var id = gap == 0 ? u.UnpackUInt32(wholeBits) : previous + gap;
        DamagedMessageException.ThrowIf(id <= previous, "The entities are out of order.");
        return id;
    }

    private void Write(TSet ts, BitPacker p, Audience audience)
    {
        var ids = ts.EntityIds;
        if (ids.Length >= 1 << EntitySet<TSet, TEntity>.EntityCountBits)
            throw new InvalidOperationException($"{ids.Length} entities are too many for a snapshot.");

        p.PackUInt32(ts.NextId, WholeIdBits);
        var start = p.BitCount;
        p.PackUInt32((uint)ids.Length, EntitySet<TSet, TEntity>.EntityCountBits);
        var idBits = BitMath.CalcUsedBits(ts.NextId);
        var previous = 0u;
        foreach (var id in ids)
        {
            WriteId(p, id, previous, idBits);
            previous = id;
        }

        EntityBits = p.BitCount - start;
        var writer = new RowWriter(p, ids, WidthFor(ids.Length), isSnapshot: true);
        for (var i = 0; i < _sections.Length; i++)
        {
            start = p.BitCount;
            _sections[i]?.Write(ref writer, _plan, audience, ts, ts.AllTables[i]);
            _sectionBits[i] = p.BitCount - start;
        }
    }

    private void Read(TSet ts, BitUnpacker u)
    {
        ts.NextId = u.UnpackUInt32(WholeIdBits);
        var count = (int)u.UnpackUInt32(EntitySet<TSet, TEntity>.EntityCountBits);
        DamagedMessageException.ThrowIf(count * GapBits > u.BitsLeft, "The message ends too early.");
        ts.DiscardAndResizeEntities(count);
        var idBits = BitMath.CalcUsedBits(ts.NextId);
        var id = 0u;
        for (var i = 0; i < count; i++)
        {
            id = ReadId(u, id, idBits);
            ts.SetEntityAt(i, id);
        }

        var reader = new RowReader(u, ts.EntityIds, WidthFor(count), isSnapshot: true);
        for (var i = 0; i < _sections.Length; i++)
        {
            if (_sections[i] is { } section) section.Read(ref reader, ts.AllTables[i]);
            else ts.AllTables[i].Clear();
        }
    }

    private void WriteDelta(TSet was, TSet now, BitPacker p, Audience audience)
    {
        p.PackUInt32(was.NextId, WholeIdBits);
        var start = p.BitCount;
        var width = WidthFor(Math.Max(was.EntityCount, now.EntityCount));
        if (width >= 1 << WidthBits)
            throw new InvalidOperationException($"{Math.Max(was.EntityCount, now.EntityCount)} entities are too many for a delta.");

        p.PackUInt32((uint)width, WidthBits);
        CompareEntities(was.EntityIds, now.EntityIds);
        p.PackUInt32((uint)_plan.Deleted.Count, width);
        p.PackUInt32((uint)_plan.AddedIds.Count, width);
        foreach (var position in _plan.Deleted) p.PackUInt32((uint)position, width);

        var previous = 0u;
        foreach (var id in _plan.AddedIds)
        {
            WriteId(p, id, previous, WholeIdBits);
            previous = id;
        }

        EntityBits = p.BitCount - start;
        var writer = new RowWriter(p, now.EntityIds, width, isSnapshot: false);
        for (var i = 0; i < _sections.Length; i++)
        {
            start = p.BitCount;
            _sections[i]?.WriteDelta(ref writer, _plan, audience, was, was.AllTables[i], now, now.AllTables[i]);
            _sectionBits[i] = p.BitCount - start;
        }
    }

    private void CompareEntities(ReadOnlySpan<uint> was, ReadOnlySpan<uint> now)
    {
        _plan.Clear();
        for (int i = 0, j = 0; i < was.Length || j < now.Length;)
        {
            if (j == now.Length || (i < was.Length && was[i] < now[j]))
            {
                _plan.Deleted.Add(i++);
            }
            else if (i == was.Length || now[j] < was[i])
            {
                _plan.AddedIds.Add(now[j++]);
            }
            else
            {
                i++;
                j++;
            }
        }
    }

    private void ReadDelta(TSet was, TSet ts, BitUnpacker u)
    {
        ts.NextId = u.UnpackUInt32(WholeIdBits);
        var width = (int)u.UnpackUInt32(WidthBits);
        var hasDeleted = ReadEntities(was.EntityIds, ts, u, width);
        var reader = new RowReader(u, ts.EntityIds, width, isSnapshot: false);
        for (var i = 0; i < _sections.Length; i++)
        {
            if (_sections[i] is { } section) section.ReadDelta(ref reader, _plan, was.AllTables[i], ts.AllTables[i]);
            else ts.AllTables[i].Clear();
        }

        DamagedMessageException.ThrowIf(hasDeleted && !OwnsEveryRow(ts), "A deleted entity keeps a row.");
    }

    private static bool OwnsEveryRow(TSet ts)
    {
        foreach (var table in ts.AllTables)
        {
            foreach (var id in table.Ids)
            {
                if (ts.EntityIds.BinarySearch(id) < 0) return false;
            }
        }

        return true;
    }

    private bool ReadEntities(ReadOnlySpan<uint> was, TSet ts, BitUnpacker u, int width)
    {
        _plan.Clear();
        var reader = new RowReader(u, was, width, isSnapshot: false);
        var deleted = reader.Count(was.Length);
        var added = reader.Count(u.BitsLeft / GapBits);
        reader.Positions(_plan.Deleted, deleted, was.Length);
        var id = 0u;
        for (var i = 0; i < added; i++)
        {
            id = ReadId(u, id, WholeIdBits);
            _plan.AddedIds.Add(id);
        }

        ts.DiscardAndResizeEntities(was.Length - deleted + added);
        int entity = 0, nextAdded = 0, nextDeleted = 0;
        for (var i = 0; i <= was.Length; i++)
        {
            while (nextAdded < added && (i == was.Length || _plan.AddedIds[nextAdded] < was[i]))
                ts.SetEntityAt(entity++, _plan.AddedIds[nextAdded++]);

            if (i == was.Length) break;

            DamagedMessageException.ThrowIf(nextAdded < added && _plan.AddedIds[nextAdded] == was[i], "An entity is added twice.");
            if (nextDeleted < deleted && _plan.Deleted[nextDeleted] == i) nextDeleted++;
            else ts.SetEntityAt(entity++, was[i]);
        }

        return deleted > 0;
    }
}
