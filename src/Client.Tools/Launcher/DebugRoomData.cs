namespace Client.Tools;

/// <summary>A match that runs on a server.</summary>
/// <param name="Players">What the server says of each, beginning with the name.</param>
public sealed record DebugRoomData(string Id, IReadOnlyList<string> Players)
{
    private const string NameMark = "Name:";

    /// <summary>Reads the server's own list for people. What can't be read is left out.</summary>
    public static IReadOnlyList<DebugRoomData> ReadAll(string text) =>
    [
        .. from room in text.Split("Game ", StringSplitOptions.RemoveEmptyEntries)
        let end = room.IndexOf(':')
        where end >= 0
        select new DebugRoomData(room[..end], [.. room.Split("Client ", StringSplitOptions.RemoveEmptyEntries).Skip(1).Select(ReadPlayer)]),
    ];

    private static string ReadPlayer(string text) =>
        text[(text.IndexOf(NameMark, StringComparison.Ordinal) is >= 0 and var start
            ? start + NameMark.Length
            : 0)..].ReplaceLineEndings("");
}
