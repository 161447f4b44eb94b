/*
 * Describes a table set by reading its public fields and their attributes. TablesOf wraps each
 * field that is an ITable in a TableInfo, which in turn lists the row's instance fields as
 * RowFields. The schema tests count and print these, and RandomTables uses In to reach the table
 * in a given set.
 */
using System.Reflection;
using Common.ECS;
using Common.Schema;

namespace Tharn.Tests.Common;

/// <summary>The schema as the attributes say it, read at run time: a second opinion on what the generator makes of it.</summary>
internal static class SchemaReflection
{
    public static IReadOnlyList<TableInfo> TablesOf(Type set) =>
        set.GetFields().Where(field => typeof(ITable).IsAssignableFrom(field.FieldType)).Select(field => new TableInfo(field)).ToList();

    internal sealed class TableInfo(FieldInfo info)
    {
        public string Name => info.Name;

        public Type Row { get; } = info.FieldType.GetGenericArguments()[0];

        /// <summary>
        /// GetGenericTypeDefinition throws for a type that isn't generic, so table fields must be
        /// declared as a generic table.
        /// </summary>
        public bool IsList => info.FieldType.GetGenericTypeDefinition() == typeof(MultiTable<>);

        public int Capacity => info.GetCustomAttribute<Capacity>()?.Items ?? 0;

        public bool IsSent => info.GetCustomAttribute<Sent>() is not null;

        public string? Personalizer => info.GetCustomAttribute<Sent>()?.Personalizer?.Name;

        public IReadOnlyList<RowField> Fields { get; } =
            info.FieldType.GetGenericArguments()[0].GetFields().Where(row => !row.IsStatic).Select(row => new RowField(row)).ToList();

        /// <summary>
        /// The order matters: a list stays a list even if its rows have Live fields. Otherwise one
        /// Live field is enough for "update".
        /// </summary>
        public string Form => IsList ? "list" : Fields.Any(row => row.Wire is Live) ? "update" : "add-delete";

        public ITable In(object set) => (ITable)info.GetValue(set)!;
    }

    internal sealed record RowField(FieldInfo Info)
    {
        public string Name => Info.Name;

        public Type Type => Info.FieldType;

        /// <summary>
        /// Asking for the base attribute finds Live and Once alike. Null means that the field is
        /// not sent.
        /// </summary>
        public Wire? Wire { get; } = Info.GetCustomAttribute<Wire>();
    }
}
