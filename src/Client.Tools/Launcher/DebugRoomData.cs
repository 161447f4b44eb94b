using System.Text.RegularExpressions;

namespace Client.Tools;

/// <summary>A match that runs on a server.</summary>
/// <param name="Players">What the server says of each, beginning with the name.</param>
public sealed partial record DebugRoomData(string Id, IReadOnlyList<string> Players)
{
    private const string NameMark = "Name:";

    /// <summary>Reads the server's own list for people. What can't be read is left out.</summary>
    public static IReadOnlyList<DebugRoomData> ReadAll(string text) =>
    [
        .. from room in Room().Split(text)
        let end = room.IndexOf(':')
        where end >= 0
        select new DebugRoomData(room[..end], [.. Player().Split(room).Skip(1).Select(ReadPlayer)]),
    ];

    // Players may be called so too.
    [GeneratedRegex("^Game ", RegexOptions.Multiline)]
    private static partial Regex Room();

    [GeneratedRegex("^Client ", RegexOptions.Multiline)]
    private static partial Regex Player();

    private static string ReadPlayer(string text) =>
        text[(text.IndexOf(NameMark, StringComparison.Ordinal) is >= 0 and var start
            ? start + NameMark.Length
            : 0)..].ReplaceLineEndings("");
}
