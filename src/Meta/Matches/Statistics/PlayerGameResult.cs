namespace Tharn.Meta;

/// <summary>How a match ended for a player.</summary>
public sealed record PlayerGameResult
{
    public static readonly PlayerGameResult Win = new(0, "win");
    public static readonly PlayerGameResult Draw = new(1, "draw");
    public static readonly PlayerGameResult Loose = new(2, "loose");

    public static readonly IReadOnlyList<PlayerGameResult> Known = [Win, Loose, Draw];

    private PlayerGameResult(int index, string stringValue) => (Index, StringValue) = (index, stringValue);

    /// <summary>The place of its reward in the catalog's lists.</summary>
    public int Index { get; }

    public string StringValue { get; }
}
