using System.Net;
using System.Net.Sockets;
using Nexarch.Common;

namespace Nexarch.Gateways;

/// <summary>Where a gateway listens, and how long its connection may block.</summary>
internal sealed class GatewayAddress
{
    /// <summary>
    /// For each address but the last: many a home's router drops what comes over IPv6, and nobody answers there. On a poor line a first
    /// packet gets lost, and the system sends it again after a second.
    /// </summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(2);

    private readonly int _port;
    private uint _tries = (uint)Random.Shared.Next();

    public GatewayAddress(string connectionHostUrl, int port, TimeSpan timeout)
    {
        Host = Ensure.NotBlank(connectionHostUrl, nameof(connectionHostUrl));
        Ensure.That(timeout > TimeSpan.Zero, nameof(timeout), "Time out should be greater then zero");
        _port = port;
        Timeout = timeout;
    }

    public string Host { get; }

    public TimeSpan Timeout { get; }

    /// <summary>
    /// Begins with another of the host's addresses each time: one that hangs takes connections and then says nothing. So clients also
    /// spread over all of them.
    /// </summary>
    public TcpClient Connect()
    {
        using var limit = new CancellationTokenSource(Timeout);
        try
        {
            var addresses = Dns.GetHostAddressesAsync(Host, limit.Token).GetAwaiter().GetResult();
            var first = _tries++;
            for (var other = 1; other < addresses.Length; other++)
            {
                using var patience = CancellationTokenSource.CreateLinkedTokenSource(limit.Token);
                patience.CancelAfter(Patience);
                try
                {
                    return Connect(addresses[(first + other) % addresses.Length], patience.Token);
                }
                catch (Exception failure) when (failure is SocketException or OperationCanceledException)
                {
                    // Nobody listens or answers there.
                }
            }

            return Connect(addresses[first % addresses.Length], limit.Token);
        }
        catch (OperationCanceledException)
        {
            throw new TimeoutException($"{Host}:{_port} does not answer.");
        }
    }

    /// <summary>Requests are small and should leave at once, so nothing is held back to fill a packet.</summary>
    private TcpClient Connect(IPAddress address, CancellationToken limit)
    {
        var milliseconds = (int)Timeout.TotalMilliseconds;
        var client = new TcpClient { SendTimeout = milliseconds, ReceiveTimeout = milliseconds, NoDelay = true };
        try
        {
            client.ConnectAsync(address, _port, limit).AsTask().GetAwaiter().GetResult();
            return client;
        }
        catch
        {
            client.Dispose();
            throw;
        }
    }
}

internal static class WatcherExtensions
{
    public static void Tell(this IGatewayConnectionWatcher? watcher, Action<IGatewayConnectionWatcher> news)
    {
        try
        {
            if (watcher is not null) news(watcher);
        }
        catch (Exception)
        {
            // Whoever only watches must not break what is watched.
        }
    }
}
