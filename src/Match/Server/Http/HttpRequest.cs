using System.Net.Sockets;
using System.Text;

namespace Server.Tool;

/// <summary>What <see cref="AutoServer"/> knows of the protocol's requests.</summary>
internal static class HttpRequest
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

    /// <summary>The path as it was sent, query and all; empty where the line has none.</summary>
    public static (AutoServer.RequestMethod Method, string Path) ReadFirstLine(string header)
    {
        var words = header.Split('\n', 2)[0].TrimEnd('\r').Split(' ');
        var method = words[0] switch
        {
            "GET" => AutoServer.RequestMethod.Get,
            "POST" => AutoServer.RequestMethod.Post,
            "HEAD" => AutoServer.RequestMethod.Head,
            _ => AutoServer.RequestMethod.Invalid,
        };
        return (method, words.Length > 1 ? words[1] : "");
    }

    /// <summary>Takes what the visitor still sends: closing on bytes that nobody read would take the answer from him.</summary>
    public static async Task SkipAsync(Socket connection, CancellationToken cancel)
    {
        var rest = new byte[MaxHeaderSize];
        while (await connection.ReceiveAsync(rest, cancel) > 0)
        {
        }
    }

    private static int FindEnd(ReadOnlySpan<byte> header)
    {
        var short1 = header.IndexOf("\n\n"u8);
        var long1 = header.IndexOf("\n\r\n"u8);
        if (short1 < 0) return long1;
        return long1 < 0 ? short1 : Math.Min(short1, long1);
    }
}
