using System.Numerics;
using System.Reflection;
using System.Text;
using Common.ECS;
using Common.Schema;

namespace Tharn.Tests.Codec;

/// <summary>
/// The wire format once more, slow and plain: it knows the schema's marks, finds everything by reflection and writes bits as text.
/// </summary>
internal sealed class ReferenceCodec
{
    private readonly List<TableMark> _tables;

    public ReferenceCodec(Type set) =>
        _tables = [.. from field in set.GetFields() where typeof(ITable).IsAssignableFrom(field.FieldType) select new TableMark(field)];

    public IReadOnlyList<TableMark> Tables => _tables;

    public string Snapshot(object set, uint? client)
    {
        uint[] ids = EntityIds(set);
        var context = new Context(ids, Width(ids.Length + 1), true);
        var bits = new StringBuilder(Number(NextId(set), 32) + Number((uint)ids.Length, 16) + Ids(ids, Width(NextId(set))));
        foreach (var table in _tables.Where(table => table.Sent is not null))
        {
            var rows = table.Rows(set);
            if (rows.Count == 0)
            {
                bits.Append('0');
                continue;
            }

            var visible = table.For(client, set);
            bits.Append('1').Append(context.Position(visible.Count));
            var countBits = table.CountBits(rows, bits);
            foreach (var (id, row) in visible)
                bits.Append(context.Position(Array.IndexOf(ids, id))).Append(Whole(table, row, context, countBits));
        }

        return bits.ToString();
    }

    public string Delta(object was, object now, uint? client)
    {
        uint[] wasIds = EntityIds(was), nowIds = EntityIds(now);
        var context = new Context(nowIds, Width(Math.Max(wasIds.Length, nowIds.Length) + 1), false);
        uint[] gone = [.. wasIds.Except(nowIds)], come = [.. nowIds.Except(wasIds)];
        var bits = new StringBuilder(Number(NextId(was), 32) + Number((uint)context.EntityBits, 4));
        bits.Append(context.Position(gone.Length)).Append(context.Position(come.Length));
        bits.AppendJoin("", gone.Select(id => context.Position(Array.IndexOf(wasIds, id)))).Append(Ids(come, 32));
        foreach (var table in _tables.Where(table => table.Sent is not null))
        {
            SortedList<uint, object> old = table.For(client, was), current = table.For(client, now);
            var both = old.Keys.Intersect(current.Keys).ToList();
            var replaced = table.IsList ? [] : both.Where(id => table.Differ(old[id], current[id], mark => mark is Once)).ToList();
            var updated = both.Except(replaced).Where(id => table.IsList
                ? ListDiffers(table, old[id], current[id])
                : table.Differ(old[id], current[id], mark => mark is Live)).ToList();
            var deleted = old.Keys.Except(current.Keys).Union(replaced).Order().ToList();
            var added = current.Keys.Except(old.Keys).Union(replaced).Order().ToList();
            if (deleted.Count + added.Count + updated.Count == 0)
            {
                bits.Append('0');
                continue;
            }

            var hasUpdates = table.IsList || table.Has<Live>();
            var comesOrGoes = deleted.Count + added.Count > 0;
            bits.Append('1').Append(!hasUpdates ? "" : comesOrGoes ? "1" : "0");
            bits.Append(comesOrGoes ? context.Position(deleted.Count) + context.Position(added.Count) : "");
            bits.Append(hasUpdates ? context.Position(updated.Count) : "");
            if (current.Count == 0) continue;

            bits.AppendJoin("", deleted.Select(id => context.Position(old.IndexOfKey(id))));
            bits.AppendJoin("", added.Select(id => context.Position(Array.IndexOf(nowIds, id))));
            bits.AppendJoin("", updated.Select(id => context.Position(old.IndexOfKey(id))));
            var countBits = table.CountBits(table.Rows(now), bits);
            foreach (var id in added.Concat(updated).Order())
            {
                bits.Append(added.Contains(id) ? Whole(table, current[id], context, countBits)
                    : table.IsList ? ListUpdate(table, old[id], current[id], context, countBits)
                    : Update(table, old[id], current[id], context));
            }
        }

        return bits.ToString();
    }

    /// <summary>What the client must hold, or does hold: every field of every row as text.</summary>
    public string Print(object set, uint? client, bool received)
    {
        var text = new StringBuilder();
        uint[] ids = EntityIds(set);
        text.AppendLine(string.Join(' ', ids));
        foreach (var table in _tables)
        {
            foreach (var (id, row) in received ? table.Rows(set) : table.Sent is null ? new() : table.For(client, set))
            {
                text.Append(table.Name).Append(' ').Append(id);
                foreach (var item in table.Access.Items(row))
                {
                    text.Append(" {");
                    foreach (var field in table.Fields)
                    {
                        var value = field.Field.GetValue(item);
                        text.Append(' ').Append(field.Field.Name).Append('=').Append(Text(received ? value : field.Arrives(value, ids)));
                    }

                    text.Append(" }");
                }

                text.AppendLine();
            }
        }

        return text.ToString();
    }

    private static uint NextId(dynamic set) => set.NextId;

    public static uint[] EntityIds(dynamic set) => IdsOf(set);

    private static uint[] IdsOf<TSet, TEntity>(EntitySet<TSet, TEntity> set)
        where TSet : EntitySet<TSet, TEntity>
        where TEntity : EntityHandle<TSet>, new() => set.EntityIds.ToArray();

    public static string Number(uint value, int bits) => Convert.ToString(value, 2).PadLeft(32, '0')[(32 - bits)..];

    private static string Text(object? value) => value switch
    {
        uint[] numbers => $"[{string.Join(',', numbers)}]",
        Vector3 v => $"{v.X:R}/{v.Y:R}/{v.Z:R}",
        Vector2 v => $"{v.X:R}/{v.Y:R}",
        float f => f.ToString("R"),
        null => "null",
        _ => value.ToString()!,
    };

    private static int Width(long value) => value == 0 ? 1 : Convert.ToString(value, 2).Length;

    private static string Ids(uint[] ids, int wholeBits)
    {
        var text = "";
        var previous = 0u;
        foreach (var id in ids)
        {
            text += id - previous <= 15 ? Number(id - previous, 4) : "0000" + Number(id, wholeBits);
            previous = id;
        }

        return text;
    }

    private static string Whole(TableMark table, object row, Context context, int countBits)
    {
        if (!table.IsList) return string.Concat(table.Fields.Select(field => field.Bits(row, context)));

        var items = table.Access.Items(row);
        return Number((uint)items.Count, countBits)
            + string.Concat(items.SelectMany(item => table.Fields.Select(field => field.Bits(item, context))));
    }

    private static string Update(TableMark table, object was, object now, Context context)
    {
        var live = table.Fields.Where(field => field.Mark is Live);
        return string.Concat(live.Select(field =>
            !table.HasChangeBits || field.Field.FieldType == typeof(bool) ? field.Bits(now, context) :
            field.Differs(was, now) ? "1" + field.Bits(now, context) : "0"));
    }

    private static bool ListDiffers(TableMark table, object was, object now)
    {
        List<object> before = table.Access.Items(was), after = table.Access.Items(now);
        return before.Count + after.Count > 0 && (table.Access.ListId(was) != table.Access.ListId(now)
            || !table.Access.Identities(was).SequenceEqual(table.Access.Identities(now))
            || before.Zip(after).Any(pair => table.Differ(pair.First, pair.Second, mark => mark is not null)));
    }

    private static string ListUpdate(TableMark table, object was, object now, Context context, int countBits)
    {
        List<object> before = table.Access.Items(was), after = table.Access.Items(now);
        if (after.Count == 0) return "1";

        List<ushort> old = table.Access.Identities(was), current = table.Access.Identities(now);
        var isPatch = before.Count > 0 && table.Access.ListId(was) == table.Access.ListId(now)
            && current[0] >= old[0] && current[0] <= old[^1]
            && !old.Any(id =>
                current.Contains(id) && table.Differ(before[old.IndexOf(id)], after[current.IndexOf(id)], mark => mark is Once));
        if (!isPatch) return "01" + Whole(table, now, context, countBits);

        var bits = "00" + Number((uint)after.Count, countBits);
        var kept = 0;
        foreach (var id in old)
        {
            if (kept == after.Count) return bits;

            if (!current.Contains(id))
            {
                bits += table.Has<Live>() ? "01" : "0";
                continue;
            }

            var (item, newer) = (before[old.IndexOf(id)], after[kept++]);
            bits += table.Differ(item, newer, mark => mark is Live) ? "00" + Update(table, item, newer, context) : "1";
        }

        return bits + string.Concat(after.Skip(kept).SelectMany(item => table.Fields.Select(field => field.Bits(item, context))));
    }

    internal sealed record Context(uint[] EntityIds, int EntityBits, bool IsSnapshot)
    {
        public string Position(int value) => Number((uint)value, EntityBits);
    }

    internal sealed class TableMark
    {
        private readonly FieldInfo _field;
        private readonly int _capacity;
        private readonly object? _personalizer;

        public TableMark(FieldInfo field)
        {
            _field = field;
            RowType = field.FieldType.GetGenericArguments()[0];
            Access = TableAccess.For(field.FieldType);
            Sent = field.GetCustomAttribute<Sent>();
            IsList = field.FieldType.GetGenericTypeDefinition() == typeof(MultiTable<>);
            _capacity = field.GetCustomAttribute<Capacity>()?.Items ?? 0;
            _personalizer = Sent?.Personalizer is { } type ? Activator.CreateInstance(type) : null;
            HasChangeBits = RowType.GetCustomAttribute<ChangeBits>() is not null;
            var fresh = Activator.CreateInstance(RowType)!;
            Fields = [.. RowType.GetFields().Where(row => !row.IsStatic).Select(row => new FieldMark(row, row.GetValue(fresh)))];
        }

        public string Name => _field.Name;

        public Type RowType { get; }

        public Sent? Sent { get; }

        public bool IsList { get; }

        public bool HasChangeBits { get; }

        public IReadOnlyList<FieldMark> Fields { get; }

        public TableAccess Access { get; }

        public ITable In(object set) => (ITable)_field.GetValue(set)!;

        public SortedList<uint, object> Rows(object set) => Access.All(In(set));

        public SortedList<uint, object> For(uint? client, object set)
        {
            var rows = Rows(set);
            if (client is not { } avatar || _personalizer is not { } personalizer) return rows;

            foreach (var (id, row) in rows.ToArray())
            {
                if (((dynamic)personalizer).DontPack((dynamic)set, id, row, avatar)) rows.Remove(id);
            }

            return rows;
        }

        public int CountBits(SortedList<uint, object> all, StringBuilder bits)
        {
            if (!IsList) return 0;

            var isLong = all.Values.Any(list => Access.Items(list).Count > _capacity);
            bits.Append(isLong ? '1' : '0');
            return isLong ? 16 : Width(_capacity);
        }

        public bool Has<TMark>() => Fields.Any(field => field.Mark is TMark);

        public bool Differ(object was, object now, Func<Wire?, bool> which) =>
            Fields.Any(field => which(field.Mark) && field.Differs(was, now));
    }

    internal sealed class FieldMark(FieldInfo info, object? reset)
    {
        public FieldInfo Field => info;

        public Wire? Mark { get; } = info.GetCustomAttribute<Wire>();

        public bool Differs(object was, object now) => info.GetValue(was) is uint[] numbers
            ? !numbers.SequenceEqual((uint[])info.GetValue(now)!)
            : !Equals(info.GetValue(was), info.GetValue(now));

        public string Bits(object row, Context context)
        {
            if (Mark is null) return "";

            var value = info.GetValue(row);
            var width = context.IsSnapshot && Mark.SnapshotBits > 0 ? Mark.SnapshotBits : Mark.Bits;
            var bits = value switch
            {
                bool flag => flag ? "1" : "0",
                null or string => Bytes((string?)value),
                uint[] numbers => Number((uint)numbers.Length, 8) + string.Concat(numbers.Select(number => Number(number, width))),
                float or Vector2 or Vector3 => string.Concat(Components(value).Select(x =>
                    Mark.Scale == 0 ? Number(BitConverter.SingleToUInt32Bits(x), 32) : Number(Step(x), width))),
                uint id when Mark.Bits == Wire.Ref => context.Position(Array.IndexOf(context.EntityIds, id) + 1),
                _ => Number((uint)(Whole(value) + Mark.Bias), width),
            };
            return !Mark.Optional ? bits : Convert.ToDouble(value) == 0 ? "0" : "1" + bits;
        }

        /// <summary>The value as the client reads it.</summary>
        public object? Arrives(object? value, uint[] entityIds)
        {
            if (Mark is null) return reset;

            var mask = Mark.Bits is 0 or 32 ? uint.MaxValue : (1u << Mark.Bits) - 1;
            switch (value)
            {
                case null:
                    return "";
                case bool or string:
                    return value;
                case uint[] numbers:
                    return numbers.Select(number => number & mask).ToArray();
                case float or Vector2 or Vector3:
                    var x = Components(value).Select(x => Mark.Scale == 0 ? x : Restored(Step(x) & mask)).ToArray();
                    return value is float ? x[0] : value is Vector2 ? new Vector2(x[0], x[1]) : new Vector3(x[0], x[1], x[2]);
                case uint id when Mark.Bits == Wire.Ref:
                    return entityIds.Contains(id) ? id : 0u;
            }

            var arrived = ((uint)(Whole(value) + Mark.Bias) & mask) - Mark.Bias;
            return info.FieldType.IsEnum ? Enum.ToObject(info.FieldType, arrived) : value is uint ? (uint)arrived : (int)arrived;
        }

        private static long Whole(object value) => Convert.ToInt64(value);

        private static IEnumerable<float> Components(object value) => value switch
        {
            Vector2 v => [v.X, v.Y],
            Vector3 v => [v.X, v.Y, v.Z],
            _ => [(float)value],
        };

        private static string Bytes(string? text)
        {
            var bytes = Encoding.UTF8.GetBytes(text ?? "");
            return Number((uint)bytes.Length, 8) + string.Concat(bytes.Select(b => Number(b, 8)));
        }

        private float Restored(uint steps) => (float)(steps * (float)(1.0 / Mark!.Scale)) - Mark.Offset;

        private uint Step(float x)
        {
            var steps = Math.Round((double)(float)((float)(x + Mark!.Offset) * Mark.Scale), MidpointRounding.ToEven);
            return steps < 0 ? (uint)(int)steps : (uint)steps;
        }
    }
}
