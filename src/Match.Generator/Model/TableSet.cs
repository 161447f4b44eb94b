using Microsoft.CodeAnalysis;

namespace MatchGenerator.Model;

/// <summary>
/// A class marked with <c>Tables</c> and everything that follows from it, worked out once: emitters only print. Two sets are equal
/// when they print alike, so that an edit elsewhere generates nothing anew.
/// </summary>
public sealed class TableSet : IEquatable<TableSet>
{
    private readonly string _fingerprint;

    internal TableSet(
        string @namespace, string name, IReadOnlyList<Table> tables, IReadOnlyList<Diagnostic> diagnostics, string fingerprint)
    {
        Namespace = @namespace;
        Name = name;
        Tables = tables;
        Rows = tables.Select(table => table.Row).Distinct().ToList();
        Diagnostics = diagnostics;
        _fingerprint = fingerprint;
    }

    public string Namespace { get; }

    public string Name { get; }

    /// <summary>The tables in the order in which they are declared and travel.</summary>
    public IReadOnlyList<Table> Tables { get; }

    /// <summary>Each row class once, in the order of its first table.</summary>
    public IReadOnlyList<Row> Rows { get; }

    public IReadOnlyList<Diagnostic> Diagnostics { get; }

    public IEnumerable<Table> TablesOf(Row row) => Tables.Where(table => table.Row == row);

    public bool IsListItem(Row row) => TablesOf(row).Any(table => table.IsList);

    public bool Equals(TableSet? other) => other is not null && _fingerprint == other._fingerprint;

    public override bool Equals(object? obj) => Equals(obj as TableSet);

    public override int GetHashCode() => _fingerprint.GetHashCode();
}
