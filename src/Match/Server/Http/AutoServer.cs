using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Tharn.Common.Logger;

namespace Server.Tool;

/// <summary>
/// A small HTTP/1.0 server for operators and their tools: one request for each connection. What changes something is asked for with
/// POST, so that no link does it; web pages from elsewhere are refused. Handlers run at once on a thread of the
/// pool, or wait until somebody calls <see cref="HandleRequestSynchronously"/>, so that they may touch what belongs to his thread.
/// </summary>
/// <param name="ownNames">Under which visitors may ask, besides addresses and localhost.</param>
public sealed class AutoServer(string name, params IReadOnlyCollection<string> ownNames)
{
    public const string PlainText = "text/plain; charset=utf-8";

    private const int Backlog = 16;
    private const int MaxConnections = 64;

    /// <summary>For answers that are on their way when the server stops.</summary>
    private static readonly TimeSpan Farewell = TimeSpan.FromSeconds(1);

    private readonly List<Handler> _handlers = [];
    private readonly ConcurrentQueue<Action> _jobs = new();
    private readonly CancellationTokenSource _stopping = new();
    private Socket? _listeningSocket;
    private Thread? _serverThread;
    private int _connections;

    public enum RequestMethod
    {
        Invalid = 0,
        Get = 1,
        Post = 2,
        Head = 3,
    }

    /// <summary>For the whole request, and again for the answer.</summary>
    public TimeSpan Patience { get; init; } = TimeSpan.FromSeconds(5);

    /// <summary>0 while it does not listen.</summary>
    public int Port { get; private set; }

    public string Name { get; } = name;

    /// <summary>Tells this server from one that ran on the same port before.</summary>
    public string Session { get; } = Guid.NewGuid().ToString();

    /// <summary>Takes the first free port. Without one it does not listen, and <see cref="Port"/> stays 0.</summary>
    public void Start(IPAddress address, int portsFrom, int portsTo)
    {
        AddHandler("/welcome", _ => "Welcome", isQueued: false);
        for (var port = portsFrom; port <= portsTo && _listeningSocket is null; port++) _listeningSocket = TryListen(address, port);
        if (_listeningSocket is null) return;
        Port = ((IPEndPoint)_listeningSocket.LocalEndPoint!).Port;
        _serverThread = new Thread(() => Listen(_listeningSocket)) { Name = "AutoServer " + Name, IsBackground = true };
        _serverThread.Start();
    }

    /// <summary>Refuses new requests, drops those that nobody has handled yet, and lets finished answers go out.</summary>
    public void Stop()
    {
        if (_listeningSocket is null) return;
        _stopping.Cancel();
        _listeningSocket.Dispose();
        _serverThread!.Join();
        SpinWait.SpinUntil(() => Volatile.Read(ref _connections) == 0, Farewell);
        _listeningSocket = null;
        Port = 0;
    }

    /// <summary>The first handler whose test holds answers. Add all of them before requests are expected.</summary>
    /// <param name="isQueued">False runs it at once, whatever thread that is.</param>
    public void AddHandler(
        Func<RequestMethod, string, bool> match, Func<string, byte[]> handle, bool isQueued = true, string type = PlainText) =>
        _handlers.Add(new Handler(match, handle, isQueued, type));

    /// <inheritdoc cref="AddHandler(Func{RequestMethod, string, bool}, Func{string, byte[]}, bool, string)"/>
    public void AddHandler(
        string path, Func<string, string> handle, bool isQueued = true, string type = PlainText,
        RequestMethod method = RequestMethod.Get) =>
        AddHandler(
            (asked, requested) => asked == method && requested == path, requested => Encoding.UTF8.GetBytes(handle(requested)), isQueued,
            type);

    /// <summary>Runs all handlers that wait, in the order of their requests.</summary>
    public void HandleRequestSynchronously()
    {
        while (_jobs.TryDequeue(out var job)) job();
    }

    /// <summary>The media type that goes with a file's ending.</summary>
    public static string GuessMime(string fileName) => Path.GetExtension(fileName).ToLowerInvariant() switch
    {
        ".html" => "text/html",
        ".js" => "application/javascript",
        ".json" => "application/json",
        ".css" => "text/css",
        ".xml" => "application/xml",
        ".jpg" or ".jpeg" => "image/jpeg",
        ".png" => "image/png",
        ".gif" => "image/gif",
        ".svg" => "image/svg+xml",
        _ => "application/octet-stream",
    };

    private static Socket? TryListen(IPAddress address, int port)
    {
        var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            socket.Bind(new IPEndPoint(address, port));
            socket.Listen(Backlog);
            return socket;
        }
        catch (SocketException)
        {
            socket.Dispose();
            return null;
        }
    }

    private void Listen(Socket listener)
    {
        while (!_stopping.IsCancellationRequested)
        {
            try
            {
                var connection = listener.Accept();
                if (Interlocked.Increment(ref _connections) > MaxConnections) End(connection);
                else _ = ServeAsync(connection);
            }
            catch (SocketException) when (!_stopping.IsCancellationRequested)
            {
                // A visitor who left at once, or too many open files: neither ends the service.
                Thread.Sleep(1);
            }
            catch (Exception failure) when (failure is SocketException or ObjectDisposedException)
            {
                return;
            }
        }
    }

    private void End(Socket connection)
    {
        connection.Dispose();
        Interlocked.Decrement(ref _connections);
    }

    private async Task ServeAsync(Socket connection)
    {
        await Task.Yield();
        try
        {
            string? request;
            using (var reading = CancellationTokenSource.CreateLinkedTokenSource(_stopping.Token))
            {
                reading.CancelAfter(Patience);
                request = await HttpRequest.ReadHeaderAsync(connection, reading.Token);
            }

            if (request is null) return;
            var answer = await AnswerAsync(request);
            using var sending = new CancellationTokenSource(Patience);
            for (var sent = 0; sent < answer.Length;) sent += await connection.SendAsync(answer.AsMemory(sent), sending.Token);
            connection.Shutdown(SocketShutdown.Send);
            if (request.Length == 0 || request.StartsWith("POST", StringComparison.Ordinal))
                await HttpRequest.SkipAsync(connection, sending.Token);
        }
        catch (Exception failure) when (failure is SocketException or OperationCanceledException or ObjectDisposedException)
        {
            // The visitor left, or took too long.
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
        }
        finally
        {
            End(connection);
        }
    }

    private async Task<byte[]> AnswerAsync(string header)
    {
        var request = HttpRequest.Parse(header);
        var (method, path) = (request.Method, request.Path);
        if (method is not (RequestMethod.Get or RequestMethod.Post) || path.Length == 0) return CreateBareAnswer(400);
        if (!request.IsFromHere(ownNames)) return CreateAnswer(403, "Web pages from elsewhere and foreign host names are refused."u8);
        var handler = _handlers.Find(candidate => candidate.Match(method, path));
        if (handler is null)
        {
            var other = method == RequestMethod.Get ? RequestMethod.Post : RequestMethod.Get;
            if (!_handlers.Exists(candidate => candidate.Match(other, path))) return CreateAnswer(404, "Page not found!"u8);
            return method == RequestMethod.Post
                ? CreateBareAnswer(400)
                : CreateAnswer(405, "This changes something. Ask for it with POST."u8);
        }

        if (!handler.IsQueued) return Run(handler, path);
        var answer = new TaskCompletionSource<byte[]>(TaskCreationOptions.RunContinuationsAsynchronously);
        _jobs.Enqueue(() => answer.TrySetResult(Run(handler, path)));
        try
        {
            return await answer.Task.WaitAsync(_stopping.Token);
        }
        catch (OperationCanceledException) when (answer.Task.IsCompletedSuccessfully)
        {
            // What was asked for may be the very end: whoever asked still hears that it was done.
            return await answer.Task;
        }
    }

    private byte[] Run(Handler handler, string path)
    {
        try
        {
            return CreateAnswer(200, handler.Handle(path), handler.Type);
        }
        catch (Exception failure)
        {
            // Where it happened is for those who read the log.
            Log.Exception(failure);
            return CreateAnswer(500, Encoding.UTF8.GetBytes($"Internal server error\n{failure.GetType()}: {failure.Message}"));
        }
    }

    private byte[] CreateAnswer(int status, ReadOnlySpan<byte> body, string type = PlainText) =>
    [
        .. Encoding.UTF8.GetBytes(
            $"{CreateHeader(status)}Content-Type: {type}\r\nX-Content-Type-Options: nosniff\r\nContent-Length: {body.Length}\r\n\r\n"),
        .. body,
    ];

    private byte[] CreateBareAnswer(int status) => Encoding.UTF8.GetBytes(CreateHeader(status) + "\r\n");

    private string CreateHeader(int status) => $"HTTP/1.0 {status} OK\r\nX-Server-Name: {Name}\r\nX-Session: {Session}\r\n";

    private sealed record Handler(Func<RequestMethod, string, bool> Match, Func<string, byte[]> Handle, bool IsQueued, string Type);
}
