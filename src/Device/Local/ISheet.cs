using Engine;

namespace VX.NativeServices;

/// <summary>
/// Where a phone opens a window of its own: asks the person at this machine. The client draws it over the game; a test answers from a
/// script.
/// </summary>
public interface ISheet
{
    /// <summary>Somebody has a question before him.</summary>
    bool IsAsking { get; }

    /// <summary>One question after the other. It always ends, at the latest with the program.</summary>
    Task<SheetAnswer> Ask(SheetQuestion question);
}

/// <summary>All that one sheet shows. Texts are as they are to be read, without tags: players have typed some of them.</summary>
/// <param name="Buttons">The first one is what Enter presses, unless the sheet closes by itself; the last one what Escape does.</param>
public sealed record SheetQuestion(string Title, string Text, params string[] Buttons)
{
    /// <summary>Each with its state.</summary>
    public IReadOnlyList<(string Text, bool IsOn)> Toggles { get; init; } = [];

    /// <summary>What stands in the field at first; null for a sheet without one.</summary>
    public string? Field { get; init; }

    /// <summary>After these the sheet closes by itself; 0 for never.</summary>
    public float Seconds { get; init; }

    /// <summary>What it is written on, where it is not to look as always.</summary>
    public Color? Background { get; init; }
}

/// <param name="Button">Its place; -1 when the time had run out.</param>
public sealed record SheetAnswer(int Button)
{
    public IReadOnlyList<bool> Toggles { get; init; } = [];

    public string Text { get; init; } = "";

    /// <summary>Nobody has pressed the button, which is the last one: he went back, or closed the game.</summary>
    public bool WasLeft { get; init; }
}
