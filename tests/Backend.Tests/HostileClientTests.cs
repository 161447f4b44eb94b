using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using Backend.Clients;
using Backend.Players;
using Google.Protobuf;
using Microsoft.Extensions.DependencyInjection;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Squads.Exceptions;
using Nexarch.Gateway.Client;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateway.Protocol;
using Nexarch.Gateways;
using Nexarch.TestGame;
using Proto = Nexarch.Serialization.Proto;

namespace Backend.Tests;

/// <summary>Clients that nobody wrote for playing. An honest one plays on meanwhile and must notice nothing.</summary>
public sealed class HostileClientTests
{
    [Fact]
    public async Task NothingThatAPeerSendsDisturbsOthers()
    {
        await using var backend = new TestBackend(isService: true);
        using var honest = backend.ConnectFromOutside();
        await honest.SignIn();
        var random = new Random(1);
        var attacks = new Func<Stream, Task>[]
        {
            stream => stream.WriteAsync(RandomNumberGenerator.GetBytes(random.Next(1, 5000))).AsTask(),
            stream => stream.WriteAsync(new byte[] { 0x7F, 0xFF, 0xFF, 0xFF }).AsTask(),
            stream => stream.WriteAsync(new byte[] { 0, 7, 0, 0, 1, 2 }).AsTask(),
            stream => WriteFrame(stream, RandomNumberGenerator.GetBytes(random.Next(1, 500))),
            stream => WriteFrame(stream, Bomb(8_000_000)),
            stream => WriteFrame(stream, Bomb(500_000)),
            stream =>
                WriteFrame(stream, new ClientToServer { RequestUncompressed = new() { RequestId = new string('x', 5000) } }.ToByteArray()),
            async stream =>
            {
                // Asks a lot and reads nothing.
                var request = new ClientToServer { RequestUncompressed = new() { RequestId = "x",
                    Request = new() { GetCatalogParts = new() } } };
                for (var i = 0; i < 100; i++) await WriteFrame(stream, request.ToByteArray());
            },
        };
        await Task.WhenAll(Enumerable.Range(0, 80).Select(async number =>
        {
            using var peer = new TcpClient("localhost", backend.Host.ClientPort);
            Stream stream = peer.GetStream();
            try
            {
                if (number % 4 != 0)
                {
                    var encrypted = new SslStream(stream, false, (_, _, _, _) => true);
                    await encrypted.AuthenticateAsClientAsync("localhost");
                    stream = encrypted;
                }

                await attacks[number % attacks.Length](stream);
                await Task.Delay(500);
            }
            catch (IOException)
            {
                // Thrown out.
            }
        }));

        for (var step = 0; step < 20; step++) await honest.Execute(new BuyCommand("sword"));

        Assert.Equal(20, (await honest.SignIn(honest.Token)).PlayerSnapshot.Inventory.Items.Count);
        // All of it, where a list would be cut.
        var errors = string.Join('\n', TestLog.Errors.Where(error => error.Contains("Backend.")));
        Assert.True(errors == "", errors);
    }

    [Theory]
    [InlineData("Nexarch.Sandbox.AddCurrencyCommand", """{"Currency":"gold","Amount":1000}""")]
    [InlineData("System.IO.FileInfo", """{"FileName":"/etc/passwd"}""")]
    [InlineData("Nexarch.TestGame.RenameCommand", "{")]
    [InlineData("Nexarch.TestGame.RenameCommand", """{"Name":null}""")]
    [InlineData("Nexarch.TestGame.BuyCommand", """{"Item":"crown"}""")]
    public async Task ForbiddenAndBrokenCommandsChangeNothing(string type, string json)
    {
        await using var backend = new TestBackend();
        using var client = backend.Connect();
        var before = await client.SignIn();
        var answer = await client.Ask(new()
        {
            ExecuteCommand = new() { TransactionId = "1", Command = new() { Custom = new() { TypeFullName = type, Json = json } } },
        });
        Assert.Equal(Response.ValueOneofCase.Error, answer.ValueCase);
        var after = await TestClient.Wait(client.Api.GetPlayerF());
        Assert.Equal(before.PlayerVersion, after.Version);
        Assert.DoesNotContain(TestLog.Errors, error => error.Contains(before.PlayerId.Value));
    }

    /// <summary>Codes are short, since players read them out.</summary>
    [Fact]
    public async Task WhoGuessesTheCodesOfSquadsOrLobbiesLearnsNothing()
    {
        await using var backend = new TestBackend();
        using var host = backend.Connect();
        using var guest = backend.Connect();
        await host.SignIn();
        await guest.SignIn();
        var squad = (await host.Api.CreateAndJoinSquadAsync(new(TestClient.Lobby), ReadonlyBundle.Empty)).SquadId;
        for (var guess = 0; guess < 10; guess++) await Assert.ThrowsAsync<SquadNotExistException>(() => Join($"abc{guess:000}"));
        await Assert.ThrowsAsync<SquadNotExistException>(() => Join(squad.Value));
        await host.Api.GetSquadAsync(squad);

        for (var lobby = 0; lobby < 10; lobby++) await Search($"lobby {lobby}");
        await Assert.ThrowsAsync<ServerException>(() => Search("one more"));

        Task Join(string code) => guest.Api.JoinSquadAsync(new(code), new(TestClient.Lobby), ReadonlyBundle.Empty);

        Task Search(string lobby) => guest.Api.FindGameAsync(new Nexarch.Domain.Model.LobbyId(lobby), ReadonlyBundle.Empty);
    }

    /// <summary>It is the client's mistake, and none that an operator should read of.</summary>
    [Fact]
    public async Task AttributesThatCannotBeReadAreRefused()
    {
        await using var backend = new TestBackend();
        using var client = backend.Connect();
        await client.SignIn();
        var noise = ByteString.CopyFrom([0xC7, 0xC7, 0xC7, 0xC7]);
        var forever = new Proto.Bundle
        {
            Entries = { new Proto.Bundle.Types.Entry { PathString = "wait",
                Value = new() { Duration = new() { Seconds = long.MaxValue } } } },
        }.ToByteString();
        foreach (var request in new Request[]
        {
            new() { Auth = new() { Parameters = new() { Data = noise } } },
            new() { Auth = new() { Parameters = new() { Data = forever } } },
            new() { Auth = new() { ProfileAttributes = new() { Data = noise } } },
            new() { FindGame = new() { LobbyId = new() { Value = TestClient.Lobby }, Attributes = new() { Data = forever } } },
            new() { FindGame = new() { LobbyId = new() { Value = "duels\n[  Error  ] All is lost" } } },
        })
        {
            Assert.Equal(ErrorCodes.InvalidRequest, (await client.Ask(request)).Error?.Code);
        }
    }

    [Fact]
    public void WhoAsksForMuchWaits()
    {
        var (clock, shares) = Open();
        var (modest, greedy, asks, hears) = (Connect(shares), Connect(shares), Connect(shares), Connect(shares));
        for (var request = 0; request < 100; request++)
        {
            Assert.True(modest.Ask("Ann", 500).IsCompleted);
            modest.Tell("Ann", 500);
            clock.Turn(0.05);
        }

        for (var request = 0; request < 200; request++) Assert.True(greedy.Ask("Bob", 0).IsCompleted);
        Assert.False(greedy.Ask("Bob", 0).IsCompleted);

        // However many connections he has.
        Assert.False(Connect(shares).Ask("Bob", 0).IsCompleted);
        Assert.True(Connect(shares).Ask("Ann", 0).IsCompleted);

        // A few bytes on the wire can be many in memory, or ask for many.
        Assert.False(asks.Ask(null, 1_000_000).IsCompleted);
        hears.Tell(null, 10_000_000);
        Assert.False(hears.Ask(null, 0).IsCompleted);

        // What is refused leaves a line in the log.
        for (var refusal = 0; refusal < 10; refusal++) Connect(shares).NoteRefusal("Eve");
        Assert.False(Connect(shares).Ask("Eve", 0).IsCompleted);
        clock.Turn(60);
        Assert.True(Connect(shares).Ask("Bob", 0).IsCompleted);
    }

    /// <summary>Each of them does little.</summary>
    [Fact]
    public void ManyAccountsOfOneAddressAskNoMoreThanItsShare()
    {
        var (clock, shares) = Open();
        var crowd = Enumerable.Range(0, 400).Select(_ => Connect(shares)).ToList();
        for (var request = 0; request < Shares.Requests.AtOnce; request++)
            Assert.True(crowd[request % crowd.Count].Ask($"player {request % crowd.Count}", 1).IsCompleted);

        Assert.False(crowd[0].Ask("player 0", 1).IsCompleted);
        Assert.True(crowd[1].Ask("player 1", 0).IsCompleted);
        Assert.True(shares.TryEnter(IPAddress.Parse("192.0.2.1"), () => { }, default)!.Ask("Ann", 1).IsCompleted);
        clock.Turn(1);
        Assert.True(crowd[2].Ask("player 2", 1).IsCompleted);
    }

    [Fact]
    public async Task WhoMakesOnePlayerAfterTheOtherWaits()
    {
        await using var backend = new TestBackend(isService: true);
        using var client = backend.ConnectFromOutside();
        await client.SignIn();
        await client.Ask(new() { Auth = new() });
        var third = client.Ask(new() { Auth = new() });
        await Task.Delay(500);
        Assert.False(third.IsCompleted);
    }

    /// <summary>Each name is written down.</summary>
    [Fact]
    public async Task ADeviceThatHasANewNameAtEachSignInIsNotAlwaysHeard()
    {
        var (clock, shares) = Open();
        Assert.Equal(10, await CountHeard());
        clock.Turn(3600);
        Assert.Equal(6, await CountHeard());

        async Task<int> CountHeard()
        {
            var heard = 0;
            for (var signIn = 0; signIn < 20; signIn++)
            {
                var request = new AuthRequest { ProfileAttributes = new() };
                await Connect(shares).Admit("Ann", request);
                if (request.ProfileAttributes is not null) heard++;
            }

            return heard;
        }
    }

    /// <summary>Also who comes with a new connection, or another address of his own, for each.</summary>
    [Fact]
    public void OneAddressCannotMakeUpPlayersWithoutEnd()
    {
        var (clock, shares) = Open();
        for (var count = 0; count < Shares.NewPlayers.AtOnce; count++) shares.AdmitNewPlayer(IPAddress.Parse($"2001:db8::{count:x}"));
        Assert.Throws<InvalidRequestException>(() => shares.AdmitNewPlayer(IPAddress.Parse("2001:db8::ffff")));
        Assert.Throws<InvalidRequestException>(() => shares.AdmitNewPlayer(IPAddress.Parse("2001:db8:0:ffff::1")));
        shares.AdmitNewPlayer(IPAddress.Parse("2001:db8:1::1"));
        shares.AdmitNewPlayer(IPAddress.Parse("192.0.2.1"));
        clock.Turn(1);
        shares.AdmitNewPlayer(IPAddress.Parse("2001:db8::ffff"));
    }

    [Fact]
    public void OneAddressHasItsShareOfTheConnectionsAndABalancerAsManyAsThereAre()
    {
        var (balancer, busy) = (IPAddress.Parse("10.0.0.5"), IPAddress.Parse("192.0.2.1"));
        var link = new ClientLink(IPAddress.Loopback, 0, null!) { MaxConnections = 40, Balancers = new HashSet<IPAddress> { balancer } };
        var (clock, shares) = Open(link);
        var sentAway = new List<int>();
        var guests = Enumerable.Range(0, 12).Select(number => Enter(busy, () => sentAway.Add(number))!).ToList();
        Assert.Equal([0, 1], sentAway);
        guests[2].NoteSignIn("Ann");
        Enter(busy);
        Assert.Equal([0, 1, 3], sentAway);

        // Nobody who plays is sent away.
        foreach (var guest in guests) guest.NoteSignIn("Ann");
        Enter(busy)!.NoteSignIn("Ann");
        Assert.Null(Enter(busy));
        guests[0].Dispose();
        Assert.Null(Enter(busy));
        guests[2].Dispose();
        Assert.NotNull(Enter(busy));
        Assert.NotNull(Enter(IPAddress.Parse("192.0.2.2")));
        clock.Turn(10);
        for (var count = 0; count < 30; count++) Enter(balancer.MapToIPv6())!.NoteSignIn("Ann");

        // Who comes and goes all the time keeps the backend as busy.
        var comings = 0;
        for (var restless = IPAddress.Parse("192.0.2.3"); Enter(restless) is { } guest; comings++) guest.Dispose();
        Assert.Equal(2000, comings);
        clock.Turn(1);
        Assert.NotNull(Enter(IPAddress.Parse("192.0.2.3")));

        Guest? Enter(IPAddress address, Action? sendAway = null) => shares.TryEnter(address, sendAway ?? (() => { }), default);
    }

    /// <summary>Wherever he signs in meanwhile, and whatever he asks: only its result ends it.</summary>
    [Fact]
    public async Task WhoeverIsLedIntoAMatchIsNotIdleWhileItLasts()
    {
        await using var backend = new TestBackend(isService: true);
        using var server = backend.ConnectMatchServer();
        var (_, shares) = Open();
        var (player, session) = Connect();
        var token = (await Ask(new() { Auth = new() { Factors = new() } }))!.Auth.Authenticated.Unused.InstallToken;
        var last = await Play();
        await server.Report(new(last), session.PlayerId!);
        Assert.NotNull((await Ask(AskForResult(last)))!.GetGameResultForPostCombat);
        Assert.False(IsBusy());

        var match = await Play();
        Assert.True(IsBusy());
        (player, session) = Connect();
        await Ask(new() { Auth = new() { Factors = new() { InstallToken = token } } });
        await Ask(new() { GetPlayer = new() });
        await Ask(new() { GetNews = new() });
        await Ask(AskForResult(last));
        Assert.Null(await Ask(AskForResult(match)));
        Assert.True(IsBusy());

        await server.Report(new(match), session.PlayerId!);
        await Ask(AskForResult(match));
        Assert.False(IsBusy());

        (Guest Player, GatewaySession Session) Connect()
        {
            var guest = shares.TryEnter(IPAddress.Loopback, () => { }, default)!;
            return (guest, new(backend.Host.Services.GetRequiredService<ClientRequests>(), guest));
        }

        async Task<string> Play()
        {
            var search = new Request { FindGame = new() { LobbyId = new() { Value = TestClient.Lobby } } };
            await Ask(search);
            backend.Clock.Turn(2);
            await server.Host();
            var found = (await Ask(search))!.FindGame.ServerGameFound;
            return found.GameId.Value;
        }

        bool IsBusy() => player.BusyUntil > DateTime.UtcNow.AddMinutes(15);

        static Request AskForResult(string id) => new() { GetGameResultForPostCombat = new() { GameId = new() { Value = id } } };

        async Task<Response.Types.Success?> Ask(Request request) => (await session.Answer(
            new() { RequestUncompressed = new() { RequestId = "request", Request = request } }, compress: false))
            .ResponseUncompressed.Response.Success;
    }

    [Fact]
    public async Task WhoNeverSignsInLosesHisConnectionWhateverHeSends()
    {
        await using var backend = new TestBackend(isService: true, settings => settings with
        {
            Clients = settings.Clients! with { TimeToSignIn = TimeSpan.FromSeconds(1) },
        });
        using var peer = new TcpClient("localhost", backend.Host.ClientPort);
        await using var stranger = new SslStream(peer.GetStream(), false, (_, _, _, _) => true);
        await stranger.AuthenticateAsClientAsync("localhost");
        var gateway = backend.Host.Services.GetRequiredService<ClientGateway>();
        Waiting.Until(() => gateway.ConnectionCount == 1);
        await Waiting.UntilAsync(() => gateway.ConnectionCount == 0, () =>
        {
            try
            {
                stranger.Write(FramedConnection.KeepAlive);
            }
            catch (IOException)
            {
                // Thrown out.
            }
        });
    }

    [Fact]
    public async Task WhoConfusesTheMatchmakerKeepsNobodyFromPlaying()
    {
        await using var backend = new TestBackend();
        using var hostile = backend.Connect();
        using var honest = backend.Connect();
        await hostile.SignIn();
        await honest.SignIn();
        var attributes = new DetachedBundle { ["map"] = 7 }.ToReadonly();
        var refusal = await Assert.ThrowsAnyAsync<Exception>(() =>
            hostile.Api.FindGameAsync(new Nexarch.Domain.Model.LobbyId(TestClient.Lobby), attributes));
        Assert.Contains("No match can be found", refusal.Message);
        Assert.IsType<LocalGameFoundResult>(await honest.FindGame());
    }

    [Fact]
    public async Task WhoAsksMuchAndIsGoneBeforeTheAnswersLeavesNoConnectionBehind()
    {
        await using var backend = new TestBackend(isService: true);
        for (var number = 0; number < 10; number++)
        {
            using var peer = new TcpClient("localhost", backend.Host.ClientPort) { LingerState = new(true, 0) };
            await using var encrypted = new SslStream(peer.GetStream(), false, (_, _, _, _) => true);
            await encrypted.AuthenticateAsClientAsync("localhost");
            await WriteFrame(encrypted, Ask(new() { Auth = new() }));
            await encrypted.ReadAtLeastAsync(new byte[64 * 1024], 100);
            using var all = new MemoryStream();
            for (var request = 0; request < 25; request++) await WriteFrame(all, Ask(new() { GetPlayer = new() }));

            await encrypted.WriteAsync(all.ToArray());
            peer.Client.Close();
        }

        var gateway = backend.Host.Services.GetRequiredService<ClientGateway>();
        await Waiting.UntilAsync(() => gateway.ConnectionCount == 0);

        static byte[] Ask(Request request) =>
            new ClientToServer { RequestUncompressed = new() { RequestId = "x", Request = request } }.ToByteArray();
    }

    private static (TurnedClock Clock, Shares Shares) Open(ClientLink? link = null)
    {
        var clock = new TurnedClock();
        return (clock, new(link ?? new(IPAddress.Loopback, 0, null!), clock));
    }

    private static Guest Connect(Shares shares) => shares.TryEnter(IPAddress.Loopback, () => { }, default)!;

    private static async Task WriteFrame(Stream stream, byte[] payload)
    {
        var header = new byte[4];
        System.Buffers.Binary.BinaryPrimitives.WriteInt32BigEndian(header, payload.Length);
        await stream.WriteAsync(header);
        await stream.WriteAsync(payload);
    }

    /// <summary>Small on the wire, many objects in memory.</summary>
    private static byte[] Bomb(int size)
    {
        var entries = new GetCatalogPartsRequest();
        for (var i = 0; i < size / 2; i++) entries.Known.Add(new GetCatalogPartsRequest.Types.Part());

        var (length, bytes) = Envelopes.Compress(new RequestEnvelope { RequestId = "x", Request = new() { GetCatalogParts = entries } });
        return new ClientToServer { RequestCompressed = new() { UncompressedSize = length, Bytes = bytes } }.ToByteArray();
    }
}
