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
        return new TcpClient(Host, _port) { SendTimeout = milliseconds, ReceiveTimeout = milliseconds, NoDelay = true };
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
