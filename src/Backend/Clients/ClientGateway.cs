using System.Collections.Concurrent;
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using Google.Protobuf;
using Microsoft.Extensions.Hosting;
using Nexarch.Common.Logging;
using Nexarch.Gateway.Protocol;

namespace Backend.Clients;

/// <summary>Serves clients from the network, over TLS.</summary>
/// <remarks>
/// Nobody can take more than their share: a client that asks too much or too fast is read more slowly; one that is silent, doesn't read or
/// doesn't sign in loses its connection.
/// </remarks>
internal sealed class ClientGateway(BackendSettings settings, Claims claims, ClientRequests requests, IGrainFactory grains)
    : IHostedService, IClientConnections, IPlaces
{
    private const int RequestsAtOnce = 16;

    private static readonly TimeSpan HandshakeTimeout = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan WriteTimeout = TimeSpan.FromSeconds(20);

    /// <summary>Clients give a sign of life every second, and want one at least every 20 s.</summary>
    private static readonly TimeSpan Silence = TimeSpan.FromSeconds(30);

    /// <summary>An operator is reminded in time, and every day.</summary>
    private static readonly TimeSpan Reminder = TimeSpan.FromDays(14);

    private static readonly TimeSpan KeepAliveInterval = TimeSpan.FromSeconds(5);
    private static readonly ILog Log = LastingLog.Of<ClientGateway>();

    private readonly Listener? _listener = claims.Clients;
    private readonly Shares? _shares = settings.Clients is { } shared ? new(shared) : null;
    private readonly SslServerAuthenticationOptions? _identity = claims.Certificate is { } certificate
        ? new() { ServerCertificateContext = SslStreamCertificateContext.Create(certificate, settings.Clients!.Intermediates) }
        : null;

    private readonly ConcurrentDictionary<FrameStream, GatewaySession> _connections = [];

    /// <summary>Only the result of a match is longer, and where there are match servers, those tell it.</summary>
    private readonly int _maxLength = settings.Matches is null ? GatewaySession.MaxLength : 64 * 1024;
    private IClientConnections? _self;
    private Timer? _keepAlive;
    private Timer? _reminder;

    public int Port => _listener!.Port;

    public int ConnectionCount => _connections.Count;

    public async Task StartAsync(CancellationToken cancellationToken)
    {
        if (_listener is null) return;
        _self = grains.CreateObjectReference<IClientConnections>(this);
        await Join();
        _listener.Start(Serve);
        _reminder = new Timer(_ => CheckCertificate(), null, TimeSpan.Zero, TimeSpan.FromDays(1));
        _keepAlive = new Timer(_ => SendKeepAlive(), null, KeepAliveInterval, KeepAliveInterval);
    }

    public Task StopAsync(CancellationToken cancellationToken)
    {
        _keepAlive?.Dispose();
        _reminder?.Dispose();
        return _listener?.Stop() ?? Task.CompletedTask;
    }

    public IEnumerable<object> Describe() => _shares?.Describe() ?? [];

    public void End(string playerId)
    {
        foreach (var (frames, session) in _connections)
        {
            if (session.PlayerId == playerId) frames.Dispose();
        }
    }

    private async Task Serve(TcpClient client, CancellationToken stopping)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(stopping);
        using var guest = _shares!.TryEnter(((IPEndPoint)client.Client.RemoteEndPoint!).Address, client.Dispose, end.Token);
        if (guest is null) return;
        var signInEnd = Environment.TickCount64 + (long)settings.Clients!.TimeToSignIn.TotalMilliseconds;
        await using var encrypted = new SslStream(client.GetStream());
        await encrypted.AuthenticateAsServerAsync(_identity!, end.Token).WaitAsync(HandshakeTimeout, end.Token);
        using var frames = new FrameStream(encrypted, _maxLength);
        var session = new GatewaySession(requests, guest);
        _connections[frames] = session;
        using var atOnce = new SemaphoreSlim(RequestsAtOnce);
        try
        {
            while (await frames.Read(end.Token).WaitAsync(Silence, end.Token) is { } payload)
            {
                if (!guest.HasSignedIn && Environment.TickCount64 > signInEnd) throw new TimeoutException("Nobody has signed in.");
                var message = ClientToServer.Parser.ParseFrom(payload);
                var length = GatewaySession.Measure(message);
                if (length > _maxLength) throw new InvalidDataException($"A request of {length} bytes is too long.");

                await guest.Ask(session.PlayerId, length);
                if (payload.Length > 0)
                {
                    await atOnce.WaitAsync(end.Token);
                    var answering = Answer(frames, session, message, guest, atOnce, end);
                    if (session.PlayerId is null)
                    {
                        // Strangers get one thing at a time.
                        await answering;
                    }
                }
            }
        }
        finally
        {
            _connections.TryRemove(frames, out _);
            await end.CancelAsync();
            frames.Dispose();
            // What was begun is carried out although nobody waits for the answer, and a backend that stops waits for it.
            for (var answer = 0; answer < RequestsAtOnce; answer++) await atOnce.WaitAsync(CancellationToken.None);
        }
    }

    private static async Task Answer(
        FrameStream frames,
        GatewaySession session,
        ClientToServer message,
        Guest guest,
        SemaphoreSlim atOnce,
        CancellationTokenSource connection)
    {
        try
        {
            var answer = await session.Answer(message, compress: true);
            guest.Tell(session.PlayerId, GatewaySession.Measure(answer));
            await frames.Write(answer.ToByteArray(), connection.Token).WaitAsync(WriteTimeout, connection.Token);
        }
        catch (Exception error)
        {
            // Whatever it was, this client is not worth a connection any more.
            if (Log.IsDebugEnabled) Log.Debug($"A client lost its connection: {error.Message}");

            frames.Dispose();
        }
        finally
        {
            // Whoever waits for it goes on, if only to find the connection closed.
            atOnce.Release();
        }
    }

    /// <summary>Clients refuse a certificate that has run out, and tell nobody here.</summary>
    private void CheckCertificate()
    {
        var end = claims.Certificate!.NotAfter.ToUniversalTime();
        if (end > DateTime.UtcNow + Reminder) return;
        var advice = $"start the backend anew with a new --certificate (end={end:yyyy-MM-dd HH:mm} UTC)";
        if (end < DateTime.UtcNow) Log.Error($"No client can sign in, since the certificate has run out: {advice}");
        else Log.Warn($"The certificate runs out soon, and then no client can sign in: {advice}");
    }

    private void SendKeepAlive()
    {
        foreach (var frames in _connections.Keys) frames.TryWriteKeepAlive();
        _ = Join();
    }

    private async Task Join()
    {
        try
        {
            await grains.GetGrain<IConnectionsGrain>(0).Join(_self!);
        }
        catch (Exception error)
        {
            // Such as the death of the process that knew them all. The next sign of life tells another one.
            if (Log.IsDebugEnabled) Log.Debug($"Operators can't reach the players here yet: {error.Message}");
        }
    }
}
