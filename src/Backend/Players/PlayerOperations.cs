using System.Data.Common;
using System.Text.Json;
using Backend.Matches;
using Backend.Squads;
using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Gateway.Protocol;
using Nexarch.Gateways;
using Nexarch.Infrastructure;
using Nexarch.Persistence;
using Nexarch.Persistence.Sql;
using Nexarch.Sandbox;
using static Nexarch.Gateway.Protocol.Response.Types;
using ICommand = Nexarch.Sandbox.ICommand;
using Serializer = Nexarch.Serialization.Serializer;

namespace Backend.Players;

/// <summary>Turns a request about one player into an operation of the engine, and what comes of it into the answer.</summary>
public sealed class PlayerOperations(Engine engine, Receipts receipts, SqlStorage storage, Protection protection, BackendSettings settings)
{
    /// <summary>How often an operation starts anew after somebody else changed the player meanwhile.</summary>
    private const int Tries = 5;

    /// <summary>From the first failure on: who was frozen for a while learns only then that the server has cut him off.</summary>
    private const int DatabasePatienceMs = 10_000;

    private static readonly ILog Log = LastingLog.Of<PlayerOperations>();

    private readonly Dictionary<string, Type> _commands =
        engine.RegisteredCommands.ToDictionary(command => command.FullName!, StringComparer.Ordinal);

    public Response Answer(PlayerState player, Request request)
    {
        try
        {
            return new() { Success = Repeat(() => Execute(player, request)) };
        }
        catch (Exception error)
        {
            return new() { Error = ClientErrors.Describe(error, request) };
        }
    }

    /// <summary>Task and time make the transaction's id, so that a task which two processes find due runs once.</summary>
    public bool RunTask(PlayerState player, TaskId taskId, long dueAt)
    {
        try
        {
            Repeat(() => engine.ExecuteBackgroundTask(
                player, OperationSource.Job, new TransactionId($"task:{taskId}:{dueAt}"), taskId));
            return true;
        }
        catch (TaskNotFoundException)
        {
            return false;
        }
    }

    /// <summary>What a match server counted. Whoever reports what can't be read need not try again.</summary>
    public IGameStatistics ReadStatistics(string type, string json)
    {
        try
        {
            return (IGameStatistics)GatewayJson.Instance.Deserialize(json, engine.FindFinishedGameStatisticsTypeByName(type)
                .GetOrThrow(() => new InvalidRequestException($"Unknown statistics '{type}'")));
        }
        catch (JsonException error)
        {
            throw new InvalidRequestException($"These are no statistics: {error.Message}");
        }
    }

    public bool SaveGameResult(PlayerState player, byte[] game, string statisticsType, string statisticsJson)
    {
        var statistics = ReadStatistics(statisticsType, statisticsJson);
        var record = GameRecord.Parser.ParseFrom(game);
        // Since the match was found, another one may have paid him.
        var own = engine.IsBot(player.PlayerId) ? null : Read(player).Player;
        var participants = record.Participants()
            .Select(participant => (Id: new PlayerId(participant.Id.Value), participant.Data))
            .Where(participant => statistics.TellsOf(participant.Id))
            .Select(participant => KeyValuePair.Create(
                participant.Id,
                (participant.Id == player.PlayerId ? own : null) ?? Serializer.PlayerFromBytes(participant.Data.ToByteArray())));
        var finished = (IFinishedGame)Activator.CreateInstance(
            typeof(FinishedGame<>).MakeGenericType(statistics.GetType()), new GameId(record.Id.Value), participants, statistics)!;
        Repeat(() => engine.HandleFinishedGameResults(player, OperationSource.GameServerApi, RequestId.Generate(), finished));
        return true;
    }

    /// <summary>What the matchmaker has to know. What the game says of a player counts more than what the client does.</summary>
    public GameProto.PlayerMember Introduce(PlayerState player, FindGameRequest request)
    {
        var info = Repeat(() => engine.GetMatchmakingInfo(player));
        var ticket = request.TicketId.Length == 0 ? default : Option.Some(new TicketId(ClientLimits.Id(request.TicketId)));
        return CreateMatchable(new(player.PlayerId, ticket, info.Player, info.Data), ClientLimits.Read(request.Attributes)).ToDto();
    }

    /// <summary>Which match this is for the player, as the match server reports it.</summary>
    public int CountMatch(PlayerId player) => Repeat(() => engine.TrackMatchedGame(new PlayerState(new PlayerSession(player))));

    /// <summary>The player as an encoded snapshot with its version, without what is nobody else's business.</summary>
    public SquadPlayer DescribeForOthers(PlayerState player)
    {
        var result = Read(player);
        return new(Serializer.PlayerToBytes(result.Player.ForOthers(settings.Game)), result.Transaction.VersionAfterExecution.Value);
    }

    /// <summary>
    /// Clients say things about themselves that the rules may choke on. In the queue that would keep everybody from playing.
    /// </summary>
    private GameMemberPlayer CreateMatchable(GameMemberPlayer member, IReadonlyBundle said)
    {
        if (settings.Game.Matchmaker is not { } matchmaker) return Add(said);
        var catalog = storage.Catalog.GetLatest();
        try
        {
            var matchable = Add(matchmaker.Heed(said));
            matchmaker.Check(catalog, matchable);
            return matchable;
        }
        catch (Exception error)
        {
            Log.Warn($"A player can't be matched (player_id={member.Id}): {LogQuote.Of(error.Message)}");
            throw new InvalidRequestException("No match can be found with these attributes.");
        }

        GameMemberPlayer Add(IReadonlyBundle heeded) =>
            new(member.Id, member.TicketId, member.Snapshot, new MergedAttributes(heeded, member.Attributes));
    }

    /// <summary>Starts anew after somebody else was faster, or the database was away for a moment: nothing is stored twice.</summary>
    internal static T Repeat<T>(Func<T> operation)
    {
        long? failedAt = null;
        for (var tries = 1; ; tries++)
        {
            try
            {
                return operation();
            }
            catch (OptimisticLockException) when (tries < Tries)
            {
                // The engine has forgotten the player, and loads what the other operation made of them.
            }
            catch (DbException error) when (error.IsTransient
                && Environment.TickCount64 - (failedAt ??= Environment.TickCount64) < DatabasePatienceMs)
            {
                Thread.Sleep(100);
            }
        }
    }

    private GetPlayerResult Read(PlayerState player) =>
        Repeat(() => engine.GetPlayerWithTriggersAvoiding(player, OperationSource.Matchmaking));

    private Success Execute(PlayerState player, Request request) => request.PayloadCase switch
    {
        Request.PayloadOneofCase.Auth => new() { Auth = SignIn(player, request.Auth) },
        Request.PayloadOneofCase.GetPlayer => new() { GetPlayer = GetPlayer(player) },
        Request.PayloadOneofCase.ExecuteCommand => new() { ExecuteCommand = ExecuteCommand(player, request.ExecuteCommand) },
        Request.PayloadOneofCase.FindEvents => new() { FindEvents = FindEvents(player, request.FindEvents) },
        Request.PayloadOneofCase.GetNews => new() { GetNews = GetNews(player, request.GetNews) },
        Request.PayloadOneofCase.GetGameResultForPostCombat =>
            new() { GetGameResultForPostCombat = GetGameResult(player, request.GetGameResultForPostCombat) },
        Request.PayloadOneofCase.HandleReceipt => new() { HandleReceipt = receipts.Handle(player, request.HandleReceipt) },
        _ => throw new InvalidRequestException($"Unsupported request '{request.PayloadCase}'"),
    };

    private AuthResponse SignIn(PlayerState player, AuthRequest request)
    {
        var result = engine.GetOrCreatePlayer(
            player,
            OperationSource.ClientApi,
            RequestId.Generate(),
            TransactionId.Generate(),
            ClientLimits.Read(request.Parameters),
            ClientLimits.Read(request.ProfileAttributes),
            isAuthServiceRequest: true);
        return new()
        {
            Authenticated = new()
            {
                Id = new() { Value = player.PlayerId.Value },
                Snapshot = result.Player.ToDto(),
                SnapshotVersion = result.Transaction.VersionAfterExecution.ToDto(),
                Transaction = new()
                {
                    VersionBeforeExecution = result.Transaction.VersionBeforeExecution.Value,
                    VersionAfterExecution = result.Transaction.VersionAfterExecution.Value,
                    Events = result.Transaction.Events.ToDto(),
                    ExecutedAt = result.Transaction.CreatedAt.ToDto(),
                    Attributes = result.Transaction.Attributes.ToDto(),
                },
            },
        };
    }

    private GetPlayerResponse GetPlayer(PlayerState player)
    {
        var result = engine.GetOrCreatePlayer(
            player,
            OperationSource.ClientApi,
            RequestId.Generate(),
            TransactionId.Generate(),
            ReadonlyBundle.Empty,
            Nexarch.Protocol.ProfileAttributes.Empty,
            isAuthServiceRequest: false);
        return new() { Snapshot = result.Player.ToDto(), Version = result.Transaction.VersionAfterExecution.ToDto() };
    }

    private ExecuteCommandResponse ExecuteCommand(PlayerState player, ExecuteCommandRequest request)
    {
        var command = ReadCommand(request.Command?.Custom);
        var transaction = engine.Handle(
            player, OperationSource.ClientApi, RequestId.Generate(), ClientLimits.TransactionId(request.TransactionId), command);
        if (command is AskOperatorsCommand wish) Take(player, wish);
        return new()
        {
            BeforeExecution = transaction.VersionBeforeExecution.ToDto(),
            AfterExecution = transaction.VersionAfterExecution.ToDto(),
            Events = transaction.Events.ToDto(),
            ExecutedAt = transaction.CreatedAt.ToDto(),
            Attributes = transaction.Attributes.ToDto(),
        };
    }

    /// <summary>Whoever plays alone has nobody to ask: his account goes at once.</summary>
    private void Take(PlayerState player, AskOperatorsCommand wish)
    {
        if (settings.Clients is null)
        {
            if (wish.Subject == PlayerRequests.DeleteAccount) protection.Protect(player);
        }
        else if (!storage.Requests.Add(new(player.PlayerId, wish.RequestId, DateTime.UtcNow, wish.Subject, wish.Text)))
        {
            throw new InvalidRequestException("The player waits for many answers already.");
        }
    }

    /// <summary>Only commands that have a handler can be named.</summary>
    private ICommand ReadCommand(CustomCommand? command)
    {
        if (command is null || !_commands.TryGetValue(command.TypeFullName, out var type))
            throw new InvalidRequestException("Unknown command");

        ClientLimits.CheckText(command.Json);
        try
        {
            return (ICommand)GatewayJson.Instance.Deserialize(command.Json, type);
        }
        catch (Exception error) when (error is JsonException or NotSupportedException)
        {
            throw new InvalidRequestException($"This is no {type.Name}.");
        }
    }

    /// <summary>Only who took part has a result to begin with. Others' results come with what a screen shows of them.</summary>
    private GetGameResultForPostCombatResponse GetGameResult(PlayerState player, GetGameResultForPostCombatRequest request)
    {
        var id = new GameId(ClientLimits.Id(request.GameId?.Value));
        var own = engine.GetStoredPlayerGameResult(player, OperationSource.ClientApi, id);
        var others = own.Participants.Where(other => other != player.PlayerId).Select(other =>
        {
            var result = engine.GetStoredPlayerGameResult(new PlayerState(new PlayerSession(other)), OperationSource.ClientApi, id);
            return ToDto(other, result.Snapshot.ForOthers(settings.Game), result.Scoreline);
        });
        return new()
        {
            BeforeExecution = own.Transaction.VersionBeforeExecution.ToDto(),
            AfterExecution = own.Transaction.VersionAfterExecution.ToDto(),
            Events = own.Transaction.Events.ToDto(),
            ExecutedAt = own.Transaction.CreatedAt.ToDto(),
            Attributes = own.Transaction.Attributes.ToDto(),
            Results = new() { Participants = { ToDto(player.PlayerId, own.Snapshot, own.Scoreline), others } },
        };

        static PlayerGameResults ToDto(PlayerId id, PlayerSnapshot snapshot, PlayerGameResultScoreline scoreline) => new()
        {
            PlayerId = new() { Value = id.Value },
            PlayerSnapshot = snapshot.ToDto(),
            PlayerScoreline = new() { Data = scoreline.Data.ToDto() },
        };
    }

    private FindEventsResponse FindEvents(PlayerState player, FindEventsRequest request)
    {
        var transactions = engine.FindTransactions(
            player, OperationSource.ClientApi, new(request.From?.Value ?? 0), new(request.To?.Value ?? int.MaxValue));
        return new()
        {
            Transactions =
            {
                transactions.Select(transaction => new FindEventsResponse.Types.Transaction
                {
                    CreatedAt = transaction.CreatedAt.ToDto(),
                    Events = transaction.Events.ToDto(),
                }),
            },
        };
    }

    private GetNewsResponse GetNews(PlayerState player, GetNewsRequest request)
    {
        var locale = request.Locale.Length == 0 ? default : Option.Some(ClientLimits.Locale(request.Locale));
        return new()
        {
            News =
            {
                engine.GetNews(player, locale)
                    .Select(item => new GetNewsResponse.Types.NewsItem { Id = item.Id.Value, Attributes = item.Attributes.ToDto() }),
            },
        };
    }
}
