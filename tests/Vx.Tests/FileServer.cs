using System.Collections.Concurrent;
using System.Net;

namespace Vx.Tests;

/// <summary>A web server with a few files, which can be as bad as real ones.</summary>
internal sealed class FileServer : IDisposable
{
    private readonly ReservedPort _port = new();
    private readonly HttpListener _listener = new();

    public FileServer()
    {
        _listener.Prefixes.Add(Address);
        _listener.Start();
        _ = ServeAsync();
    }

    public string Address => _port.Address;

    public ConcurrentDictionary<string, byte[]> Files { get; } = new();

    /// <summary>Each request: what, and from which byte on.</summary>
    public ConcurrentQueue<(string Name, long From)> Requests { get; } = new();

    /// <summary>The line breaks after so many bytes of an answer.</summary>
    public int CutAfter { get; set; } = int.MaxValue;

    /// <summary>Of files with more bytes it sends the first half, and then nothing more.</summary>
    public int SilentAbove { get; set; } = int.MaxValue;

    /// <summary>The name of a file that goes on for ever.</summary>
    public string? Endless { get; set; }

    public bool IgnoresRanges { get; set; }

    public void Dispose()
    {
        _listener.Close();
        _port.Dispose();
    }

    private async Task ServeAsync()
    {
        try
        {
            while (true) _ = AnswerAsync(await _listener.GetContextAsync());
        }
        catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException)
        {
            // The server was closed.
        }
    }

    private async Task AnswerAsync(HttpListenerContext context)
    {
        var response = context.Response;
        var name = Uri.UnescapeDataString(context.Request.Url!.AbsolutePath[1..]);
        var range = IgnoresRanges ? null : context.Request.Headers["Range"];
        var from = range == null ? 0 : int.Parse(range.Replace("bytes=", "").TrimEnd('-'));
        Requests.Enqueue((name, from));
        if (!Files.TryGetValue(name, out var file))
        {
            response.StatusCode = 404;
            response.Close();
            return;
        }

        if (name == Endless)
        {
            await SendForEverAsync(response);
            return;
        }

        if (range != null)
        {
            response.StatusCode = from < file.Length ? 206 : 416;
            response.Headers["Content-Range"] = from < file.Length
                ? $"bytes {from}-{file.Length - 1}/{file.Length}"
                : $"bytes */{file.Length}";
        }

        var left = Math.Max(file.Length - from, 0);
        response.ContentLength64 = left;
        var isSilent = file.Length > SilentAbove;
        var sent = isSilent ? left / 2 : Math.Min(left, CutAfter);
        await response.OutputStream.WriteAsync(file.AsMemory(Math.Min(from, file.Length), sent));
        await response.OutputStream.FlushAsync();
        if (isSilent) await Task.Delay(Timeout.Infinite);

        if (sent < left) response.Abort();
        else response.Close();
    }

    private static async Task SendForEverAsync(HttpListenerResponse response)
    {
        response.SendChunked = true;
        try
        {
            while (true) await response.OutputStream.WriteAsync(new byte[1000]);
        }
        catch (HttpListenerException)
        {
            // Whoever asked has had enough.
        }
    }
}
