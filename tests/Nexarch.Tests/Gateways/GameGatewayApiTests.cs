/*
 * Tests GameGatewayApi without a network by acting as its IGameGatewayClient: the test class
 * passes itself to the api, keeps each request in _request and returns whatever _response holds. A
 * test sets the answer first, calls the api, then checks the protobuf request that went out and
 * the model objects read from the answer. The answer stays in place for further calls until it is
 * replaced, and one test edits a message that is already part of it. Error answers and members of
 * an unsupported kind must surface as exceptions.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;
using Nexarch.GameGateway.Client;
using Nexarch.GameGateway.Client.Domain.Model;
using Nexarch.GameGateway.Client.Exceptions;
using Nexarch.Gateways;
using Nexarch.Infrastructure;
using Nexarch.Serialization;
using Nexarch.Tests.Domain;
using Proto = Nexarch.GameGateway.Protocol;

namespace Nexarch.Tests.Gateways;

/// <summary>What a game server's requests hold, and what it reads from the answers.</summary>
public class GameGatewayApiTests : IGameGatewayClient
{
    private static readonly GameHostId Host = new("host");
    private static readonly GameId Game = new("g");
    /// <summary>
    /// Static fields are initialised in textual order, so Snapshot must stay above SnapshotBytes,
    /// which is serialised from it.
    /// </summary>
    private static readonly PlayerSnapshot Snapshot = TestPlayers.Create().CreateSnapshot();
    private static readonly ByteString SnapshotBytes = ByteString.CopyFrom(Serializer.PlayerToBytes(Snapshot));

    private readonly GameGatewayApi _api;
    private Proto.Request? _request;
    /// <summary>
    /// An empty success is enough for calls that return no data, so the Requests cases need not set
    /// an answer.
    /// </summary>
    private Proto.Response _response = new() { Success = new() };

    public GameGatewayApiTests() => _api = new GameGatewayApi(this, new TestJsonSerializer());

    GatewayConnectionState IGameGatewayClient.State => GatewayConnectionState.Connected;

    /// <summary>
    /// The texts are the JSON form that protobuf messages print, compared whole, so an extra or
    /// missing field fails the case. ReplaceLineEndings joins the two-line texts; the space that
    /// starts their second line is the one between the fields. A rejection takes its code and
    /// message from the exception: a plain Exception gives 6001 and its ToString,
    /// "System.Exception: Full", while OldCatalog, an ErrorCodeException, gives its own 77 and
    /// "Old".
    /// </summary>
    public static TheoryData<string, Func<GameGatewayApi, Task>> Requests => new()
    {
        { """{ "cancelHostGames": { "gameHostId": { "value": "host" } } }""", api => api.CancelHostGamesAsync(Host) },
        {
            """{ "acceptGame": { "gameHostId": { "value": "host" }, "gameId": { "value": "g" } } }""",
            api => api.AcceptGameAsync(Host, Game, null)
        },
        {
            """
            { "rejectGame": { "gameHostId": { "value": "host" }, "gameId": { "value": "g" },
             "reason": { "code": 6001, "message": "System.Exception: Full" } } }
            """.ReplaceLineEndings(""),
            api => api.RejectGameAsync(Host, Game, new Exception("Full"))
        },
        {
            """
            { "rejectGame": { "gameHostId": { "value": "host" }, "gameId": { "value": "g" },
             "reason": { "code": 77, "message": "Old" } } }
            """.ReplaceLineEndings(""),
            api => api.RejectGameAsync(Host, Game, new OldCatalog())
        },
        {
            """{ "acceptGameExtension": { "gameId": { "value": "g" }, "extensionId": { "value": "e" } } }""",
            api => api.AcceptGameExtensionAsync(Game, new("e"))
        },
    };

    Task IGameGatewayClient.Connect() => Task.CompletedTask;

    void IGameGatewayClient.Disconnect()
    {
    }

    void IGameGatewayClient.Service()
    {
    }

    /// <summary>
    /// Answers at once with a completed task. The timeout check runs for each request, so a call
    /// made with another timeout than 30 seconds fails here, inside the api call.
    /// </summary>
    Task<Proto.Response> IGameGatewayClient.Handle(RequestId requestId, Proto.Request request, TimeSpan timeout)
    {
        Assert.Equal(TimeSpan.FromSeconds(30), timeout);
        _request = request;
        return Task.FromResult(_response);
    }

    [Theory]
    [MemberData(nameof(Requests))]
    public async Task RequestsHoldWhatTheBackendExpects(string text, Func<GameGatewayApi, Task> ask)
    {
        await ask(_api);
        Assert.Equal(text, _request!.ToString());
    }

    [Fact]
    public async Task OfferedGamesComeWithTheirPlayers()
    {
        var attributes = new DetachedBundle { ["load"] = 0.5 }.ToReadonly();
        var bundle = new Proto.Bundle { Data = ByteString.CopyFrom(Serializer.BundleToBytes(attributes)) };
        var player = new Proto.Player { Id = new() { Value = "P" }, Data = SnapshotBytes };
        var game = new Proto.HostGamesResponse.Types.Game
        {
            Id = new() { Value = "G" },
            LobbyId = new() { Value = "duo" },
            Attributes = bundle,
            CatalogVersion = new() { Value = 3 },
            Teams =
            {
                new Proto.Team
                {
                    Id = new() { Value = "a" },
                    Members =
                    {
                        new Proto.Member { Player = new() { Attributes = bundle, Player = player, TicketId = "T" } },
                        new Proto.Member { Bot = new() { Attributes = bundle, Player = player } },
                    },
                },
            },
        };
        Answer(new() { HostGames = new() { TimeTillExpiration = Duration.FromTimeSpan(TimeSpan.FromSeconds(2)), Games = { game } } });
        var result = await _api.HostGamesAsync(Host, [new("duo"), new("solo")], attributes, new("h", 7777));
        Assert.Equal(["duo", "solo"], _request!.HostGames.LobbyIds.Select(id => id.Value));
        Assert.Equal(bundle, _request.HostGames.Attributes);
        Assert.Equal(new Proto.HostAndPort { Host = "h", Port = 7777 }, _request.HostGames.ClientEndpoint);
        var offered = Assert.Single(result.Games);
        // The server's "G" is read as "g": game ids are lower-cased, whereas player id "P" keeps
        // its case below.
        Assert.Equal(("g", "duo", 3), (offered.Id.Value, offered.LobbyId.Value, offered.CatalogVersion.Value));
        var members = Assert.Single(offered.Teams).Members;
        // A player's ticket "T" becomes Some(T); the bot's message holds none and reads as None().
        Assert.Equal(
            ["GameMemberPlayer P Some(T)", "GameMemberBot P None()"], members.Select(it => $"{it.GetType().Name} {it.Id} {it.TicketId}"));
        TestPlayers.AssertEqual(Snapshot, members[0].Snapshot);

        // The game is still part of the pending answer, so this adds a member that is neither
        // player nor bot to the next response. Its empty JSON form, { }, ends the expected
        // message.
        game.Teams[0].Members.Add(new Proto.Member());
        var error = await Assert.ThrowsAsync<ArgumentException>(() => _api.HostGamesAsync(Host, [], attributes, new("h", 1)));
        Assert.Equal("Unsupported member: { }", error.Message);

        // Code 5004 selects the exception type, and both code and message are carried over to it.
        _response = new() { Error = new() { Code = 5004, Message = "Bad address" } };
        var refused = await Assert.ThrowsAsync<InvalidClientEndpointException>(
            () => _api.HostGamesAsync(Host, [], attributes, new("h", 1)));
        Assert.Equal((5004, "Bad address"), (refused.ErrorCode, refused.Message));
    }

    [Fact]
    public async Task ARunningGameGetsMorePlayers()
    {
        var player = new ExtendableGame.PlayerMember(ReadonlyBundle.Empty, new("P"));
        var bot = new ExtendableGame.BotMember(ReadonlyBundle.Empty);
        var game = new ExtendableGame(
            Game, new("duo"), new(3), ReadonlyBundle.Empty, [new(new("a"), [player, bot])], new("h", 1));
        Answer(new() { ExtendGame = new() { InProgress = new() { TimeTillExpiration = new() { Seconds = 5 } } } });
        Assert.Equal(new ExtendGameResult.InProgress(TimeSpan.FromSeconds(5)), await _api.ExtendGameAsync(game));
        // The bot is sent without an id, and the empty attribute bundles show as { } instead of
        // being left out.
        Assert.Equal(
            """
            [ { "id": { "value": "a" }, "members": [ { "player": { "attributes": { }, "playerId": { "value": "P" } } },
             { "bot": { "attributes": { } } } ] } ]
            """.ReplaceLineEndings(""),
            _request!.ExtendGame.Teams.ToString());

        Answer(new() { ExtendGame = new() { Extension = new() { Id = new() { Value = "E" } } } });
        Assert.Equal("e", Assert.IsType<ExtendGameResult.Extension>(await _api.ExtendGameAsync(game)).GameExtension.Id.Value);

        // Cleared so that the last assertion can prove that an unsupported member stops the call
        // before a request is sent.
        _request = null;
        var strange = new ExtendableGame(
            Game, new("duo"), new(3), ReadonlyBundle.Empty, [new(new("a"), [new Spectator()])], new("h", 1));
        var error = await Assert.ThrowsAsync<ArgumentException>(() => _api.ExtendGameAsync(strange));
        Assert.Equal("Unsupported team member (model=Spectator)", error.Message);
        Assert.Null(_request);
    }

    [Fact]
    public async Task ResultsAndCatalogsTravelWhole()
    {
        await _api.SaveGameResult(Game, new Dictionary<PlayerId, PlayerSnapshot> { [new("P")] = Snapshot }, new Statistics(2));
        var saved = _request!.SaveGameResult;
        // The type goes out under its short name, without the namespace, next to its JSON, so
        // renaming Statistics or Kills changes the request.
        Assert.Equal(("g", "Statistics", "{\"Kills\":2}"), (saved.GameId.Value, saved.StatisticsTypeName, saved.StatisticsJson));
        Assert.Equal(new Proto.Player { Id = new() { Value = "P" }, Data = SnapshotBytes }, Assert.Single(saved.Participants));

        var part = new Proto.GetCatalogPartsResponse.Types.Part
        {
            Id = new() { Value = "main" },
            Version = new() { Value = 3 },
            Data = new() { Data = ByteString.CopyFrom(Serializer.CatalogToBytes(TestCatalog.Instance)) },
        };
        Answer(new() { GetCatalogParts = new() { Parts = { part } } });
        // The client says that it knows version 2 of the part, and the backend answers with
        // version 3 and its whole data.
        var read = Assert.Single(await _api.GetCatalogPartsAsync([new(CatalogPartId.ValueOf("main"), new(2))]));
        Assert.Equal(
            """{ "getCatalogParts": { "known": [ { "id": { "value": "main" }, "version": { "value": 2 } } ] } }""", _request!.ToString());
        Assert.True(read.FindItemBlueprint(TestCatalog.Sword).IsExists);
    }

    private void Answer(Proto.Response.Types.Success success) => _response = new() { Success = success };

    private sealed class OldCatalog : ErrorCodeException
    {
        public override int ErrorCode => 77;

        public override string ToString() => "Old";
    }

    /// <summary>
    /// Implements IMember but is neither PlayerMember nor BotMember; its ToString supplies the name
    /// in the error message.
    /// </summary>
    private sealed class Spectator : ExtendableGame.IMember
    {
        public override string ToString() => "Spectator";
    }
}
