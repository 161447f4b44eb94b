using Engine;
using Nexarch.Domain.Model;

namespace Tharn.Content;

/// <summary>An item of the catalog: its attributes, and beside them "name", "tags" and "price" where it has them.</summary>
public sealed class AuthoredItem : AuthoredAttributes
{
    /// <summary>Without one the id serves.</summary>
    public string Name { get; private set; } = "";

    public string[] Tags { get; private set; } = [];

    public AuthoredMoney[] Prices { get; private set; } = [];

    protected override bool TryRead(string name, ContentNode node, ContentReader reader)
    {
        // As with attributes, letter case does not count.
        switch (name.ToLowerInvariant())
        {
            case "name":
                Name = reader.Read<string>(node) ?? "";
                return true;
            case "tags":
                Tags = reader.Read<string[]>(node) ?? [];
                return true;
            case "price":
                Prices = node.Kind == ContentKind.List ? reader.Read<AuthoredMoney[]>(node) ?? [] : [.. ReadOne()];
                return true;
            default:
                return false;
        }

        IEnumerable<AuthoredMoney> ReadOne() => reader.Read<AuthoredMoney>(node) is { } price ? [price] : [];
    }
}

/// <summary>Items that have a tag in common, and perhaps attributes.</summary>
public sealed class AuthoredItems
{
    /// <summary>What all of them have unless they say otherwise.</summary>
    public AuthoredAttributes Common = new();

    /// <summary>By id.</summary>
    public Dictionary<string, AuthoredItem> Named = [];

    /// <summary>Items that need no id of their own: they get the tag with their number behind it, from 1 on.</summary>
    public AuthoredItem[] Rows = [];

    /// <summary>The attribute that holds the number of a row.</summary>
    public string Number = "";
}

/// <summary>An amount of a currency: "500 soft".</summary>
public sealed class AuthoredMoney : IReadsContent
{
    public int Amount { get; private set; }

    public string Currency { get; private set; } = "";

    public int Line { get; private set; }

    public Price ToPrice() => new(Amount, Nexarch.Domain.Model.Currency.ValueOf(Currency));

    void IReadsContent.Read(ContentNode node, ContentReader reader)
    {
        Line = node.Line;
        if (node.Text.Split(' ') is [var amount, { Length: > 0 } currency] && int.TryParse(amount, out var number))
            (Amount, Currency) = (number, currency);
        else
            reader.Report(node, $"wants an amount and a currency such as \"500 soft\", not {node}");
    }
}
