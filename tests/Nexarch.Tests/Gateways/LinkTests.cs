using System.Net.Sockets;
using System.Security.Authentication;
using Nexarch.Common;
using Nexarch.Common.Threading;
using Nexarch.Gateway.Client;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Nexarch.Gateways;
using Nexarch.Infrastructure;
using Nexarch.TestGame;
using Meta = Nexarch.Gateway.Protocol;

namespace Nexarch.Tests.Gateways;

public sealed class LinkTests
{
    private readonly RecordedLog _log = new();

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

    [Fact]
    public async Task TheStateIsKnownInTheMiddleOfAStep()
    {
        using var link = new TestLink.MetaLink(new());
        await await link.Run(link.Connect());
        var isKnown = link.Client.HandleF(RequestId.Generate(), new() { CancelFindGame = new() }, TimeSpan.FromSeconds(30))
            .MapR(Execute.OnLastThread, _ => Task.Run(() => link.State).Wait(Waiting.Patience))
            .ToTask(Execute.OnSystemThreadPool);
        Assert.True(await await link.Run(isKnown));
    }

    [Theory]
    [InlineData("game")]
    [InlineData("meta")]
    public async Task AnUnansweredRequestEndsInTime(string kind)
    {
        using var link = TestLink.Create(kind);
        link.Gateway.Answer = _ => [];
        await await link.Run(link.Connect());
        var request = link.Ask(TimeSpan.FromSeconds(3));
        link.Clock.Turn(seconds: 3);
        await link.Run(request);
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

        var asked = new TaskCompletionSource();
        link.Gateway.Answer = _ =>
        {
            asked.TrySetResult();
            return [];
        };
        await await link.Run(link.Connect());
        var pending = link.Ask();
        // Only then it is sure that the backend has taken the connection.
        await link.Run(asked.Task);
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
        link.Gateway.Stop();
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
        var seconds = 0;
        await link.Until(() =>
        {
            if (link.State != GatewayConnectionState.Connected) return true;
            link.Clock.Turn(seconds: 1);
            seconds++;
            return false;
        });

        Assert.InRange(seconds, 5, 20);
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
        var clock = new TurnedClock();
        var connection = TestLink.Connect(gateway.Port, clock, _log);
        gateway.Answer = _ => [.. TestGateway.Frame(new byte[FramedConnection.MaxPayloadLength]), 0, 0, 0, 9, 1];
        connection.Send([1]);
        Option<byte[]> payload = default;
        await Waiting.UntilAsync(() => connection.ConnectionState != GatewayConnectionState.Connected, () =>
        {
            connection.Service();
            payload = payload.IsExists ? payload : connection.DequeueNextMessage();
            // The large one has all the time that it needs.
            if (payload.IsExists) clock.Turn(seconds: 10);
        });

        Assert.Equal(FramedConnection.MaxPayloadLength, payload.Value.Length);
        Assert.Contains("Reading timeout", _log.Text);
    }

    [Fact]
    public async Task APeerMayReadSlowlyButOneThatNeverReadsHoldsNobodyUp()
    {
        var listener = new TcpListener(System.Net.IPAddress.Loopback, 0);
        listener.Start();
        var port = ((System.Net.IPEndPoint)listener.LocalEndpoint).Port;
        var clock = new TurnedClock();
        var connection = TestLink.Connect(port, clock, _log);
        using var silent = await listener.AcceptTcpClientAsync();
        var begun = System.Diagnostics.Stopwatch.GetTimestamp();

        // However old the link is, a message that is still on its way at the next step has only just begun.
        clock.Turn(seconds: 3600);
        for (var step = 0; step < 20; step++) SendMore();
        Assert.Equal(GatewayConnectionState.Connected, connection.ConnectionState);

        await Waiting.UntilAsync(() => connection.ConnectionState != GatewayConnectionState.Connected, () =>
        {
            SendMore();
            clock.Turn(seconds: 5);
        });

        Assert.Contains("Writing timeout", _log.Text);
        Assert.True(System.Diagnostics.Stopwatch.GetElapsedTime(begun) < TestLink.SocketPatience, "A step has waited for the peer.");
        listener.Stop();

        void SendMore()
        {
            connection.Send(new byte[1_000_000]);
            connection.Service();
        }
    }

    [Fact]
    public async Task SilenceEndsTheLinkOfAClientAndSignsOfLifeKeepIt()
    {
        var watcher = new Watcher();
        using var link = new TestLink.MetaLink(new() { LastReceivedMessageTimeout = TimeSpan.FromSeconds(5) }, watcher);
        await await link.Run(link.Connect());
        await await link.Run(link.Ask());
        for (var sign = 0; sign < 5; sign++)
        {
            link.Clock.Turn(seconds: 4);
            link.Gateway.Write(FramedConnection.KeepAlive);
            await link.Until(() => link.Connection!.TimeFromLastReceivedMessage == TimeSpan.Zero);
        }

        Assert.Equal(GatewayConnectionState.Connected, link.State);
        await link.Until(() => link.Gateway.KeepAliveFrames > 1);
        link.Clock.Turn(seconds: 5);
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
        for (var sign = 1; sign <= 2; sign++)
        {
            link.Clock.Turn(seconds: 1);
            await link.Until(() => asked >= sign);
        }
    }

    [Theory]
    [InlineData("localhost", false, "Chain status: ")]
    [InlineData("127.0.0.1", true, "Certificate errors: RemoteCertificateNameMismatch")]
    public void OnlyTheRightCertificateIsTrusted(string host, bool knowsRoot, string reason)
    {
        using var gateway = new TestGateway(TestCertificates.Localhost);
        var factory = new GatewayTlsConnectionFactory(
            host, gateway.Port, TestLink.SocketPatience, trustedRoots: knowsRoot ? [TestCertificates.Root] : null);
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
