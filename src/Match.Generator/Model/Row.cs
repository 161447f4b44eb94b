using Microsoft.CodeAnalysis;

namespace MatchGenerator.Model;

/// <summary>A row class with its fields in the order in which they travel.</summary>
public sealed class Row
{
    internal Row(string name, IReadOnlyList<Field> fields, IReadOnlyList<Field> addFields, bool hasChangeBits)
    {
        Name = name;
        Fields = fields;
        AddFields = addFields;
        HasChangeBits = hasChangeBits;
        Travelling = fields.Where(field => field.Travels).ToList();
        Live = fields.Where(field => field.IsLive).ToList();
        Quantised = fields.Where(field => field.IsQuantised).ToList();
    }

    public string Name { get; }

    public IReadOnlyList<Field> Fields { get; }

    /// <summary>The fields that the second <c>Entity.Add</c> writes; empty when there is none.</summary>
    public IReadOnlyList<Field> AddFields { get; }

    /// <summary>An update starts with a change bit for each live field.</summary>
    public bool HasChangeBits { get; }

    /// <summary>The fields of a whole row on the wire.</summary>
    public IReadOnlyList<Field> Travelling { get; }

    /// <summary>The fields that make a row differ for a delta.</summary>
    public IReadOnlyList<Field> Live { get; }

    public IReadOnlyList<Field> Quantised { get; }

    public Location? Location { get; internal set; }
}
