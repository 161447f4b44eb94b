namespace Tharn.Content;

/// <summary>A record that others name by its number.</summary>
public interface IDbElement
{
    int DbId { get; set; }

    string DbName { get; set; }
}

/// <summary>What the interface says of a thing that players own.</summary>
public interface IItemUiDescription
{
    string DisplayName { get; }

    /// <summary>For a cell beside others of its kind.</summary>
    string ShortName => DisplayName;

    string Description { get; }

    IReadOnlyList<string> Stats { get; }
}
