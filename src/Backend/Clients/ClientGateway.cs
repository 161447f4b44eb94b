using System.Collections.Concurrent;
using System.Net.Security;
using System.Net.Sockets;
using Microsoft.Extensions.Hosting;
using Nexarch.Common.Logging;

namespace Backend.Clients;

/// <summary>Serves clients from the network, over TLS.</summary>
/// <remarks>
/// Nobody can take more than their share: a client that asks too much or too fast is read more slowly, one that is silent or doesn't read
/// loses its connection.
/// </remarks>
internal sealed class ClientGateway(BackendSettings settings, ClientRequests requests) : IHostedService
{
    private const int MaxFrameLength = 512 * 1024;
    private const int RequestsAtOnce = 16;

    private static readonly TimeSpan HandshakeTimeout = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan WriteTimeout = TimeSpan.FromSeconds(20);

    /// <summary>Clients give a sign of life every second, and want one at least every 20 s.</summary>
    private static readonly TimeSpan Silence = TimeSpan.FromSeconds(30);

    private static readonly TimeSpan KeepAliveInterval = TimeSpan.FromSeconds(5);
    private static readonly ILog Log = LogManager.Create<ClientGateway>();

    private readonly Listener? _listener = settings.Clients is { } clients ? new(clients.Address, clients.Port) : null;
    private readonly ConcurrentDictionary<FrameStream, bool> _connections = [];
    private Timer? _keepAlive;

    public int Port => _listener!.Port;

    public int ConnectionCount => _connections.Count;

    public Task StartAsync(CancellationToken cancellationToken)
    {
        if (_listener is not null)
        {
            _listener.Start(Serve);
            _keepAlive = new Timer(_ => SendKeepAlive(), null, KeepAliveInterval, KeepAliveInterval);
        }

        return Task.CompletedTask;
    }

    public Task StopAsync(CancellationToken cancellationToken)
    {
        _keepAlive?.Dispose();
        return _listener?.Stop() ?? Task.CompletedTask;
    }

    private async Task Serve(TcpClient client, CancellationToken stopping)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(stopping);
        await using var encrypted = new SslStream(client.GetStream());
        await encrypted.AuthenticateAsServerAsync(
            new SslServerAuthenticationOptions { ServerCertificate = settings.Clients!.Certificate }, end.Token).WaitAsync(HandshakeTimeout, end.Token);
        using var frames = new FrameStream(encrypted, MaxFrameLength);
        _connections[frames] = true;
        try
        {
            var session = new ClientSession(requests);
            var allowance = new Allowance();
            using var atOnce = new SemaphoreSlim(RequestsAtOnce);
            while (await frames.Read(end.Token).WaitAsync(Silence, end.Token) is { } payload)
            {
                if (payload.Length > 0)
                {
                    await allowance.Take(payload.Length, end.Token);
                    await atOnce.WaitAsync(end.Token);
                    _ = Answer(frames, session, payload, atOnce, end);
                }
            }
        }
        finally
        {
            _connections.TryRemove(frames, out _);
            await end.CancelAsync();
        }
    }

    private static async Task Answer(
        FrameStream frames, ClientSession session, byte[] payload, SemaphoreSlim atOnce, CancellationTokenSource connection)
    {
        try
        {
            var answer = await session.Answer(payload, compress: true);
            await frames.Write(answer, connection.Token).WaitAsync(WriteTimeout, connection.Token);
            atOnce.Release();
        }
        catch (Exception error)
        {
            // Whatever it was, this client is not worth a connection any more.
            if (Log.IsDebugEnabled)
            {
                Log.Debug($"A client lost its connection: {error.Message}");
            }

            frames.Dispose();
        }
    }

    private void SendKeepAlive()
    {
        foreach (var frames in _connections.Keys)
        {
            frames.TryWriteKeepAlive();
        }
    }
}
