/*
 * Tests GatewayApi without a network: the class is the IGatewayClient behind the api, so HandleF
 * records each request in _request and returns the prepared _response. Two theories cover the text
 * of requests and the mapping of error codes; the other tests call Answer, run a request and check
 * the model objects that come back. The private Task and Failure methods turn the api's futures
 * into something that can be awaited. Message objects stay shared with the pending answer, so
 * tests can edit them between calls without calling Answer again. _meanwhile lets one test run a
 * second request inside the first.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Nexarch.Common;
using Nexarch.Common.Threading;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Domain.Model.Matchmaking.Exceptions;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Domain.Model.Squads;
using Nexarch.Domain.Model.Squads.Events;
using Nexarch.Domain.Model.Squads.Exceptions;
using Nexarch.Gateway.Client;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Nexarch.Gateways;
using Nexarch.Infrastructure;
using Nexarch.Sandbox;
using Nexarch.Serialization;
using Nexarch.Tests.Domain;
using FactorType = Nexarch.Gateway.Protocol.FactorRefs.Types.FactorType;
using Option = Nexarch.Common.Option;
using Proto = Nexarch.Gateway.Protocol;

namespace Nexarch.Tests.Gateways;

/// <summary>What a client's requests hold, and what it reads from the answers.</summary>
public class GatewayApiTests : IGatewayClient
{
    /// <summary>
    /// Its kind must be UTC, because protobuf's ToTimestamp throws for any other.
    /// </summary>
    private static readonly DateTime Now = new(2030, 1, 2, 3, 4, 5, DateTimeKind.Utc);
    /// <summary>
    /// Player is built from Snapshot and AttributesDto from Attributes, so each source must stay
    /// above its message: static fields are initialised in textual order.
    /// </summary>
    private static readonly PlayerSnapshot Snapshot = TestPlayers.Create().CreateSnapshot();
    private static readonly Proto.Player Player = new() { Data = ByteString.CopyFrom(Serializer.PlayerToBytes(Snapshot)) };
    private static readonly IReadonlyBundle Attributes = new DetachedBundle { ["a"] = 1 }.ToReadonly();
    private static readonly Proto.Bundle AttributesDto = new() { Data = ByteString.CopyFrom(Serializer.BundleToBytes(Attributes)) };

    private readonly GatewayApi _api;
    private Proto.Request? _request;
    /// <summary>
    /// Holds neither success nor error at first. The Requests cases can leave it so, since they
    /// look only at what is sent; reading it makes a future fail.
    /// </summary>
    private Proto.Response _response = new();

    /// <summary>Happens while the next request is on its way.</summary>
    private Action? _meanwhile;

    public GatewayApiTests() => _api = new GatewayApi(this, new TestJsonSerializer());

    /// <summary>
    /// Protobuf leaves default values out of its JSON, so an empty message shows as { }: the
    /// initial catalog version is sent as a version without a value, an empty list of known parts
    /// not at all. The shared ReadonlyBundle.Empty is dropped from the create request, while a
    /// separately built empty bundle is sent by the join as "attributes": { }. {{AttributesDto}}
    /// inserts the serialised bundle's own JSON, so its bytes need not be spelled out. "G" goes out
    /// as "g", but ticket "T" keeps its case.
    /// </summary>
    public static TheoryData<string, Action<GatewayApi>> Requests => new()
    {
        { """{ "getCurrentTime": { } }""", api => api.GetCurrentTimeF() },
        { """{ "auth": { "factors": { }, "parameters": { } } }""", api => api.AuthF(new(), null, null, false) },
        { """{ "getCatalogParts": { } }""", api => api.GetCatalogPartsF([]) },
        {
            """{ "getCatalogParts": { "version": { }, "known": [ { "id": { "value": "main" }, "version": { "value": 3 } } ] } }""",
            api => api.GetCatalogPartsF(CatalogVersion.Initial, [new(CatalogPartId.ValueOf("main"), new(3))])
        },
        { """{ "getPlayer": { } }""", api => api.GetPlayerF() },
        {
            """{ "getGameResultForPostCombat": { "gameId": { "value": "g" } } }""",
            api => api.GetGameResultForPostCombatF(new GameId("G"))
        },
        {
            """
            { "saveGameResult": { "gameId": { "value": "g" }, "statisticsTypeName": "Statistics",
             "statisticsJson": "{\"Kills\":2}" } }
            """.ReplaceLineEndings(""),
            api => api.SaveGameResultF(new GameId("g"), new Dictionary<PlayerId, PlayerSnapshot>(), new Statistics(2))
        },
        {
            """
            { "executeCommand": { "transactionId": "t", "command": { "custom": { "typeFullName": "Nexarch.Tests.Gateways.Rename",
             "json": "{\"Name\":\"Bo\"}" } } } }
            """.ReplaceLineEndings(""),
            api => api.ExecuteF(new Rename("Bo"), new TransactionId("t"))
        },
        { """{ "getCatalogUpdates": { "version": 7 } }""", api => api.GetCatalogUpdatesF(new(7)) },
        { """{ "getNews": { } }""", api => api.GetNewsF(null) },
        {
            $$"""{ "findGame": { "lobbyId": { "value": "duo" }, "attributes": {{AttributesDto}} } }""",
            api => api.FindGameF(new LobbyId("duo"), Attributes)
        },
        {
            $$"""{ "findGame": { "attributes": {{AttributesDto}}, "ticketId": "T" } }""",
            api => api.FindGameF(new TicketId("T"), Attributes)
        },
        { """{ "cancelFindGame": { } }""", api => api.CancelFindGameF() },
        { """{ "createAndJoinSquad": { "lobbyId": "duo" } }""", api => api.CreateAndJoinSquadF(new("duo"), ReadonlyBundle.Empty) },
        {
            """{ "joinSquad": { "squadId": "s", "lobbyId": "duo", "attributes": { } } }""",
            api => api.JoinSquadF(new("s"), new("duo"), new ReadonlyBundle(new Dictionary<BundlePath, BundleValue>(), false))
        },
        { """{ "getSquad": { "squadId": "s" } }""", api => api.GetSquadF(new("s")) },
        { """{ "leaveSquad": { "squadId": "s" } }""", api => api.LeaveSquadF(new("s")) },
        { """{ "createSquadMatchmakingTicket": { "squadId": "s" } }""", api => api.CreateSquadMatchmakingTicketF(new("s")) },
        {
            """{ "getSquadEvents": { "squadId": "s", "clientSideSquadVersion": 4 } }""", api => api.GetSquadEventsF(new("s"), 4)
        },
    };

    /// <summary>
    /// The columns are code, message, exception text, expected type and expected message. Null in
    /// the last one means that the server's message is dropped and the type's own default text is
    /// used. ServerException prefers the exception text and falls back to the message: "m" with "e"
    /// gives "e", "m" with an empty text gives "m". PlayerNotFoundException reads "m" although "e"
    /// is there.
    /// </summary>
    public static TheoryData<int, string, string, System.Type, string?> Errors => new()
    {
        { 1001, "m", "", typeof(SquadCreationOnCooldownException), null },
        { 1006, "m", "", typeof(InvalidSquadVersionException), "m" },
        { 1007, "m", "", typeof(MatchmakingTicketNotFound), null },
        { ErrorCodes.PlayerNotFound, "m", "e", typeof(PlayerNotFoundException), "m" },
        { 99001, "m", "e", typeof(PurchaseVerificationException), "m" },
        { ErrorCodes.NotAuthenticated, "m", "e", typeof(ServerException), "e" },
        { 0, "m", "", typeof(ServerException), "m" },
    };

    Future<Proto.Response> IGatewayClient.HandleF(RequestId requestId, Proto.Request request, TimeSpan timeout)
    {
        Assert.Equal(TimeSpan.FromSeconds(30), timeout);
        _request = request;
        // Taken before _meanwhile runs, so a nested request that replaces _response does not
        // change the answer to this one.
        var answer = _response;
        // The exchange clears the field before the call, so the action runs once and a request
        // made from inside it does not start it again.
        Interlocked.Exchange(ref _meanwhile, null)?.Invoke();
        return Future.Success(answer);
    }

    [Theory]
    [MemberData(nameof(Requests))]
    public void RequestsHoldWhatTheBackendExpects(string text, Action<GatewayApi> ask)
    {
        // The returned futures are not awaited: the request is recorded during the call itself,
        // and how the empty answer is read does not matter here.
        ask(_api);
        Assert.Equal(text, _request!.ToString());
    }

    [Theory]
    [MemberData(nameof(Errors))]
    public async Task ErrorsBecomeExceptions(int code, string message, string exception, System.Type type, string? expected)
    {
        _response = new() { Error = new() { Code = code, Message = message, Exception = exception } };
        var error = await Record.ExceptionAsync(() => _api.LeaveSquadAsync(new("s")));
        Assert.IsType(type, error);
        // The instance is created only when expected is null, so only those types need a
        // parameterless constructor.
        Assert.Equal(expected ?? ((Exception)Activator.CreateInstance(type)!).Message, error.Message);
        if ((error as ServerException ?? error.InnerException as ServerException) is { } cause) Assert.Equal(code, cause.ErrorCode);
    }

    [Fact]
    public async Task ASignInTellsThePlayerAndTheFactorsThatCounted()
    {
        var sent = new Factors
        {
            InstallToken = Option.Some(new InstallToken("old")), GoogleOAuthCode = Option.Some(new GoogleOAuthCode("code")),
        };
        var answer = new Proto.AuthResponse.Types.Authenticated
        {
            Id = new() { Value = "p1" },
            Snapshot = Player,
            SnapshotVersion = new() { Value = 4 },
            Used = new() { Types_ = { FactorType.GoogleIdToken, FactorType.GameCenterAuthData } },
            Unused = new() { InstallToken = new() { Value = "new" }, GameCenterId = true },
            Transaction = new() { VersionBeforeExecution = 3, VersionAfterExecution = 4, Events = new(), ExecutedAt = Now.ToTimestamp() },
        };
        Answer(new() { Auth = new() { Authenticated = answer } });
        var result = Assert.IsType<AuthResult.Authenticated>(await Task(_api.AuthF(sent, Attributes, null, false)));
        Assert.Equal(AttributesDto, _request!.Auth.Parameters);
        Assert.Equal(("p1", 4), (result.PlayerId.Value, result.PlayerVersion.Value));
        TestPlayers.AssertEqual(Snapshot, result.PlayerSnapshot);
        Assert.Equal((3, 4, Now), Summary(result.Transaction));
        // The transaction message has no attributes, which reads as the shared empty bundle and
        // not as null.
        Assert.Same(ReadonlyBundle.Empty, result.Transaction.Attributes);
        // The answer names GoogleIdToken as used, but the client sent a GoogleOAuthCode, so it is
        // the code that is reported as used.
        Assert.Equal("code", result.Used.GoogleOAuthCode.Value.Value);
        // A used factor must be both sent and named: InstallToken was sent but not named,
        // GameCenterAuthData named but not sent, so both are empty.
        Assert.True(result.Used.InstallToken.IsEmpty && result.Used.GameCenterAuthData.IsEmpty);
        // Unused factors come from the answer: the token is the server's "new", not the "old" one
        // that was sent.
        Assert.Equal(("new", false, true), (result.Unused.InstallToken.Value.Value, result.Unused.GoogleId, result.Unused.GameCenterId));

        // Still the message inside the pending answer, so the next call meets an authenticated
        // player without a transaction and its future fails.
        answer.Transaction = null;
        Assert.StartsWith("New version of nexarch", await Failure(_api.AuthF(sent, null, null, false)));

        Answer(new() { Auth = new() { BadFactors = new() { Invalid = new(), Expired = new() { Types_ = { FactorType.InstallToken } } } } });
        var refused = Assert.IsType<AuthResult.BadFactors>(await Task(_api.AuthF(sent, null, null, false)));
        // The expired token is matched to the one that was sent, and its printed form hides the
        // value as ***.
        Assert.Equal(("None()", "Some(InstallToken:Value=***)"), ($"{refused.Invalid.InstallToken}", $"{refused.Expired.InstallToken}"));

        Answer(new() { Auth = new() { BadFactors = new() { Invalid = new(), Expired = new() { Types_ = { FactorType.Unknown } } } } });
        Assert.Equal("Unsupported factor type: Unknown", await Failure(_api.AuthF(sent, null, null, false)));

        var option = new Proto.AuthResponse.Types.Ambiguous.Types.PlayerOption
        {
            Id = new() { Value = "p2" }, Snapshot = Player, Used = new(), Unused = new(),
        };
        Answer(new() { Auth = new() { Ambiguous = new() { Options = { option } } } });
        var ambiguous = Assert.IsType<AuthResult.Ambiguous>(await Task(_api.AuthF(sent, null, null, false)));
        Assert.Equal("p2", Assert.Single(ambiguous.Players).PlayerId.Value);

        // The code is still set, so both Google factors are now present. This is refused in the
        // call itself, before there is a future, hence Assert.Throws without awaiting.
        sent.GoogleIdToken = Option.Some(new GoogleIdToken("id"));
        Assert.Throws<UnmetConditionException>(() => _api.AuthF(sent, null, null, false));
    }

    [Fact]
    public async Task AFoundGameIsOnAServerOrLocal()
    {
        // InProgress, ServerGameFound and LocalGameFound share one protobuf oneof: setting one
        // clears the one before. So found is answered once and then only changed.
        var found = new Proto.FindGameResponse { InProgress = new() { TimeTillExpiration = new() { Seconds = 9 } } };
        Answer(new() { FindGame = found });
        Assert.Equal(new InProgressResult(TimeSpan.FromSeconds(9)), await _api.FindGameAsync(new LobbyId("duo"), Attributes));

        found.ServerGameFound = new()
        {
            GameId = new() { Value = "G1" }, GameServer = new() { Host = "h", Port = 7777 }, CatalogVersion = new() { Value = 2 },
        };
        Assert.Equal(
            new ServerGameFoundResult(new GameId("g1"), new HostAndPort("h", 7777), new(2)),
            await _api.FindGameAsync(new TicketId("t"), Attributes));

        var player = new Proto.PlayerMember { Id = new() { Value = "p" }, Player = Player, Attributes = AttributesDto, TicketId = "T" };
        var bot = new Proto.BotMember { Id = new() { Value = "bot:1" }, Player = Player, Attributes = new() };
        Proto.Member[] line = [new() { Player = player }, new() { Bot = bot }];
        var team = new Proto.Team { Id = new() { Value = "a" }, Members = { line } };
        found.LocalGameFound = new()
        {
            Id = new() { Value = "g2" }, Attributes = AttributesDto, CatalogVersion = new() { Value = 2 }, Teams = { team },
        };
        var local = Assert.IsType<LocalGameFoundResult>(await _api.FindGameAsync(new TicketId("t"), Attributes));
        var members = Assert.Single(local.Teams).Members;
        Assert.Equal(["p Some(T)", "bot:1 None()"], members.Select(member => $"{member.Id} {member.TicketId}"));
        Assert.Equal(Attributes, members[0].Attributes);

        // The result is already read, yet the new member shows, because Teams converts the
        // messages again when it is enumerated. That is why ToList throws and FindGameAsync did
        // not.
        team.Members.Add(new Proto.Member());
        Assert.Equal("Unsupported member: { }", Assert.Throws<ArgumentException>(() => local.Teams.ToList()).Message);

        found.ClearResponse();
        Assert.Equal("Unsupported response: { }", await Failure(_api.FindGameF(new TicketId("t"), Attributes)));
    }

    [Fact]
    public async Task OperationsOnThePlayerTellWhatTheyChanged()
    {
        var version = new Proto.PlayerDataVersion { Value = 5 };
        Answer(new()
        {
            ExecuteCommand = new()
            {
                BeforeExecution = version,
                AfterExecution = version,
                Events = new(),
                ExecutedAt = Now.ToTimestamp(),
                Attributes = AttributesDto,
            },
        });
        var transaction = await Task(_api.ExecuteF(new Rename("Bo"), new("t")));
        Assert.Equal((5, 5, Now), Summary(transaction));
        Assert.Equal(Attributes, transaction.Attributes);

        Answer(new()
        {
            HandleReceipt = new()
            {
                Purchases =
                {
                    new Proto.HandleReceiptResponse.Types.Purchase
                    {
                        Id = new() { Value = "1" },
                        ProductId = new() { Value = "gems" },
                        Transaction = new()
                        {
                            BeforeExecution = version, AfterExecution = version, Events = new(), ExecutedAt = Now.ToTimestamp(),
                        },
                    },
                },
            },
        });
        var receipt = await Task(_api.HandleReceiptF(new EngineJsonReceipt("{}"), null));
        Assert.Equal("{}", _request!.HandleReceipt.Receipt.EngineJson);
        // The extra payload given is null, yet the request holds a message for it.
        Assert.NotNull(_request.HandleReceipt.Receipt.ExtraPayload);
        Assert.Equal(ProductId.ValueOf("gems"), Assert.Single(receipt.Purchases).ProductId);

        // Saving a result is answered with the GetGameResultForPostCombat message, so this is the
        // answer that SaveGameResultF reads.
        Answer(new()
        {
            GetGameResultForPostCombat = new()
            {
                BeforeExecution = version,
                AfterExecution = version,
                Events = new(),
                ExecutedAt = Now.ToTimestamp(),
                Results = new()
                {
                    Participants =
                    {
                        new Proto.PlayerGameResults
                        {
                            PlayerId = new() { Value = "p" }, PlayerSnapshot = Player, PlayerScoreline = new() { Data = AttributesDto },
                        },
                    },
                },
            },
        });
        var participants = new Dictionary<PlayerId, PlayerSnapshot> { [new("p")] = Snapshot };
        var saved = await Task(_api.SaveGameResultF(new("g"), participants, new Statistics(1)));
        Assert.Equal(Player.Data, Assert.Single(_request!.SaveGameResult.Participants).Data);
        Assert.Equal(Attributes, Assert.Single(saved.GameResult.Participants).Scoreline.Data);

        Answer(new() { GetPlayer = new() { Version = version, Snapshot = Player } });
        var player = await Task(_api.GetPlayerF());
        Assert.Equal(5, player.Version.Value);
        TestPlayers.AssertEqual(Snapshot, player.Snapshot);
    }

    [Fact]
    public async Task PollsThatAreAnsweredOutOfStepListNobodyTwice()
    {
        // The sandbox starts at version 3 with no players. The first poll takes the answer with
        // version 4, and while it is on its way a second poll brings the squad to version 5, with
        // the same join and a ticket. When version 4 then arrives it no longer fits, so the first
        // poll must throw, and the player must be listed once.
        var squad = new SquadSandbox(_api, new("s"), new(3, new SquadSnapshot(Now, new("p"), new("duo"), [])));
        var joined = new PlayerJoined(new("p"), new(Snapshot, PlayerDataVersion.Initial), Now, ReadonlyBundle.Empty);
        Tell(4, joined);
        _meanwhile = () =>
        {
            Tell(5, joined, new MatchmakingTicketCreated(new("t")));
            // Waiting here lets the second poll finish before the first one gets its answer;
            // _meanwhile is already cleared, so it does not nest further.
            squad.ServiceAsync().Wait();
        };
        await Assert.ThrowsAsync<InvalidSquadVersionException>(squad.ServiceAsync);
        Assert.Single(squad.Snapshot.Players);

        void Tell(int version, params ISquadEvent[] events) => Answer(new()
        {
            GetSquadEvents = new() { Version = version, Events = ByteString.CopyFrom(Serializer.SquadEventsToBytes(events)) },
        });
    }

    [Fact]
    public async Task SquadsComeWithTheirVersion()
    {
        var squad = new SquadSnapshot(Now, new("p"), new("duo"), []);
        var bytes = ByteString.CopyFrom(Serializer.SquadSnapshotToBytes(squad));
        Answer(new() { CreateAndJoinSquad = new() { SquadId = "S", SquadSnapshotVersion = 3, SquadSnapshot = bytes } });
        var created = await _api.CreateAndJoinSquadAsync(new("duo"), Attributes);
        // "S" is read as "s", so squad ids are lower-cased too; the ticket id below keeps its
        // capital.
        Assert.Equal(("s", 3, "duo"), (created.SquadId.Value, created.Squad.Version, created.Squad.Snapshot.LobbyId.Value));
        Assert.Equal(AttributesDto, _request!.CreateAndJoinSquad.Attributes);

        Answer(new() { JoinSquad = new() { SquadSnapshotVersion = 4, SquadSnapshot = bytes } });
        Assert.Equal(4, (await _api.JoinSquadAsync(new("s"), new("duo"), null)).Version);
        Answer(new() { GetSquad = new() { SquadSnapshotVersion = 5, SquadSnapshot = bytes } });
        Assert.Equal(5, (await _api.GetSquadAsync(new("s"))).Version);
        Answer(new() { CreateSquadMatchmakingTicket = new() { TicketId = "Ticket" } });
        Assert.Equal("Ticket", (await _api.CreateSquadMatchmakingTicketAsync(new("s"))).Value);

        var events = Serializer.SquadEventsToBytes([new PlayerLeft(new("p"))]);
        Answer(new() { GetSquadEvents = new() { Version = 7, Events = ByteString.CopyFrom(events) } });
        var news = await _api.GetSquadEventsAsync(new("s"), 6);
        Assert.Equal(7, news.Version);
        Assert.Equal([new PlayerLeft(new("p"))], news.Events);
        // Without event bytes the shared Empty result is returned, which Assert.Same checks by
        // reference.
        Answer(new() { GetSquadEvents = new() { Version = 7 } });
        Assert.Same(GetSquadEventsResult.Empty, await _api.GetSquadEventsAsync(new("s"), 7));
    }

    [Fact]
    public async Task CatalogNewsAndTimeAreRead()
    {
        var data = new Proto.CatalogData { Data = ByteString.CopyFrom(Serializer.CatalogToBytes(TestCatalog.Instance)) };
        // A part marked as deleted still carries its data, and both must be readable.
        var part = new Proto.GetCatalogPartsResponse.Types.Part
        {
            Id = new() { Value = "Main" }, Version = new() { Value = 3 }, Data = data, Deleted = true,
        };
        Answer(new() { GetCatalogParts = new() { Parts = { part } } });
        var read = Assert.Single(await Task(_api.GetCatalogPartsF([])));
        Assert.Equal(("main", 3, true), (read.Id.Value, read.Version.Value, read.Deleted));
        Assert.True(read.FindItemBlueprint(TestCatalog.Sword).IsExists);

        // The id comes back lower-cased, while the link must keep its capital letter.
        var external = new Proto.GetCatalogUpdatesResponse.Types.CatalogPartExternal { Id = "Main", Version = 4, Link = "https://x/Y" };
        Answer(new() { GetCatalogUpdates = new() { Parts = { external } } });
        Assert.Equal(
            [new CatalogPartExternal(CatalogPartId.ValueOf("main"), new(4), "https://x/Y")], await Task(_api.GetCatalogUpdatesF(new(3))));

        Answer(new() { GetNews = new() { News = { new Proto.GetNewsResponse.Types.NewsItem { Id = "n", Attributes = AttributesDto } } } });
        Assert.Equal(Attributes, Assert.Single(await _api.GetNews(new("en"))).Attributes);

        Answer(new() { GetCurrentTime = new() { CurrentTime = Now.ToTimestamp() } });
        Assert.Equal(new DateTimeOffset(Now), await Task(_api.GetCurrentTimeF()));
    }

    [Fact]
    public async Task WhatCantBeAskedOrReadFailsTheFuture()
    {
        // The first answer is neither success nor error; the second is a success of another kind
        // than the one asked for. Each has its own message.
        Assert.Equal("Unsupported response (response={ })", await Failure(_api.GetPlayerF()));
        Answer(new() { KeepAlive = new() });
        Assert.Equal("A message lacks its GetPlayerResponse.", await Failure(_api.GetPlayerF()));

        // A receipt of an unsupported type must fail through the future, not by throwing from the
        // call, and nothing may be sent.
        _request = null;
        Assert.NotEmpty(await Failure(_api.HandleReceiptF(new OtherReceipt(), null)));
        Assert.Null(_request);
    }

    /// <summary>
    /// Turns a future into a task through the thread pool executor, so that await gives its value
    /// or throws its error.
    /// </summary>
    private static Task<T> Task<T>(Future<T> future) => future.ToTask(Execute.OnSystemThreadPool);

    /// <summary>
    /// Fails the test itself when the future succeeds; accepts an exception of any type, since
    /// callers look only at the message.
    /// </summary>
    private static async Task<string> Failure<T>(Future<T> future) => (await Assert.ThrowsAnyAsync<Exception>(() => Task(future))).Message;

    private static (int Before, int After, DateTime Time) Summary(Transaction transaction) =>
        (transaction.VersionBeforeExecution.Value, transaction.VersionAfterExecution.Value, transaction.CreatedAt);

    private void Answer(Proto.Response.Types.Success success) => _response = new() { Success = success };

    private sealed class OtherReceipt : IReceipt;
}

/// <summary>
/// The request carries the full type name, Nexarch.Tests.Gateways.Rename, as the custom command's
/// type, so moving this record into the test class or another namespace changes the text that the
/// Requests case expects.
/// </summary>
internal sealed record Rename(string Name) : ICommand;

/// <summary>
/// Both gateway test classes send it as game statistics; its short name and the property name Kills
/// appear in the requests they expect.
/// </summary>
internal sealed record Statistics(int Kills);
