using Microsoft.CodeAnalysis;

namespace MatchGenerator.Model;

/// <summary>How a delta carries the changes of a table.</summary>
public enum DeltaForm
{
    /// <summary>Rows come, go and change.</summary>
    Update,

    /// <summary>Rows only come and go.</summary>
    AddDelete,

    /// <summary>Each entity has a list of items.</summary>
    List,
}

/// <summary>One table of a set.</summary>
public sealed class Table
{
    internal Table(string name, Row row, bool isList, int capacity, bool isSent, string? personalizer)
    {
        Name = name;
        Row = row;
        IsList = isList;
        Capacity = capacity;
        IsSent = isSent;
        Personalizer = personalizer;
    }

    public string Name { get; }

    public Row Row { get; }

    public bool IsList { get; }

    /// <summary>The items that a list holds before it grows; 0 for a table of rows.</summary>
    public int Capacity { get; }

    public bool IsSent { get; }

    /// <summary>The class that says who may have a row, or null when everybody may.</summary>
    public string? Personalizer { get; }

    /// <summary>How many times the usual number of rows it has in a fight.</summary>
    public int Crowding { get; internal set; } = 1;

    public Location? Location { get; internal set; }

    public DeltaForm Form => IsList ? DeltaForm.List : Row.Live.Count > 0 ? DeltaForm.Update : DeltaForm.AddDelete;

    /// <summary>The set rounds the rows to what a client decodes.</summary>
    public bool IsRepacked => IsSent && Row.Quantised.Count > 0;

    /// <summary>The type of what an entity has in this table.</summary>
    public string ValueType => IsList ? $"ComponentList<{Row.Name}>" : Row.Name;
}
