namespace Tharn.Content;

/// <summary>A record that others name by its number.</summary>
public interface IDbElement
{
    int DbId { get; set; }

    string DbName { get; set; }
}

/// <summary>One whose number and name are written as such in the content.</summary>
public abstract class DbElement : IDbElement
{
    public int Id;
    public string Name = "";

    int IDbElement.DbId
    {
        get => Id;
        set => Id = value;
    }

    string IDbElement.DbName
    {
        get => Name;
        set => Name = value;
    }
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
