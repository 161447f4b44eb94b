using System.Net.Sockets;
using System.Text;

namespace Server.Tool;

/// <summary>What <see cref="AutoServer"/> knows of a request.</summary>
/// <param name="Path">As it was sent, query and all; empty where the line has none.</param>
/// <param name="Host">How the visitor calls this server; null from simple tools.</param>
/// <param name="Origin">The web page that sends the request, if one does.</param>
internal sealed record HttpRequest(AutoServer.RequestMethod Method, string Path, string? Host, string? Origin)
{
    private const int MaxHeaderSize = 8192;

    /// <summary>Everything before the first empty line; null when the visitor left, and empty text for a header that is too long.</summary>
    public static async Task<string?> ReadHeaderAsync(Socket connection, CancellationToken cancel)
    {
        var buffer = new byte[MaxHeaderSize];
        for (var length = 0; length < buffer.Length;)
        {
            var received = await connection.ReceiveAsync(buffer.AsMemory(length), cancel);
            if (received == 0) return null;
            length += received;
            var end = FindEnd(buffer.AsSpan(0, length));
            if (end >= 0) return Encoding.UTF8.GetString(buffer, 0, end);
        }

        return "";
    }

    public static HttpRequest Parse(string header)
    {
        var lines = header.Split('\n');
        var words = lines[0].TrimEnd('\r').Split(' ');
        var method = words[0] switch
        {
            "GET" => AutoServer.RequestMethod.Get,
            "POST" => AutoServer.RequestMethod.Post,
            "HEAD" => AutoServer.RequestMethod.Head,
            _ => AutoServer.RequestMethod.Invalid,
        };
        return new HttpRequest(method, words.Length > 1 ? words[1] : "", Find("Host:"), Find("Origin:"));

        string? Find(string name) =>
            Array.Find(lines, line => line.StartsWith(name, StringComparison.OrdinalIgnoreCase))?[name.Length..].Trim();
    }

    /// <summary>
    /// False for what a foreign web page in an operator's browser sends: it names itself as the origin, or has given its own name this
    /// machine's address.
    /// </summary>
    public bool IsFromHere(IReadOnlyCollection<string> ownNames)
    {
        if (Host is null) return Origin is null;
        if (!Uri.TryCreate("http://" + Host, UriKind.Absolute, out var host)) return false;
        var isOwn = host.HostNameType is UriHostNameType.IPv4 or UriHostNameType.IPv6 || host.IsLoopback
            || ownNames.Contains(host.Host, StringComparer.OrdinalIgnoreCase);
        return isOwn && (Origin is null || Origin.Equals("http://" + Host, StringComparison.OrdinalIgnoreCase)
            || Origin.Equals("https://" + Host, StringComparison.OrdinalIgnoreCase));
    }

    /// <summary>Takes what the visitor still sends: closing on bytes that nobody read would take the answer from him.</summary>
    public static async Task SkipAsync(Socket connection, CancellationToken cancel)
    {
        var rest = new byte[MaxHeaderSize];
        while (await connection.ReceiveAsync(rest, cancel) > 0)
        {
        }
    }

    /// <summary>Where the first empty line begins, whichever way lines end.</summary>
    private static int FindEnd(ReadOnlySpan<byte> header)
    {
        var (bare, withReturn) = (header.IndexOf("\n\n"u8), header.IndexOf("\n\r\n"u8));
        return bare < 0 || (withReturn >= 0 && withReturn < bare) ? withReturn : bare;
    }
}
