using System.ComponentModel;
using System.Net;
using System.Net.Sockets;

namespace VX.Common.Net;

/// <summary>
/// What every kind of HTTP client here stands on: one transfer on the runtime's own client, away from the main thread. Its hooks run
/// on the main thread when the transfer was started there, else where the transfer runs.
/// </summary>
public abstract class HttpTransfer
{
    /// <summary>Connections to one server.</summary>
    public const int ConnectionLimit = 20;

    /// <summary>For other clients too, who never dispose it: it also reaches a server of which some addresses say nothing.</summary>
    public static readonly SocketsHttpHandler Handler = new() { MaxConnectionsPerServer = ConnectionLimit, ConnectCallback = ConnectAsync };

    private const int BufferSize = 81920;

    /// <summary>
    /// For each address of a server but the last: many a home's router drops what comes over IPv6, and nobody answers there. On a poor line
    /// a first packet gets lost, and the system sends it again after a second.
    /// </summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(2);

    private static readonly HttpClient Http = new(Handler) { Timeout = System.Threading.Timeout.InfiniteTimeSpan };

    private long _received;
    private int _progressIsDue;

    /// <summary>Milliseconds without an answer or without further bytes; 0 waits for ever.</summary>
    public int Timeout { get; set; }

    /// <summary>Bytes that the whole answer may have: one without an end would fill the memory or the disk.</summary>
    public long Limit { get; init; } = long.MaxValue;

    /// <summary>Ends the transfer before its end.</summary>
    public CancellationToken Stop { get; init; }

    /// <summary>None until the server answered.</summary>
    public HttpStatusCode? ResponseStatus { get; private set; }

    public string StatusDescription { get; private set; } = "";

    public long BytesReceived => BytesBefore + Interlocked.Read(ref _received);

    /// <summary>Bytes of the whole answer, where the server tells.</summary>
    public long Total { get; private set; }

    /// <summary>Of the same file, from an earlier transfer: they count as received.</summary>
    protected long BytesBefore { get; set; }

    /// <summary>Returns at once.</summary>
    protected void Start(HttpRequestMessage request, Func<DownloadHandler> openTarget, object? userToken)
    {
        (ResponseStatus, StatusDescription, Total) = (null, "", 0);
        Interlocked.Exchange(ref _received, 0);
        var caller = SynchronizationContext.Current;
        _ = Task.Run(async () =>
        {
            var error = Finish(await TransferAsync(request, openTarget, caller));
            Report(caller, () => OnCompleted(new AsyncCompletedEventArgs(error, cancelled: false, userToken)));
        });
    }

    /// <summary>Throws where the answer is not what was asked for; by default every success is.</summary>
    protected virtual void CheckResponse(HttpResponseMessage response)
    {
        if (!response.IsSuccessStatusCode)
        {
            throw new HttpRequestException(
                $"{response.RequestMessage?.RequestUri} answers {(int)response.StatusCode} {response.ReasonPhrase}", null,
                response.StatusCode);
        }
    }

    /// <summary>Last work on what arrived, still where the transfer runs. Answers the error that the caller hears of.</summary>
    protected virtual Exception? Finish(Exception? error) => error;

    protected virtual void OnProgressChanged()
    {
    }

    protected abstract void OnCompleted(AsyncCompletedEventArgs result);

    /// <summary>Where a router drops IPv6, all of a server's addresses there are silent: the second try is over IPv4.</summary>
    internal static IPAddress[] Alternate(IPAddress[] addresses) =>
        [.. addresses.GroupBy(address => address.AddressFamily).SelectMany(kind => kind.Index())
            .OrderBy(address => address.Index).Select(address => address.Item)];

    /// <summary>The runtime's own way waits for a silent address until the transfer is given up, and never comes to the next.</summary>
    private static async ValueTask<Stream> ConnectAsync(SocketsHttpConnectionContext context, CancellationToken stop)
    {
        var addresses = Alternate(await Dns.GetHostAddressesAsync(context.DnsEndPoint.Host, stop));
        for (var next = 0; ; next++)
        {
            var isLast = next == addresses.Length - 1;
            using var patience = CancellationTokenSource.CreateLinkedTokenSource(stop);
            if (!isLast) patience.CancelAfter(Patience);
            var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            try
            {
                await socket.ConnectAsync(addresses[next], context.DnsEndPoint.Port, patience.Token);
                return new NetworkStream(socket, ownsSocket: true);
            }
            catch (Exception failure)
            {
                socket.Dispose();
                if (isLast || stop.IsCancellationRequested || failure is not (SocketException or OperationCanceledException)) throw;
            }
        }
    }

    private async Task<Exception?> TransferAsync(
        HttpRequestMessage request, Func<DownloadHandler> openTarget, SynchronizationContext? caller)
    {
        using var silence = CancellationTokenSource.CreateLinkedTokenSource(Stop);
        try
        {
            Wait(silence);
            using (request)
            using (var response = await Http.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, silence.Token))
            {
                (ResponseStatus, StatusDescription) = (response.StatusCode, response.ReasonPhrase ?? "");
                CheckResponse(response);
                using var target = openTarget();
                if (response.Content.Headers.ContentLength is { } length)
                {
                    Total = BytesBefore + length;
                    target.ReceiveContentLength(length);
                }

                using var stream = await response.Content.ReadAsStreamAsync(silence.Token);
                var buffer = new byte[BufferSize];
                int read;
                while ((read = await ReadAsync(stream, buffer, silence.Token)) > 0)
                {
                    Wait(silence);
                    if (BytesReceived + read > Limit)
                        throw new InvalidDataException($"{request.RequestUri} is longer than {Limit} bytes");

                    target.ReceiveData(buffer.AsSpan(0, read));
                    Interlocked.Add(ref _received, read);
                    ReportProgress(caller);
                }

                target.CompleteContent();
                return null;
            }
        }
        catch (OperationCanceledException exception) when (silence.IsCancellationRequested && !Stop.IsCancellationRequested)
        {
            return new TimeoutException($"No answer from {request.RequestUri?.Host} within {Timeout} ms", exception);
        }
        catch (Exception exception)
        {
            return exception;
        }
    }

    /// <summary>A broken line is the network's fault; what remains of input-output errors is the disk's.</summary>
    private static async Task<int> ReadAsync(Stream stream, byte[] buffer, CancellationToken cancellation)
    {
        try
        {
            return await stream.ReadAsync(buffer, cancellation);
        }
        catch (IOException exception)
        {
            throw new HttpRequestException("The transfer broke off: " + exception.Message, exception);
        }
    }

    private void Wait(CancellationTokenSource silence)
    {
        if (Timeout > 0) silence.CancelAfter(Timeout);
    }

    /// <summary>Bytes come faster than frames: one report at a time waits for the caller's thread and tells the newest state.</summary>
    private void ReportProgress(SynchronizationContext? caller)
    {
        if (Interlocked.Exchange(ref _progressIsDue, 1) == 0)
        {
            Report(caller, () =>
            {
                Interlocked.Exchange(ref _progressIsDue, 0);
                OnProgressChanged();
            });
        }
    }

    private static void Report(SynchronizationContext? caller, Action hook)
    {
        if (caller == null) hook();
        else caller.Post(_ => hook(), null);
    }
}
