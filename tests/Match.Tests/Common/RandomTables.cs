/*
 * Makes random content for any table set and turns a set into text lines, so that tests can
 * compare two sets without naming a table or field. Fill and Print both walk the tables that
 * SchemaReflection finds, so a new table is covered without a change here. All chance comes from
 * the Random passed in, and the same seed gives the same content as long as the schema stays the
 * same. Rows are reached by reflection and dynamic, since their types are known only at run time.
 */
using System.Numerics;
using System.Reflection;
using Common;
using Common.ECS;

namespace Tharn.Tests.Common;

/// <summary>Fills table sets with random rows, and prints them so that two can be compared in every field.</summary>
internal static class RandomTables
{
    public static void Fill<TSet, TEntity>(EntitySet<TSet, TEntity> set, Random random, int entities)
        where TSet : EntitySet<TSet, TEntity>
        where TEntity : EntityHandle<TSet>, new()
    {
        for (var i = 0; i < entities; i++)
        {
            var id = set.CreateEntity().Id;
            // The filter is lazy: the draw for a table comes after the previous table's rows are
            // filled. Calling ToList before the loop would change the content that a seed gives.
            foreach (var table in SchemaReflection.TablesOf(typeof(TSet)).Where(_ => random.Next(4) == 0))
            {
                dynamic rows = table.In(set);
                object value = rows.Insert(id);
                if (!table.IsList)
                {
                    FillRow(value, random);
                    continue;
                }

                // Adds 0 to 11 items. A list left at zero still counts as a row and keeps its
                // entity.
                for (var items = random.Next(12); items > 0; items--) FillRow((object)((dynamic)value).Add(), random);
            }
        }

        // Entities for which no table was drawn go here, so the ids get gaps and fewer entities
        // than asked for may remain.
        set.DeleteEmptyEntities();
    }

    /// <summary>
    /// An iterator, so nothing is read until it is enumerated; callers must take a list before they
    /// change the set. Pass false for withIdentities to compare content alone, without the ids of
    /// lists and items.
    /// </summary>
    public static IEnumerable<string> Print<TSet, TEntity>(EntitySet<TSet, TEntity> set, bool withIdentities = true)
        where TSet : EntitySet<TSet, TEntity>
        where TEntity : EntityHandle<TSet>, new()
    {
        yield return string.Join(' ', set.EntityIds.ToArray());
        // Looks up each entity by its id. A lookup that returns the wrong entity makes this line
        // differ from the one above.
        yield return string.Join(' ', set.EntityIds.ToArray().Select(id => set[id]!.Id));
        foreach (var table in SchemaReflection.TablesOf(typeof(TSet)))
        {
            var rows = table.In(set);
            for (var i = 0; i < rows.Count; i++)
            {
                if (!table.IsList)
                {
                    yield return $"{table.Name} {rows.IdAt(i)}: {PrintRow((object)((dynamic)rows).CmpAt(i))}";
                    continue;
                }

                dynamic list = ((dynamic)rows).ListAt(i);
                yield return $"{table.Name} {rows.IdAt(i)}: {list.Count} items {(withIdentities ? list.ListId : "")}";
                for (var j = 0; j < list.Count; j++)
                    yield return $"    {(withIdentities ? list.InternalIdAt(j) : "")} {PrintRow((object)list.CmpAt(j))}";
            }
        }
    }

    /// <summary>
    /// Arrays are joined by hand, as their ToString would print just the type and hide differing
    /// numbers.
    /// </summary>
    private static string PrintRow(object row) => string.Join(", ", FieldsOf(row).Select(field =>
        $"{field.Name} {(field.GetValue(row) is uint[] numbers ? string.Join('/', numbers) : field.GetValue(row))}"));

    private static void FillRow(object row, Random random)
    {
        foreach (var field in FieldsOf(row)) field.SetValue(row, RandomValue(field.FieldType, random));
    }

    private static IEnumerable<FieldInfo> FieldsOf(object row) => row.GetType().GetFields().Where(field => !field.IsStatic);

    /// <summary>
    /// A type without its own arm gets null, which SetValue stores as the default value. Add an arm
    /// for a new field type, or a copy that loses the field goes unnoticed.
    /// </summary>
    private static object? RandomValue(Type type, Random random) => type switch
    {
        _ when type == typeof(bool) => random.Next(2) == 0,
        _ when type == typeof(int) => random.Next(),
        _ when type == typeof(uint) => (uint)random.Next(),
        _ when type == typeof(float) => random.NextSingle(),
        _ when type == typeof(string) => random.Next(3) == 0 ? null : random.Next().ToString(),
        _ when type == typeof(uint[]) =>
            random.Next(3) == 0 ? null : Enumerable.Range(0, random.Next(4)).Select(_ => (uint)random.Next()).ToArray(),
        _ when type == typeof(BitMask) => new BitMask((uint)random.Next()),
        _ when type == typeof(Vector2) => new Vector2(random.NextSingle(), random.NextSingle()),
        _ when type == typeof(Vector3) => new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()),
        _ when type == typeof(Quaternion) => Quaternion.CreateFromYawPitchRoll(random.NextSingle(), random.NextSingle(), 0),
        _ when type.IsEnum => Enum.GetValues(type).GetValue(random.Next(Enum.GetValues(type).Length)),
        _ => null,
    };
}
