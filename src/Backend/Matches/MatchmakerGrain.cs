using Backend.Players;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Nexarch.Common.Logging;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Matchmaking.Exceptions;
using Nexarch.GameGateway.Client.Domain.Model;
using Nexarch.Persistence.Sql;
using Nexarch.Sandbox;
using Orleans.Concurrency;
using Serializer = Nexarch.Serialization.Serializer;

namespace Backend.Matches;

/// <inheritdoc cref="IMatchmakerGrain"/>
/// <remarks>
/// A match is stored before anybody hears of it, and told until it has begun. Who waits is not stored: clients ask every second, and are
/// answered while a match is being planned.
/// </remarks>
[Reentrant]
public sealed class MatchmakerGrain : Grain, IMatchmakerGrain
{
    /// <summary>Whoever has not asked for so long has given up.</summary>
    private static readonly TimeSpan SearchTimeout = TimeSpan.FromSeconds(10);

    /// <summary>A match server gets what was found by then, and the rest when it asks again. Players ask meanwhile too.</summary>
    private static readonly TimeSpan AnswerTime = TimeSpan.FromSeconds(0.5);

    /// <summary>A match server that takes longer to build a match is in trouble.</summary>
    private static readonly TimeSpan AcceptTimeout = TimeSpan.FromSeconds(30);

    /// <summary>Afterwards the players are in the match, or don't want to be.</summary>
    private static readonly TimeSpan TellTime = TimeSpan.FromSeconds(20);

    /// <summary>Who is back so soon has not played his match.</summary>
    private static readonly TimeSpan ShortestMatch = TimeSpan.FromSeconds(90);

    private static readonly TimeSpan RepeatTime = TimeSpan.FromSeconds(5);

    /// <summary>Whoever has asked so lately is still there.</summary>
    private static readonly TimeSpan Presence = TimeSpan.FromSeconds(5);

    private static readonly TimeSpan TidyInterval = TimeSpan.FromSeconds(0.2);

    private static readonly ILog Log = LastingLog.Of<MatchmakerGrain>();

    private readonly BackendSettings _settings;
    private readonly SqlStorage _storage;
    private readonly OperationThreads _threads;

    /// <summary>
    /// Goes on evenly, whatever happens to the machine's clock: otherwise players would wait for as long as it was put back.
    /// </summary>
    private readonly ServerTimeFactory _time;

    private readonly string _lobby;
    private readonly Dictionary<string, Search> _searches = [];
    private readonly Dictionary<string, OpenGame> _games = [];
    private readonly SquadSearches _squads;
    private readonly MatchServers _servers;
    private readonly MatchPlanner _planner;
    private readonly Deserters _deserters = new();
    private readonly Crowds _crowds;

    /// <summary>Two plans at once would share players.</summary>
    private readonly SemaphoreSlim _planning = new(1);
    private DateTime _nextTidyAt;

    /// <summary>There were match servers or matches. Clients can ask for lobbies that nobody has.</summary>
    private bool _isReal;

    public MatchmakerGrain(
        IGrainContext context, BackendSettings settings, SqlStorage storage, PlayerOperations operations, OperationThreads threads)
    {
        (_settings, _storage, _threads) = (settings, storage, threads);
        _lobby = context.GrainId.Key.ToString()!;
        (_time, _crowds) = (new(DateTime.UtcNow, settings.Clock), new(settings.Clock));
        _squads = new(_searches, _games);
        _servers = new(_lobby, _time.UtcNow);
        _planner = new(_lobby, settings, storage, operations, threads);
    }

    public override async Task OnActivateAsync(CancellationToken cancellationToken)
    {
        var now = _time.UtcNow;
        var open = await _threads.Run(() => _storage.Games.FindOpen(_lobby, now - AcceptTimeout - TellTime));
        foreach (var found in open.OrderByDescending(found => found.FoundAt))
        {
            var record = GameRecord.Parser.ParseFrom(found.Game);
            if (record.LobbyId.Value != _lobby) continue;
            var game = OpenGame.Restore(found, record, now);
            // Whoever has a newer match has left this one.
            game.Players.RemoveAll(player => FindSearch(player.PlayerId) is not null);
            _games.Add(game.Id, game);
        }

        foreach (var squad in _games.Values.SelectMany(game => game.Players).ToLookup(player => player.Ticket))
        {
            if (squad.Key.Length > 0) _squads.Expect(squad.Key, squad.Select(player => player.PlayerId), now);
        }

        _isReal = _games.Count > 0;
    }

    public async Task<byte[]?> Find(string playerId, string ticket, byte[]? member)
    {
        var now = _time.UtcNow;
        await Tidy(now);
        var game = FindOpenGame(playerId, ticket, now);
        if (game is null)
        {
            var search = _searches.GetValueOrDefault(playerId);
            if (search is not null && search.Ticket != ticket)
            {
                CallOff(search);
                search = null;
            }

            if (!_squads.Accepts(ticket)) return SearchAnswers.Refuse(new MatchmakingTicketNotFound());

            if (member is not null)
            {
                _searches[playerId] = search =
                    new(playerId, ticket, new(() => GameProto.PlayerMember.Parser.ParseFrom(member).ToModel()), search?.Since ?? now)
                    {
                        Network = Crowds.FindNetwork(),
                    };
            }
            else if (search is null)
            {
                return null;
            }

            search.LastAsked = now;
            if (_deserters.FindEnd(playerId) > now) return SearchAnswers.Refuse(new MatchmakingOnCooldownException());
            if (_settings.Matches is null) game = await FindGame([search], GameHost.OfPlayer(playerId), server: null);
            else _servers.ComplainIfNone(search.Since, _searches.Count, now);
        }

        if (game?.FindPlayer(playerId) is not { } player || !game.IsToldTo(player)) return SearchAnswers.GoOn(SearchTimeout);
        player.ToldAt ??= now;
        _squads.End(player.Ticket);
        return SearchAnswers.Tell(game);
    }

    public Task<bool> Cancel(string playerId)
    {
        if (_searches.TryGetValue(playerId, out var search))
        {
            CallOff(search);
        }
        else if (_games.Values.FirstOrDefault(game => game.FindPlayer(playerId) is not null) is { } game)
        {
            var player = game.FindPlayer(playerId)!;
            if (player.Ticket.Length > 0 && game.IsToldTo(player)) return Task.FromResult(false);
            CallOff(player);
        }

        if (!_isReal && _searches.Count == 0 && _squads.IsNobodyExpected) DeactivateOnIdle();
        return Task.FromResult(true);
    }

    public Task ExpectSquad(string ticketId, string[] members)
    {
        _squads.Expect(ticketId, members, _time.UtcNow);
        return Task.CompletedTask;
    }

    public async Task<byte[]> HostGames(string address, byte[] request)
    {
        var now = _time.UtcNow;
        var asked = GameProto.HostGamesRequest.Parser.ParseFrom(request);
        var host = new GameHost(address, asked.GameHostId.Value, asked.ClientEndpoint.Host, asked.ClientEndpoint.Port);
        var server = Serializer.BundleFromBytes(asked.Attributes?.Data.ToByteArray() ?? []);
        _servers.Greet(host, server, now);
        _isReal = true;
        await Tidy(now);
        while (_servers.IsNext(host.Id, now) && _time.UtcNow - now < AnswerTime
            && FindUnbuilt(host.Id).Count() < server.GetInt(HostAttributes.Room, 1)
            && await FindGame(_searches.Values, host, server) is not null)
        {
        }

        return new GameProto.HostGamesResponse
        {
            TimeTillExpiration = Duration.FromTimeSpan(MatchServers.Silence),
            Games = { FindUnbuilt(host.Id).Where(game => game.Players.Count > 0).Select(game => game.Record).OfType<GameRecord>() },
        }.ToByteArray();
    }

    public Task StopHosting(string hostId)
    {
        _servers.Remove(hostId);
        return Release(FindUnbuilt(hostId));
    }

    public async Task<bool> Accept(string hostId, string gameId)
    {
        if (_games.GetValueOrDefault(gameId) is not { Players.Count: > 0 } game || game.Host.Id != hostId) return false;

        if (!await _threads.Run(() => _storage.Games.ChangeState(new GameId(gameId), game.Host.ToString(), FoundGameState.Ready)))
        {
            // Another matchmaker stood in for this one, and gave the match up.
            _games.Remove(gameId);
            return false;
        }

        // Whoever has not heard the answer asks again, while players may be on their way.
        game.ReadyAt ??= _time.UtcNow;
        return true;
    }

    public Task Reject(string hostId, string gameId)
    {
        _servers.LetRest(hostId, _time.UtcNow);
        return Release(FindUnbuilt(hostId).Where(game => game.Id == gameId));
    }

    public Task<bool> IsWanted(string gameId) =>
        Task.FromResult(!_games.TryGetValue(gameId, out var game) || game.Players.Count > 0);

    public Task Finish(string gameId)
    {
        if (_games.TryGetValue(gameId, out var game)) Forget(game);
        return Task.CompletedTask;
    }

    private Search? FindSearch(string playerId) => _searches.GetValueOrDefault(playerId)
        ?? _games.Values.Select(game => game.FindPlayer(playerId)).FirstOrDefault(player => player is not null);

    /// <summary>What this match server has got, and nobody can join yet.</summary>
    private IEnumerable<OpenGame> FindUnbuilt(string hostId) => _games.Values.Where(game => game.Host.Id == hostId && !game.IsReady);

    /// <summary>
    /// Clients stop asking once they know. Whoever asks later than that looks for another match; but friends have only this one together.
    /// </summary>
    private OpenGame? FindOpenGame(string playerId, string ticket, DateTime now)
    {
        if (_games.Values.FirstOrDefault(game => game.FindPlayer(playerId) is not null) is not { } game) return null;

        var player = game.FindPlayer(playerId)!;
        var isOver = now - game.ReadyAt > TellTime || (ticket.Length == 0 && now - player.ToldAt > RepeatTime);
        if (player.Ticket == ticket && !isOver)
        {
            player.LastAsked = now;
            return game;
        }

        if (game.IsToldTo(player)) Leave(player, player);
        else CallOff(player);
        return null;
    }

    /// <summary>Somebody doesn't want to play any more, or is gone. His squad searches with him or not at all.</summary>
    private void CallOff(Search leaver)
    {
        _squads.End(leaver.Ticket);
        foreach (var friend in _squads.FindAllWith(leaver).ToList()) Leave(friend, leaver);
    }

    /// <param name="leaver">Whose wish it was: his own, or a friend's.</param>
    private void Leave(Search player, Search leaver)
    {
        if (_searches.GetValueOrDefault(player.PlayerId) == player) _searches.Remove(player.PlayerId);
        foreach (var game in _games.Values)
        {
            if (!game.Players.Remove(player) || game.Host.IsPlayer) continue;
            var isExcused = _servers.NoteMissing(game, player, _time.UtcNow);
            // Whoever has not heard of his match yet has only called off a search.
            if (game.Players.Count == 0 && player.ToldAt is not null && !isExcused) _deserters.Note(leaver.PlayerId, _time.UtcNow);
        }
    }

    /// <summary>Whoever was to play it has played it by now, or has never come.</summary>
    private void Forget(OpenGame game)
    {
        _games.Remove(game.Id);
        foreach (var player in game.Players) _servers.NoteMissing(game, player, _time.UtcNow);
    }

    /// <summary>Makes a match of some who wait. Others may come and go meanwhile.</summary>
    private async Task<OpenGame?> FindGame(IEnumerable<Search> waiting, GameHost host, IReadonlyBundle? server)
    {
        await _planning.WaitAsync();
        try
        {
            for (var started = _time.UtcNow; _time.UtcNow - started < AnswerTime;)
            {
                var now = _time.UtcNow;
                var searches = waiting.Where(search => _squads.IsComplete(search, one => MayPlay(one, now)))
                    .OrderBy(search => _crowds.HasShare(search.Network)).ThenBy(search => search.Since).ToList();
                try
                {
                    if (await _planner.Plan(searches, server, now) is not { } plan) return null;
                    if (plan.Players.TrueForAll(player => _searches.GetValueOrDefault(player.PlayerId) == player))
                        return await Open(plan, host);
                }
                catch (UnmatchableException error)
                {
                    // He searches anew, behind everybody else.
                    CallOff(error.Player);
                }
            }

            return null;
        }
        finally
        {
            _planning.Release();
        }
    }

    /// <summary>Whoever has left too many matches waits alone.</summary>
    private bool MayPlay(Search search, DateTime now) =>
        (_settings.Matches is null || now - search.LastAsked < Presence) && _deserters.FindEnd(search.PlayerId) <= now;

    private async Task<OpenGame> Open(MatchPlan plan, GameHost host)
    {
        var (id, isAlone) = (GameId.Generate(), _settings.Matches is null);
        var game = new OpenGame(id, host, plan.Players, _time.UtcNow);
        plan.Players.ForEach(player => _searches.Remove(player.PlayerId));
        _crowds.Note(plan.Players);
        _servers.NoteMatch(host.Id, game.FoundAt);
        _games.Add(game.Id, game);
        try
        {
            game.Record = await _planner.Store(plan, id, host, isAlone ? FoundGameState.Ready : FoundGameState.Assigned);
        }
        catch
        {
            TakeBack(game);
            throw;
        }

        (game.ReadyAt, _isReal) = (isAlone ? game.FoundAt : null, true);
        Log.Info($"A match was found (game_id={game.Id},players={game.Players.Count},host={game.Host})");
        return game;
    }

    /// <summary>Their players go on searching, as long as they have waited already.</summary>
    private async Task Release(IEnumerable<OpenGame> games)
    {
        foreach (var game in games.Where(game => game is { IsReady: false, IsReleased: false, Record: not null }).ToList())
        {
            game.IsReleased = true;
            try
            {
                var id = new GameId(game.Id);
                if (await _threads.Run(() => !_storage.Games.GiveUp(id) && _storage.Games.Find(id).IsExists))
                {
                    // Its host was heard by a matchmaker that stood in for this one.
                    game.ReadyAt = _time.UtcNow;
                    continue;
                }
            }
            finally
            {
                game.IsReleased = false;
            }

            Log.Info($"A match was given up (game_id={game.Id},host={game.Host})");
            TakeBack(game);
        }
    }

    private void TakeBack(OpenGame game)
    {
        _games.Remove(game.Id);
        game.Players.ForEach(player => _searches.TryAdd(player.PlayerId, player));
    }

    /// <summary>Ends what nobody asks for any more.</summary>
    private async Task Tidy(DateTime now)
    {
        if (now < _nextTidyAt) return;

        _servers.ForgetSilent(now);
        foreach (var game in _games.Values.Where(game => now - game.ReadyAt > ShortestMatch).ToList()) Forget(game);

        // Where nobody was heard, it was not the players who were away, but this process or its line: they have the time to ask again.
        var wasAway = now - _nextTidyAt > Presence;
        _nextTidyAt = now + (wasAway ? Presence : TidyInterval);
        if (wasAway) return;

        foreach (var search in _searches.Values.Where(search => now - search.LastAsked > SearchTimeout).ToList()) CallOff(search);
        foreach (var game in _games.Values.Where(game => now - game.ReadyAt > SearchTimeout).ToList())
        {
            while (game.Players.Find(player => game.FindMissing(player.Ticket) == player) is { } missing) CallOff(missing);
        }

        foreach (var ticket in _squads.FindForsaken(now).ToList())
        {
            _squads.End(ticket);
            foreach (var friend in _squads.FindAllWith(ticket).ToList()) Leave(friend, friend);
        }

        await Release(_games.Values.Where(game => game.Players.Count == 0
            || now - game.FoundAt > (_servers.IsThere(game.Host.Id, now) ? AcceptTimeout : MatchServers.Silence)));
    }
}
