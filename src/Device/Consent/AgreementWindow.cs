using Engine;

namespace VX.NativeServices;

/// <summary>How the publisher's agreement is to look. What is left out is as the publisher has it.</summary>
public sealed record AgreementWindow
{
    public Color? Background { get; init; }

    /// <summary>
    /// Its culture, such as "de-DE". Empty for the player's own; one that the agreement is not written in counts for nothing.
    /// </summary>
    public string Language { get; init; } = "";

    /// <summary>The game's own words, in the place of the publisher's.</summary>
    public string? Page { get; init; }
}
