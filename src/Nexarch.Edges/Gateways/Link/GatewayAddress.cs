using System.Net.Sockets;
using Nexarch.Common;

namespace Nexarch.Gateways;

/// <summary>Where a gateway listens, and how long its connection may block.</summary>
internal sealed class GatewayAddress
{
    private readonly int _port;

    public GatewayAddress(string connectionHostUrl, int port, TimeSpan timeout)
    {
        Host = Ensure.NotBlank(connectionHostUrl, nameof(connectionHostUrl));
        Ensure.That(timeout > TimeSpan.Zero, nameof(timeout), "Time out should be greater then zero");
        _port = port;
        Timeout = timeout;
    }

    public string Host { get; }

    public TimeSpan Timeout { get; }

    /// <summary>Requests are small and should leave at once, so nothing is held back to fill a packet.</summary>
    public TcpClient Connect()
    {
        var milliseconds = (int)Timeout.TotalMilliseconds;
        var client = new TcpClient { SendTimeout = milliseconds, ReceiveTimeout = milliseconds, NoDelay = true };
        try
        {
            using var limit = new CancellationTokenSource(Timeout);
            client.ConnectAsync(Host, _port, limit.Token).AsTask().GetAwaiter().GetResult();
            return client;
        }
        catch (Exception error)
        {
            client.Dispose();
            throw error is OperationCanceledException ? new TimeoutException($"{Host}:{_port} does not answer.") : error;
        }
    }
}

internal static class WatcherExtensions
{
    public static void Tell(this IGatewayConnectionWatcher? watcher, Action<IGatewayConnectionWatcher> news)
    {
        try
        {
            if (watcher is not null)
            {
                news(watcher);
            }
        }
        catch (Exception)
        {
            // Whoever only watches must not break what is watched.
        }
    }
}
