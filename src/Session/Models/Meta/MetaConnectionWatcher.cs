using System.Net.Sockets;
using Nexarch.Common;
using Nexarch.Gateways;
using Tharn.Common.Logger;

namespace Session.Models;

/// <summary>Writes into the log what becomes of the process's connections to the backend, the first ten of them by number.</summary>
public sealed class MetaConnectionWatcher : IGatewayConnectionWatcher
{
    private const int MaxReportsCount = 10;

    public static readonly MetaConnectionWatcher Instance = new();

    private readonly Lock _syncRoot = new();
    private readonly List<(TcpClient? Client, long Since)> _connections = [];

    private MetaConnectionWatcher()
    {
    }

    public void OnConnecting(TcpClient tcpClient)
    {
        lock (_syncRoot)
        {
            if (_connections.Count < MaxReportsCount) _connections.Add((tcpClient, Environment.TickCount64));
        }

        Write(tcpClient, "connecting...");
    }

    public void OnConnected(TcpClient tcpClient) => Write(tcpClient, "connected");

    public void OnDisconnect(TcpClient tcpClient, string reason, Option<Exception> error)
    {
        Write(tcpClient, $"disconnected: {reason}{(error.TryGetValue(out var exception) ? $" ({exception.Message})" : "")}");
        lock (_syncRoot)
        {
            // The numbers of the others stay.
            if (Find(tcpClient) is >= 0 and var index) _connections[index] = default;
        }
    }

    private int Find(TcpClient client) => _connections.FindIndex(connection => connection.Client == client);

    private void Write(TcpClient client, string what)
    {
        lock (_syncRoot)
        {
            var index = Find(client);
            Log.Info(index < 0
                ? $"Meta TCP connection: {what}"
                : $"Meta TCP connection #{index + 1}: {what} (elapsed={Environment.TickCount64 - _connections[index].Since}ms)");
        }
    }
}
