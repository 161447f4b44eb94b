using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Security.Authentication;
using Google.Protobuf;
using Nexarch.Common;
using Nexarch.Common.Logging;

namespace Backend.Clients;

/// <summary>Takes connections and serves each until it ends. Whatever a peer does ends that peer's connection and nothing else.</summary>
internal sealed class Listener(IPAddress address, int port) : IDisposable
{
    /// <summary>How long a stop waits for what is still served.</summary>
    private static readonly TimeSpan StopPatience = TimeSpan.FromSeconds(5);

    private static readonly ILog Log = LastingLog.Of<Listener>();

    private readonly ConcurrentDictionary<TcpClient, Task> _served = [];
    private readonly TcpListener _listener = new(address, port);
    private readonly CancellationTokenSource _stopping = new();

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    /// <summary>Takes the port. Whoever connects waits until somebody serves him.</summary>
    public void Open()
    {
        if (address.Equals(IPAddress.IPv6Any)) _listener.Server.DualMode = true;

        try
        {
            _listener.Start(backlog: 1024);
        }
        catch (SocketException error)
        {
            throw new IOException($"Can't listen on TCP port {port} of {address}: {error.Message}. Options take other ports: see --help.", error);
        }
    }

    /// <summary>Where thousands wait already, they are taken without a pause, and whoever starts this has more to do.</summary>
    public void Start(Func<TcpClient, CancellationToken, Task> serve) => _ = Task.Run(() => Accept(serve), _stopping.Token);

    public async Task Stop()
    {
        await _stopping.CancelAsync();
        _listener.Stop();
        await Task.WhenAny(Task.WhenAll(_served.Values), Task.Delay(StopPatience));
    }

    public void Dispose() => _listener.Dispose();

    private async Task Accept(Func<TcpClient, CancellationToken, Task> serve)
    {
        try
        {
            while (true)
            {
                var client = await TakeNext();
                var served = new TaskCompletionSource();
                _served[client] = served.Task;
                _ = Serve(client, serve, served);
            }
        }
        catch (Exception) when (_stopping.IsCancellationRequested)
        {
            // Nobody else is taken.
        }
    }

    private async Task<TcpClient> TakeNext()
    {
        while (true)
        {
            try
            {
                return await _listener.AcceptTcpClientAsync(_stopping.Token);
            }
            catch (SocketException error) when (!_stopping.IsCancellationRequested)
            {
                // Such as too many open files: those who are connected go on.
                Log.Error("A connection could not be taken.", error);
                await Task.Delay(100, _stopping.Token);
            }
        }
    }

    private async Task Serve(TcpClient client, Func<TcpClient, CancellationToken, Task> serve, TaskCompletionSource served)
    {
        using var _ = client;
        try
        {
            client.NoDelay = true;
            await serve(client, _stopping.Token);
        }
        catch (Exception error) when (error is IOException or SocketException or ObjectDisposedException or OperationCanceledException
            or AuthenticationException or TimeoutException or InvalidDataException or InvalidProtocolBufferException or NexarchException)
        {
            if (Log.IsDebugEnabled) Log.Debug($"A connection ended: {error.Message}");
        }
        catch (Exception error)
        {
            Log.Error("A connection failed.", error);
        }
        finally
        {
            _served.TryRemove(client, out var _);
            served.SetResult();
        }
    }
}
