using System.Net.Sockets;
using System.Security.Authentication;
using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.Common.Threading;
using Nexarch.GameGateway.Client;
using Nexarch.Gateway.Client;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Nexarch.Gateways;
using Meta = Nexarch.Gateway.Protocol;

namespace Nexarch.Tests.Gateways;

[Collection("Log factory")]
public sealed class LinkTests : IDisposable
{
    private readonly ILogFactory? _before = LogManager.Factory;
    private readonly RecordedLog _log = new();

    public LinkTests() => LogManager.Factory = _log;

    public void Dispose() => LogManager.Factory = _before;

    [Theory]
    [InlineData("game", true)]
    [InlineData("game", false)]
    [InlineData("meta", true)]
    [InlineData("meta", false)]
    public async Task RequestsAreAnswered(string kind, bool compression)
    {
        using var link = TestLink.Create(kind, compression);
        var connected = link.Connect();
        var early = link.Ask();
        Assert.Equal(GatewayConnectionState.Connecting, link.State);
        await await link.Run(Task.WhenAll(connected, link.Connect(), early, link.Ask()));
        Assert.Equal(GatewayConnectionState.Connected, link.State);
    }

    [Theory]
    [InlineData("game")]
    [InlineData("meta")]
    public async Task AnswersThatArriveTogetherAreAllRead(string kind)
    {
        using var link = TestLink.Create(kind);
        byte[] held = [];
        var requests = 0;
        link.Gateway.Answer = payload =>
        {
            held = [.. held, .. link.Answer(payload)];
            return ++requests < 3 ? [] : held;
        };
        _ = link.Connect();
        await await link.Run(Task.WhenAll(link.Ask(), link.Ask(), link.Ask()));
    }

    [Theory]
    [InlineData("game")]
    [InlineData("meta")]
    public async Task AnUnansweredRequestEndsInTime(string kind)
    {
        using var link = TestLink.Create(kind);
        link.Gateway.Answer = _ => [];
        await await link.Run(link.Connect());
        var request = await link.Run(link.Ask(TimeSpan.FromMilliseconds(50)));
        var error = await Assert.ThrowsAsync<TimeoutException>(() => request);
        Assert.Matches("^Request timeout \\(request_id=[0-9a-f]{32}\\)$", error.Message);
        Assert.Equal(GatewayConnectionState.Connected, link.State);
    }

    [Theory]
    [InlineData("game")]
    [InlineData("meta")]
    public async Task AfterALossTheClientConnectsAgain(string kind)
    {
        using var link = TestLink.Create(kind);
        var unconnected = await Assert.ThrowsAsync<NexarchException>(() => link.Ask());
        Assert.Equal("Can't handle request on disconnected client: Connect not initiated", unconnected.Message);

        link.Gateway.Answer = _ => [];
        await await link.Run(link.Connect());
        var pending = link.Ask();
        link.Gateway.CloseConnections();
        await link.Run(pending);
        Assert.Equal("Client was disconnected.", (await Assert.ThrowsAsync<NexarchException>(() => pending)).Message);
        Assert.Equal(GatewayConnectionState.Disconnected, link.State);
        var late = await Assert.ThrowsAsync<NexarchException>(() => link.Ask());
        Assert.Equal("Can't handle request on disconnected client: Connection lost", late.Message);

        link.Gateway.Answer = link.Answer;
        await await link.Run(link.Connect());
        await await link.Run(link.Ask());
    }

    [Theory]
    [InlineData("game")]
    [InlineData("meta")]
    public async Task WhereNobodyListensConnectingFails(string kind)
    {
        using var link = TestLink.Create(kind);
        link.Gateway.Dispose();
        var connecting = await link.Run(link.Connect());
        Assert.Equal("Client was disconnected.", (await Assert.ThrowsAsync<NexarchException>(() => connecting)).Message);
        var error = await Assert.ThrowsAsync<NexarchException>(() => link.Ask());
        Assert.EndsWith("Failed to connect", error.Message);
        Assert.IsType<SocketException>(error.InnerException);

        // Clients try again every few seconds.
        await link.Run(link.Connect());
        Assert.Single(_log.Text.Split("An error occured on connecting to ").Skip(1));
        Assert.Contains("Still no connection to ", _log.Text);
    }

    [Fact]
    public async Task AMatchServerLeavesABackendThatHangsAndNeverWaitsForIt()
    {
        using var link = TestLink.Create("game");
        link.Gateway.Answer = _ => [];
        await await link.Run(link.Connect());
        var request = link.Ask(TimeSpan.FromMinutes(1));
        var (longestStep, start) = (TimeSpan.Zero, System.Diagnostics.Stopwatch.GetTimestamp());
        while (link.State == GatewayConnectionState.Connected)
        {
            var step = System.Diagnostics.Stopwatch.GetTimestamp();
            link.Service();
            longestStep = TimeSpan.FromTicks(Math.Max(longestStep.Ticks, System.Diagnostics.Stopwatch.GetElapsedTime(step).Ticks));
            await Task.Delay(10);
        }

        Assert.InRange(System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalSeconds, 5, 20);
        Assert.True(longestStep < TimeSpan.FromSeconds(1), $"A step took {longestStep}.");
        await Assert.ThrowsAsync<NexarchException>(() => request);
    }

    [Theory]
    [InlineData("game", new byte[] { 0, 0x1E, 0x84, 0x81 }, false)]
    [InlineData("game", new byte[] { 0xFF, 0xFF, 0xFF, 0xFF }, false)]
    [InlineData("game", new byte[] { 0, 0, 0, 0, 0, 0, 0, 1, 7 }, true)]
    [InlineData("meta", new byte[] { 0, 0x1E, 0x84, 0x81 }, false)]
    [InlineData("meta", new byte[] { 0xFF, 0xFF, 0xFF, 0xFE }, false)]
    [InlineData("meta", new byte[] { 0xFF, 0xFF, 0xFF, 0xFF, 0, 0, 0, 0, 0, 0, 0, 1, 7 }, true)]
    public async Task OnlyAFrameThatCantBeEndsTheLink(string kind, byte[] bytes, bool survives)
    {
        using var link = TestLink.Create(kind);
        await await link.Run(link.Connect());
        await await link.Run(link.Ask());
        link.Gateway.Write(bytes);
        if (survives)
        {
            await await link.Run(link.Ask());
            Assert.Contains("Unsupported message (payloadCase=None)", _log.Text);
            Assert.Contains("Error on parse gateway response (", _log.Text);
        }
        else
        {
            await link.Until(() => link.State == GatewayConnectionState.Disconnected);
            Assert.Contains("Received very big size of message = ", _log.Text);
        }
    }

    [Fact]
    public async Task AFrameMayBeLargeButMustNotStop()
    {
        using var gateway = new TestGateway();
        var connection = new GameGatewayTcpConnectionFactory("localhost", gateway.Port, TimeSpan.FromSeconds(2)).CreateConnection(_log);
        gateway.Answer = _ => [.. TestGateway.Frame(new byte[FramedConnection.MaxPayloadLength]), 0, 0, 0, 9, 1];
        connection.Send([1]);
        Option<byte[]> payload = default;
        while (connection.ConnectionState == GatewayConnectionState.Connected)
        {
            connection.Service();
            payload = payload.IsExists ? payload : connection.DequeueNextMessage();
            await Task.Delay(5);
        }

        Assert.Equal(FramedConnection.MaxPayloadLength, payload.Value.Length);
        Assert.Contains("Reading timeout", _log.Text);
    }

    [Fact]
    public async Task APeerThatDoesNotReadHoldsNobodyUp()
    {
        var listener = new TcpListener(System.Net.IPAddress.Loopback, 0);
        listener.Start();
        var port = ((System.Net.IPEndPoint)listener.LocalEndpoint).Port;
        var connection = new GameGatewayTcpConnectionFactory("localhost", port, TimeSpan.FromSeconds(2)).CreateConnection(_log);
        using var silent = await listener.AcceptTcpClientAsync();
        var longestStep = TimeSpan.Zero;
        while (connection.ConnectionState == GatewayConnectionState.Connected)
        {
            connection.Send(new byte[1_000_000]);
            var start = System.Diagnostics.Stopwatch.GetTimestamp();
            connection.Service();
            longestStep = TimeSpan.FromTicks(Math.Max(longestStep.Ticks, System.Diagnostics.Stopwatch.GetElapsedTime(start).Ticks));
            await Task.Delay(50);
        }

        Assert.Contains("Writing timeout", _log.Text);
        Assert.True(longestStep < TimeSpan.FromSeconds(1), $"A step took {longestStep}.");
        listener.Stop();
    }

    [Fact]
    public async Task SilenceEndsTheLinkOfAClientAndSignsOfLifeKeepIt()
    {
        var settings = new GatewayClientSettings
        {
            KeepAliveInterval = TimeSpan.FromMilliseconds(20),
            LastReceivedMessageTimeout = TimeSpan.FromSeconds(2),
        };
        var watcher = new Watcher();
        using var link = new TestLink.MetaLink(settings, watcher);
        await await link.Run(link.Connect());
        await await link.Run(link.Ask());
        for (var i = 0; i < 25; i++)
        {
            link.Gateway.Write(FramedConnection.KeepAlive);
            await link.Run(Task.Delay(100));
        }

        Assert.Equal(GatewayConnectionState.Connected, link.State);
        Assert.True(link.Gateway.KeepAliveFrames > 1);
        await link.Until(() => link.State == GatewayConnectionState.Disconnected);
        Assert.Equal(["connecting", "connected", "Health check expired", "Connection lost"], watcher.News);
    }

    [Fact]
    public async Task AnIdleGameServerAsksWhetherTheBackendLives()
    {
        using var link = TestLink.Create("game");
        var asked = 0;
        link.Gateway.Answer = payload =>
        {
            asked++;
            return link.Answer(payload);
        };
        await await link.Run(link.Connect());
        await link.Until(() => asked > 1);
    }

    [Theory]
    [InlineData("localhost", false, "Chain status: ")]
    [InlineData("127.0.0.1", true, "Certificate errors: RemoteCertificateNameMismatch")]
    public void OnlyTheRightCertificateIsTrusted(string host, bool knowsRoot, string reason)
    {
        using var gateway = new TestGateway(TestCertificates.Localhost);
        var factory = new GatewayTlsConnectionFactory(
            host, gateway.Port, TimeSpan.FromSeconds(5), trustedRoots: knowsRoot ? [TestCertificates.Root] : null);
        Assert.Throws<AuthenticationException>(() => factory.CreateConnection(_log));
        Assert.Contains(reason, _log.Text);
        Assert.Contains("Authentication failed - closing the connection.", _log.Text);
    }

    [Fact]
    public async Task CredentialsNeverReachTheLog()
    {
        using var link = new TestLink.MetaLink(new());
        link.Respond = _ => new()
        {
            Success = new()
            {
                Auth = new() { Authenticated = new() { Unused = new() { InstallToken = new() { Value = "secret-new" } } } },
            },
        };
        var api = new GatewayApi(link.Client, new TestJsonSerializer());
        var gameCenter = new GameCenterAuthData("https://key", "player", "bundle", 5, "secret-salt", "secret-signature");
        await await link.Run(link.Connect());
        foreach (var factors in new[]
        {
            new Factors
            {
                InstallToken = Option.Some(new InstallToken("secret-install")),
                GoogleIdToken = Option.Some(new GoogleIdToken("secret-google")),
                GameCenterAuthData = Option.Some(gameCenter),
            },
            new Factors { GoogleOAuthCode = Option.Some(new GoogleOAuthCode("secret-code")) },
        })
        {
            // Fails, since the answer lacks the player.
            var signIn = await link.Run(api.AuthF(factors, null, null, false).ToTask(Execute.OnSystemThreadPool));
            _log.Error($"Signed in with {factors}", signIn.Exception!);
        }

        await link.Run(api.HandleReceiptF(new EngineJsonReceipt("secret-receipt"), null).ToTask(Execute.OnSystemThreadPool));
        Assert.Contains("- Request: { \"auth\": { \"factors\": { \"installToken\": { \"value\": \"***\" }", _log.Text);
        Assert.Contains("\"engineJson\": \"***\"", _log.Text);
        Assert.Contains("https://key", _log.Text);
        Assert.DoesNotContain("secret", _log.Text);
    }

    [Fact]
    public void WhatHasNoTextIsNamedInTheLog()
    {
        const string halfACharacter = "\ud83d";
        Assert.Equal(
            "GetNews (Can't print content)", Envelopes.RequestText(new Meta.Request { GetNews = new() { Locale = halfACharacter } }));
        Assert.Equal(
            "Error[Code=7] (Can't print content)",
            Envelopes.ResponseText(new Meta.Response { Error = new() { Code = 7, Message = halfACharacter } }));
        Assert.Equal(
            "Success[GetNews] (Can't print content)",
            Envelopes.ResponseText(new Meta.Response
            {
                Success = new() { GetNews = new() { News = { new Meta.GetNewsResponse.Types.NewsItem { Id = halfACharacter } } } },
            }));
    }

    private sealed class Watcher : IGatewayConnectionWatcher
    {
        public List<string> News { get; } = [];

        public void OnConnecting(TcpClient tcpClient) => News.Add("connecting");

        public void OnConnected(TcpClient tcpClient)
        {
            News.Add("connected");
            throw new InvalidOperationException("Watchers may fail.");
        }

        public void OnDisconnect(TcpClient tcpClient, string reason, Option<Exception> error) => News.Add(reason);
    }
}
