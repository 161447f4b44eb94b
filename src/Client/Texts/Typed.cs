using Engine;

namespace Client.Texts;

/// <summary>
/// What somebody typed, such as a player's name, on its way into a text: it is never looked up as a key, and tags in it are shown as
/// they are.
/// </summary>
public readonly record struct Typed(string? Words)
{
    public override string ToString() => (Words ?? "").Replace("<", "<" + Text.TagBreaker, StringComparison.Ordinal);
}
