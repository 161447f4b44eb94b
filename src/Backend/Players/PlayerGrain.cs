using Backend.Clients;
using Backend.Matches;
using Backend.Operators;
using Backend.Squads;
using Google.Protobuf;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Squads.Exceptions;
using Nexarch.Gateway.Client;
using Nexarch.Gateway.Protocol;
using Nexarch.Infrastructure;
using Nexarch.Persistence.Sql;
using Orleans.Placement;

namespace Backend.Players;

/// <summary>A player's session: one operation after the other, whichever process asks.</summary>
[PreferLocalPlacement]
public sealed class PlayerGrain(
    IGrainContext context, BackendSettings settings, PlayerOperations operations, OrderBook orders, SquadRules squads,
    OperationThreads threads)
    : Grain, IPlayerGrain
{
    /// <summary>What an honest player does now and then.</summary>
    private static readonly Rate Tries = new(10, 1 / 6.0);

    private readonly PlayerState _state = new(new PlayerSession(new(context.GrainId.Key.ToString()!)));
    private string? _searchedLobby;

    /// <summary>Whether the matchmaker knows the device that plays now.</summary>
    private bool _isIntroduced;
    private long? _squadCreatedAt;

    /// <summary>Each lobby has a matchmaker, and clients can ask for lobbies that nobody has.</summary>
    private readonly Allowance _lobbies = new(Tries, settings.Clock);

    /// <summary>A squad's code is short, so nobody may try one after the other.</summary>
    private readonly Allowance _wrongCodes = new(Tries, settings.Clock);
    private string? _knownCode;

    private string Id => _state.PlayerId.Value;

    public async Task<byte[]> Answer(byte[] bytes)
    {
        var request = Request.Parser.ParseFrom(bytes);
        if (request.PayloadCase is Request.PayloadOneofCase.Auth) _isIntroduced = false;

        if (request.PayloadCase is not (Request.PayloadOneofCase.FindGame or Request.PayloadOneofCase.CancelFindGame)
            && !SquadRequests.Includes(request))
        {
            return await Operate(request);
        }

        try
        {
            return request.PayloadCase switch
            {
                Request.PayloadOneofCase.FindGame => await FindGame(request.FindGame),
                Request.PayloadOneofCase.CancelFindGame => await CancelFindGame(),
                _ => await AskSquad(request),
            };
        }
        catch (Exception error) when (error is not (TimeoutException or OrleansException))
        {
            return new Response { Error = ClientErrors.Describe(error, request) }.ToByteArray();
        }
    }

    public async Task<string> Obey(string json)
    {
        var order = OrderJson.Read<Order>(json);
        // A match that is found now would still know him as he was.
        if (order.Name == OrderBook.Protect) await CallOffSearch();
        var answer = await threads.Run(() => orders.Change(_state, order));
        if (!answer.IsRefused && order.Subject != OrderBook.All) await GrainFactory.GetGrain<IConnectionsGrain>(0).End(Id);
        return OrderJson.Write(answer);
    }

    public Task RunTask(string taskId, long dueAt) => threads.Run(() => operations.RunTask(_state, TaskId.ValueOf(taskId), dueAt));

    public Task SaveGameResult(byte[] game, string statisticsType, string statisticsJson) =>
        threads.Run(() => operations.SaveGameResult(_state, game, statisticsType, statisticsJson));

    /// <summary>Others operate while the disk writes what this one has changed. It is answered once that is safe.</summary>
    private async Task<byte[]> Operate(Request request)
    {
        var (answer, isStored) = await threads.Run(
            () => SqlStorage.WithoutWaiting(() => operations.Answer(_state, request).ToByteArray()));
        try
        {
            await isStored;
            return answer;
        }
        catch (Exception)
        {
            // The player in memory is ahead of the stored one. Whoever waits for the disk himself hears what is wrong with it.
            _state.DetachPlayer();
            return await threads.Run(() => operations.Answer(_state, request).ToByteArray());
        }
    }

    private async Task<byte[]> FindGame(FindGameRequest request)
    {
        var ticket = request.TicketId.Length > 0 ? ClientLimits.Id(request.TicketId) : "";
        var lobby = (ticket.Length > 0 ? Tickets.LobbyOf(ticket) : ClientLimits.Id(request.LobbyId?.Value)).ToLowerInvariant();
        var matchmaker = GrainFactory.GetGrain<IMatchmakerGrain>(lobby);
        if (lobby != _searchedLobby)
        {
            if (!_lobbies.TrySpend()) throw new InvalidRequestException("Too many lobbies");
            // Whoever waits in two places would be missing in one of the matches.
            await CallOffSearch();
            // In a backend of the last version it doesn't know the calls below. By one that both know it moves to a new one.
            await matchmaker.StopHosting("nobody");
            _searchedLobby = lobby;
        }

        var answer = (_isIntroduced ? await matchmaker.Find(Id, ticket, null) : null)
            ?? await matchmaker.Find(Id, ticket, await threads.Run(() => operations.Introduce(_state, request).ToByteArray()));
        _isIntroduced = true;
        return answer!;
    }

    private async Task<byte[]> CancelFindGame() => await CallOffSearch()
        ? new Response { Success = new() { CancelFindGame = new() } }.ToByteArray()
        : throw new InvalidRequestException("The squad is on its way into a match.");

    private async Task<bool> CallOffSearch() =>
        _searchedLobby is not { } lobby || await GrainFactory.GetGrain<IMatchmakerGrain>(lobby).Cancel(Id);

    private async Task<byte[]> AskSquad(Request request)
    {
        var player = SquadRequests.IsJoining(request) ? await threads.Run(() => operations.DescribeForOthers(_state)) : null;
        if (request.PayloadCase is Request.PayloadOneofCase.CreateAndJoinSquad)
        {
            if (_squadCreatedAt is { } last && settings.Clock.GetElapsedTime(last) < squads.Current.SquadCreationCooldown)
                throw new SquadCreationOnCooldownException();

            _squadCreatedAt = settings.Clock.GetTimestamp();
        }

        var code = SquadRequests.FindId(request);
        var isGuess = code is not null && code != _knownCode;
        if (isGuess && _wrongCodes.IsOver) throw new SquadNotExistException();
        var answer = await SquadRequests.Ask(GrainFactory, Id, request, player, () => squads.Current.IdGenerator.Generate().Value);
        if (!isGuess) return answer;
        // Whoever is refused otherwise, since the squad is full, has the right code, and may ask until there is room.
        var refusal = Response.Parser.ParseFrom(answer).Error;
        if (refusal is not null && ProtoExceptionSerializer.TryDeserialize(refusal) is SquadNotExistException) _wrongCodes.Spend();
        else _knownCode = code;
        return answer;
    }
}
