using System.Text.RegularExpressions;
using Engine;

namespace Tharn.Content;

/// <summary>
/// What a loot box holds: a text for one that always gives the same ("200 soft, 1 gacha_key"), else a draw for each group, by its name.
/// With "like" it holds what another box of the file does, but for the groups of its own.
/// </summary>
public sealed class AuthoredLootBox : IReadsContent
{
    public int Line { get; private set; }

    /// <summary>Empty for a box that stands alone.</summary>
    public string Like { get; private set; } = "";

    public Dictionary<string, AuthoredDraw> Groups { get; private set; } = [];

    void IReadsContent.Read(ContentNode node, ContentReader reader)
    {
        Line = node.Line;
        if (node.Kind == ContentKind.Text)
        {
            foreach (var (index, thing) in node.Text.Split(',').Index())
            {
                if (AuthoredLoot.Parse(thing, node, reader) is { } loot) Groups.Add($"{index + 1}", new AuthoredDraw { Of = [loot] });
            }
        }
        else
        {
            foreach (var (name, value) in node.Members)
            {
                if (name.Equals("like", StringComparison.OrdinalIgnoreCase)) Like = value.Text;
                else if (reader.Read<AuthoredDraw>(value) is { } draw) Groups[name] = draw;
            }
        }
    }
}

/// <summary>Things of which some are drawn: a list to draw one of, or how many and of what.</summary>
public sealed class AuthoredDraw : IReadsContent
{
    public int Line { get; private set; }

    public int Draws { get; private set; } = 1;

    public AuthoredLoot[] Of { get; set; } = [];

    void IReadsContent.Read(ContentNode node, ContentReader reader)
    {
        Line = node.Line;
        if (node.Kind == ContentKind.List)
        {
            Of = reader.Read<AuthoredLoot[]>(node) ?? [];
            return;
        }

        foreach (var (name, value) in node.Members)
        {
            if (name == "draws") Draws = reader.Read<int>(value);
            else if (name == "of") Of = reader.Read<AuthoredLoot[]>(value) ?? [];
            else reader.Report(value, $"a draw has \"draws\" and \"of\", not \"{name}\"");
        }
    }
}

/// <summary>
/// One thing that can be drawn: "100 soft", "100-200 soft by 50" for an amount in steps, with its weight in front as in "60: 100 soft". An
/// object has it under "gives" and attributes beside it.
/// </summary>
public sealed partial class AuthoredLoot : AuthoredAttributes, IReadsContent
{
    public int Weight { get; private set; } = 1;

    public int Min { get; private set; }

    public int Max { get; private set; }

    public int Step { get; private set; } = 1;

    /// <summary>A currency or an item.</summary>
    public string Thing { get; private set; } = "";

    public static AuthoredLoot? Parse(string text, ContentNode node, ContentReader reader)
    {
        var loot = new AuthoredLoot();
        return loot.TryParse(text, node, reader) ? loot : null;
    }

    void IReadsContent.Read(ContentNode node, ContentReader reader)
    {
        if (node.Kind == ContentKind.Text) TryParse(node.Text, node, reader);
        else ReadAttributes(node, reader);
    }

    protected override bool TryRead(string name, ContentNode node, ContentReader reader)
    {
        if (name != "gives") return false;
        TryParse(node.Text, node, reader);
        return true;
    }

    private bool TryParse(string text, ContentNode node, ContentReader reader)
    {
        var match = Form().Match(text);
        if (!match.Success)
        {
            reader.Report(node, $"wants something like \"60: 100-200 soft by 50\", not \"{text}\"");
            return false;
        }

        int Number(string name, int otherwise) => match.Groups[name] is { Success: true } group ? int.Parse(group.Value) : otherwise;
        Weight = Number("weight", 1);
        Min = Number("min", 1);
        Max = Number("max", Min);
        Step = Number("step", 1);
        Thing = match.Groups["thing"].Value;
        return true;
    }

    [GeneratedRegex(@"^\s*((?<weight>\d{1,9}):\s*)?((?<min>\d{1,9})(-(?<max>\d{1,9}))?\s+)?(?<thing>\w+)(\s+by\s+(?<step>\d{1,9}))?\s*$")]
    private static partial Regex Form();
}
