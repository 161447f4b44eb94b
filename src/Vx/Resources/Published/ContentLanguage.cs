namespace VX.ResourceSystem;

/// <summary>What content says of the programs that can read it, and a program of the content that it reads.</summary>
/// <param name="Words">Changes with the classes and fields that content files may name.</param>
/// <param name="Build">The packing program's number: of two that differ, it tells which is older.</param>
public sealed record ContentLanguage(string Words, int Build);

/// <summary>Content that another version of the program needs.</summary>
public sealed class ForeignContentException(bool isNewer)
    : IOException($"It is for {(isNewer ? "a newer" : "an older")} version of the game")
{
    /// <summary>The program has to be replaced; otherwise the content.</summary>
    public bool IsNewer { get; } = isNewer;
}
