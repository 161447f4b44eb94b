namespace Common.Packer;

/// <summary>The part of a message that one replicated table takes, whole or as the difference from an earlier state.</summary>
public abstract class TableSection<TSet>(string name)
{
    public string Name => name;

    internal abstract void Write(ref RowWriter writer, DeltaPlan plan, Audience audience, TSet tableSet, ITable table);

    internal abstract void Read(ref RowReader reader, ITable table);

    internal abstract void WriteDelta(
        ref RowWriter writer, DeltaPlan plan, Audience audience, TSet wasSet, ITable wasTable, TSet nowSet, ITable nowTable);

    internal abstract void ReadDelta(ref RowReader reader, DeltaPlan plan, ITable wasTable, ITable table);
}

/// <summary>
/// A table of rows. Deltas name rows that go or change by their position in what the client has, and rows that come by their entity;
/// then the bodies follow in the order of the new table. Tables of rows that never change lack the updates.
/// </summary>
public class TableSection<TSet, TRow, TCoder>(string name, IPersonalizer<TSet>? personalizer) : TableSection<TSet>(name)
    where TRow : class
    where TCoder : struct, IRowCoder<TRow>
{
    private static TCoder Coder => default;

    internal sealed override void Write(ref RowWriter writer, DeltaPlan plan, Audience audience, TSet tableSet, ITable table)
    {
        var rows = (EntityColumn<TRow>)table;
        if (!writer.Bool(rows.Count > 0)) return;

        plan.Clear();
        for (var i = 0; i < rows.Count; i++)
        {
            if (audience.Gets(personalizer, tableSet, rows.Ids[i], rows.Values[i])) plan.Bodies.Add((-1, i));
        }

        writer.Position(plan.Bodies.Count);
        WriteItemCountBits(ref writer, rows);
        foreach (var (_, i) in plan.Bodies)
        {
            writer.PositionOf(rows.Ids[i]);
            Coder.Write(ref writer, rows.Values[i]);
        }
    }

    internal sealed override void Read(ref RowReader reader, ITable table)
    {
        if (!reader.Bool())
        {
            table.Clear();
            return;
        }

        var rows = (EntityColumn<TRow>)table;
        rows.DestructiveResize(reader.Count(reader.EntityCount));
        ReadItemCountBits(ref reader);
        var entity = -1;
        for (var i = 0; i < rows.Count; i++)
        {
            entity = reader.Position(entity, reader.EntityCount);
            Coder.Read(ref reader, rows.SetAtIndex(i, reader.EntityAt(entity)));
        }
    }

    internal sealed override void WriteDelta(
        ref RowWriter writer, DeltaPlan plan, Audience audience, TSet wasSet, ITable wasTable, TSet nowSet, ITable nowTable)
    {
        var was = (EntityColumn<TRow>)wasTable;
        var now = (EntityColumn<TRow>)nowTable;
        var held = Compare(plan, audience, wasSet, was, nowSet, now);
        var comesOrGoes = plan.Deleted.Count + plan.AddedIds.Count > 0;
        if (!writer.Bool(comesOrGoes || plan.Updated.Count > 0)) return;

        if (!Coder.HasUpdates || writer.Bool(comesOrGoes))
        {
            writer.Position(plan.Deleted.Count);
            writer.Position(plan.AddedIds.Count);
        }

        if (Coder.HasUpdates) writer.Position(plan.Updated.Count);

        if (held - plan.Deleted.Count + plan.AddedIds.Count == 0) return;

        foreach (var position in plan.Deleted) writer.Position(position);

        foreach (var id in plan.AddedIds) writer.PositionOf(id);

        foreach (var position in plan.Updated) writer.Position(position);

        WriteItemCountBits(ref writer, now);
        foreach (var (before, after) in plan.Bodies)
        {
            if (before < 0) Coder.Write(ref writer, now.Values[after]);
            else Coder.WriteUpdate(ref writer, was.Values[before], now.Values[after]);
        }
    }

    internal sealed override void ReadDelta(ref RowReader reader, DeltaPlan plan, ITable wasTable, ITable table)
    {
        var was = (EntityColumn<TRow>)wasTable;
        var rows = (EntityColumn<TRow>)table;
        plan.Clear();
        if (!reader.Bool())
        {
            rows.DestructiveResize(was.Count);
            for (var i = 0; i < was.Count; i++) Coder.Copy(rows.SetAtIndex(i, was.Ids[i]), was.Values[i]);

            return;
        }

        var comesOrGoes = !Coder.HasUpdates || reader.Bool();
        var deleted = comesOrGoes ? reader.Count(was.Count) : 0;
        var added = comesOrGoes ? reader.Count(reader.EntityCount) : 0;
        var updated = Coder.HasUpdates ? reader.Count(was.Count) : 0;
        var count = was.Count - deleted + added;
        if (count == 0)
        {
            rows.Clear();
            return;
        }

        reader.Positions(plan.Deleted, deleted, was.Count);
        for (int i = 0, entity = -1; i < added; i++)
        {
            entity = reader.Position(entity, reader.EntityCount);
            plan.AddedIds.Add(reader.EntityAt(entity));
        }

        reader.Positions(plan.Updated, updated, was.Count);
        ReadItemCountBits(ref reader);
        rows.DestructiveResize(count);
        Merge(ref reader, plan, was, rows);
    }

    private protected virtual void WriteItemCountBits(ref RowWriter writer, EntityColumn<TRow> table)
    {
    }

    private protected virtual void ReadItemCountBits(ref RowReader reader)
    {
    }

    /// <summary>Finds what the client must learn, and returns how many of the old rows it has.</summary>
    private int Compare(DeltaPlan plan, Audience audience, TSet wasSet, EntityColumn<TRow> was, TSet nowSet, EntityColumn<TRow> now)
    {
        plan.Clear();
        var wasIds = was.Ids;
        var nowIds = now.Ids;
        var wasRows = was.Values;
        var nowRows = now.Values;
        var held = 0;
        for (int i = 0, j = 0; i < wasIds.Length || j < nowIds.Length;)
        {
            var isOld = j == nowIds.Length || (i < wasIds.Length && wasIds[i] <= nowIds[j]);
            var isNew = i == wasIds.Length || (j < nowIds.Length && nowIds[j] <= wasIds[i]);
            var had = isOld && audience.Gets(personalizer, wasSet, wasIds[i], wasRows[i]);
            var gets = isNew && audience.Gets(personalizer, nowSet, nowIds[j], nowRows[j]);
            var change = had && gets ? Coder.Compare(wasRows[i], nowRows[j]) : RowChange.Replace;
            if (change == RowChange.Update)
            {
                plan.Updated.Add(held);
                plan.Bodies.Add((i, j));
            }
            else if (change == RowChange.Replace)
            {
                if (had) plan.Deleted.Add(held);

                if (gets)
                {
                    plan.AddedIds.Add(nowIds[j]);
                    plan.Bodies.Add((-1, j));
                }
            }

            held += had ? 1 : 0;
            i += isOld ? 1 : 0;
            j += isNew ? 1 : 0;
        }

        return held;
    }

    private void Merge(ref RowReader reader, DeltaPlan plan, EntityColumn<TRow> was, EntityColumn<TRow> rows)
    {
        int row = 0, added = 0, deleted = 0, updated = 0;
        uint previous = 0;
        for (var i = 0; i <= was.Count; i++)
        {
            while (added < plan.AddedIds.Count && (i == was.Count || plan.AddedIds[added] < was.Ids[i]))
                Coder.Read(ref reader, Next(plan.AddedIds[added++]));

            if (i == was.Count) break;

            if (deleted < plan.Deleted.Count && plan.Deleted[deleted] == i)
            {
                deleted++;
            }
            else if (updated < plan.Updated.Count && plan.Updated[updated] == i)
            {
                updated++;
                Coder.ReadUpdate(ref reader, was.Values[i], Next(was.Ids[i]));
            }
            else
            {
                Coder.Copy(Next(was.Ids[i]), was.Values[i]);
            }
        }

        DamagedMessageException.ThrowIf(updated < plan.Updated.Count, "A row is deleted and updated.");

        TRow Next(uint id)
        {
            DamagedMessageException.ThrowIf(id <= previous, "A row is added twice.");
            previous = id;
            return rows.SetAtIndex(row++, id);
        }
    }
}
