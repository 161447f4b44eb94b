using System.Numerics;
using Common.ECS;
using Common.Schema;

namespace Tharn.Tests.Codec;

/// <summary>Fills a table set with anything that its schema allows, and changes it as ticks would.</summary>
internal sealed class RandomState<TSet, TEntity>(ReferenceCodec codec, EntitySet<TSet, TEntity> set, int seed)
    where TSet : EntitySet<TSet, TEntity>
    where TEntity : EntityHandle<TSet>, new()
{
    private readonly Random _random = new(seed);

    private uint[] EntityIds => set.EntityIds.ToArray();

    public void Change(int entities, int rows)
    {
        for (var i = 0; i < entities; i++)
        {
            if (_random.Next(3) == 0 && EntityIds.Length > 0)
            {
                DeleteEntity(Any(EntityIds));
            }
            else
            {
                uint id = _random.Next(4) == 0 ? set.NextId + (uint)_random.Next(20) : (uint)_random.Next(1, 20);
                set.NextId = Math.Max(set.NextId, id + 1);
                set.CreateEntity(id);
            }
        }

        for (var i = 0; i < rows && EntityIds.Length > 0; i++) ChangeRow(Any(codec.Tables), Any(EntityIds));
    }

    private void DeleteEntity(uint id)
    {
        foreach (var table in codec.Tables) table.In(set).Delete(id);

        set.DeleteEmptyEntities();
        uint[] left = EntityIds;
        foreach (var table in codec.Tables)
        {
            foreach (var row in table.Rows(set).Values.SelectMany(table.Access.Items))
            {
                foreach (var field in table.Fields.Where(field => field.Mark?.Bits == Wire.Ref))
                    field.Field.SetValue(row, left.Contains((uint)field.Field.GetValue(row)!) ? field.Field.GetValue(row) : 0u);
            }
        }
    }

    private void ChangeRow(ReferenceCodec.TableMark table, uint id)
    {
        var column = table.In(set);
        if (_random.Next(8) == 0)
        {
            column.Delete(id);
            return;
        }

        var isNew = !table.Rows(set).ContainsKey(id);
        var row = table.Access.Insert(column, id);
        if (!table.IsList)
        {
            Fill(table, row, isNew);
            return;
        }

        for (var i = _random.Next(5); i >= 0; i--)
        {
            var items = table.Access.Items(row);
            if (items.Count > 0 && _random.Next(3) == 0) table.Access.DeleteItem(row, _random.Next(items.Count));
            else if (items.Count > 0 && _random.Next(3) == 0) Fill(table, Any(items), false);
            else if (_random.Next(40) == 0) table.Access.ClearItems(row);
            else Fill(table, table.Access.AddItem(row), true);
        }
    }

    private void Fill(ReferenceCodec.TableMark table, object row, bool all)
    {
        foreach (var field in table.Fields)
        {
            if (all || _random.Next(3) == 0) field.Field.SetValue(row, Value(field));
        }
    }

    private object? Value(ReferenceCodec.FieldMark field)
    {
        var type = field.Field.FieldType;
        var bits = field.Mark?.Bits ?? 0;
        if (bits == Wire.Ref) return _random.Next(4) == 0 ? 0 : Any(EntityIds);

        if (type.IsEnum) return Any(Enum.GetValues(type).Cast<object>().ToArray());

        var largest = bits == 0 ? 1L << 31 : (1L << bits) - 1;
        return type == typeof(bool) ? _random.Next(2) == 0
            : type == typeof(int) ? (int)(_random.Next(2) == 0 ? _random.Next(-1, 6) : _random.NextInt64(largest))
            : type == typeof(uint) ? (uint)(_random.Next(2) == 0 ? _random.Next(6) : _random.NextInt64(largest))
            : type == typeof(string) ? Any(["", "Ana", "Грозный 🦖", new string('x', 40)])
            : type == typeof(uint[]) ? Enumerable.Range(0, _random.Next(5)).Select(_ => (uint)_random.NextInt64(largest)).ToArray()
            : type == typeof(float) ? Float(field.Mark, largest)
            : type == typeof(Vector2) ? new Vector2(Float(field.Mark, largest), Float(field.Mark, largest))
            : type == typeof(Vector3) ? new Vector3(Float(field.Mark, largest), Float(field.Mark, largest), Float(field.Mark, largest))
            : type == typeof(Quaternion) ? new Quaternion(1, 0, 0, 0)
            : null;
    }

    private float Float(Wire? mark, long largest) => _random.Next(6) == 0 ? 0
        : mark is not { Scale: > 0 } ? _random.NextSingle() * 1000 - 500
        : (float)(_random.NextDouble() * largest / mark.Scale - mark.Offset);

    private T Any<T>(IReadOnlyList<T> list) => list[_random.Next(list.Count)];
}
