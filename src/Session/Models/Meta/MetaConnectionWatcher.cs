using System.Net.Sockets;
using Nexarch.Common;
using Nexarch.Gateways;
using Tharn.Common.Logger;

namespace Session.Models;

/// <summary>
/// Tells what becomes of the process's connections to the backend: all of them to the log, and the first ten, by number, also to whoever
/// counts.
/// </summary>
public sealed class MetaConnectionWatcher : IGatewayConnectionWatcher
{
    private const int MaxReportsCount = 10;

    public static readonly MetaConnectionWatcher Instance = new();

    private readonly Lock _syncRoot = new();
    private readonly long _createdAt = Environment.TickCount64;
    private readonly List<(TcpClient? Client, long Since)> _connections = [];

    private MetaConnectionWatcher()
    {
    }

    /// <summary>Takes the events, from any thread.</summary>
    public Action<string, IReadOnlyDictionary<string, object>>? Track { get; set; }

    public void OnConnecting(TcpClient tcpClient)
    {
        lock (_syncRoot)
        {
            if (_connections.Count < MaxReportsCount) _connections.Add((tcpClient, Environment.TickCount64));
        }

        Tell(tcpClient, "connecting");
    }

    public void OnConnected(TcpClient tcpClient) => Tell(tcpClient, "connected");

    public void OnDisconnect(TcpClient tcpClient, string reason, Option<Exception> error)
    {
        Tell(tcpClient, "disconnected", reason, error.TryGetValue(out var exception) ? $" ({exception.Message})" : "");
        lock (_syncRoot)
        {
            // The numbers of the others stay.
            if (Find(tcpClient) is >= 0 and var index) _connections[index] = default;
        }
    }

    private int Find(TcpClient client) => _connections.FindIndex(connection => connection.Client == client);

    private void Tell(TcpClient client, string state, string? reason = null, string mistake = "")
    {
        var figures = new Dictionary<string, object> { ["connection_state"] = state };
        lock (_syncRoot)
        {
            var index = Find(client);
            var elapsed = index < 0 ? 0 : (int)(Environment.TickCount64 - _connections[index].Since);
            Log.Info($"Meta TCP connection{(index < 0 ? "" : $" #{index + 1}")}: {state}{(reason is null ? "" : $": {reason}{mistake}")} (elapsed={elapsed}ms)");
            if (index < 0 && (reason is null || _connections.Count == MaxReportsCount)) return;
            if (index >= 0) figures["connection_number"] = index + 1;
            if (state != "connecting") figures["connection_time_ms"] = elapsed;
        }

        figures["time_since_start_ms"] = Environment.TickCount64 - _createdAt;
        if (reason is not null) figures["reason"] = reason;
        Track?.Invoke("meta_connection", figures);
    }
}
