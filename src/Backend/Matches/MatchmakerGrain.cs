using Backend.Players;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.Domain;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Matchmaking.Exceptions;
using Nexarch.GameGateway.Client.Domain.Model;
using Nexarch.Gateway.Protocol;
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
public sealed class MatchmakerGrain(
    IGrainContext context, BackendSettings settings, SqlStorage storage, PlayerOperations operations, OperationThreads threads)
    : Grain, IMatchmakerGrain
{
    /// <summary>Whoever has not asked for so long has given up.</summary>
    private static readonly TimeSpan SearchTimeout = TimeSpan.FromSeconds(10);

    private static readonly TimeSpan HostTimeout = TimeSpan.FromSeconds(10);

    /// <summary>A match server gets what was found by then, and the rest when it asks again. Players ask meanwhile too.</summary>
    private static readonly TimeSpan AnswerTime = TimeSpan.FromSeconds(0.5);

    /// <summary>A match server that takes longer to build a match is in trouble.</summary>
    private static readonly TimeSpan AcceptTimeout = TimeSpan.FromSeconds(30);

    /// <summary>Afterwards the players are in the match, or don't want to be.</summary>
    private static readonly TimeSpan TellTime = TimeSpan.FromSeconds(20);

    /// <summary>Who is back so soon has not played his match.</summary>
    private static readonly TimeSpan ShortestMatch = TimeSpan.FromSeconds(90);

    private static readonly TimeSpan RepeatTime = TimeSpan.FromSeconds(5);

    /// <summary>
    /// Friends hear of the search one after the other, and slow links take their time. After that somebody is missing, and the others are
    /// told: nobody fights without the friends that he came with.
    /// </summary>
    private static readonly TimeSpan SquadPatience = TimeSpan.FromSeconds(15);

    /// <summary>Whoever has asked so lately is still there.</summary>
    private static readonly TimeSpan Presence = TimeSpan.FromSeconds(5);

    private static readonly TimeSpan TidyInterval = TimeSpan.FromSeconds(0.2);

    /// <summary>After so long without a match server an operator has to know.</summary>
    private static readonly TimeSpan HostPatience = TimeSpan.FromSeconds(30);

    private static readonly TimeSpan ComplaintInterval = TimeSpan.FromMinutes(1);

    private static readonly ILog Log = LastingLog.Of<MatchmakerGrain>();

    /// <summary>
    /// Goes on evenly, whatever happens to the machine's clock: otherwise players would wait for as long as it was put back.
    /// </summary>
    private readonly ServerTimeFactory _time = new(DateTime.UtcNow, settings.Clock);

    private readonly string _lobby = context.GrainId.Key.ToString()!;
    private readonly Dictionary<string, Search> _searches = [];
    private readonly Dictionary<string, MatchHost> _hosts = [];
    private readonly Dictionary<string, OpenGame> _games = [];

    /// <summary>Those that wait for their match, by their tickets. A ticket is good for one match.</summary>
    private readonly Dictionary<string, ExpectedSquad> _squads = [];
    private readonly Deserters _deserters = new();
    private readonly Crowds _crowds = new(settings.Clock);

    /// <summary>Two plans at once would share players.</summary>
    private readonly SemaphoreSlim _planning = new(1);
    private DateTime _nextTidyAt;
    private DateTime _lastHostAt;
    private DateTime _lastComplaintAt;

    /// <summary>There were match servers or matches. Clients can ask for lobbies that nobody has.</summary>
    private bool _isReal;

    public override async Task OnActivateAsync(CancellationToken cancellationToken)
    {
        var now = _time.UtcNow;
        foreach (var found in await threads.Run(() => storage.Games.FindOpen(_lobby, now - AcceptTimeout - TellTime)))
        {
            var record = GameRecord.Parser.ParseFrom(found.Game);
            if (record.LobbyId.Value != _lobby) continue;
            var players = record.Players().Select(player => new Search(
                player.Player.Id.Value, player.TicketId, new(() => player.ToModel()), found.FoundAt)
            { LastAsked = now });
            _games.Add(record.Id.Value, new(found.Id, GameHost.Parse(found.Host), players, now)
            {
                Record = record,
                IsReady = found.State == FoundGameState.Ready,
            });
        }

        foreach (var squad in _games.Values.SelectMany(game => game.Players).ToLookup(player => player.Ticket))
        {
            if (squad.Key.Length > 0) _squads[squad.Key] = new([.. squad.Select(player => player.PlayerId)], now);
        }

        (_lastHostAt, _isReal) = (now, _games.Count > 0);
    }

    public async Task<byte[]?> Find(string playerId, string ticket, byte[]? member)
    {
        var now = _time.UtcNow;
        await Tidy(now);
        if (FindOpenGame(playerId, ticket, now) is not { } game)
        {
            var search = _searches.GetValueOrDefault(playerId);
            if (search is not null && search.Ticket != ticket)
            {
                CallOff(search);
                search = null;
            }

            if (ticket.Length > 0 && !_squads.ContainsKey(ticket)) return Refuse(new MatchmakingTicketNotFound());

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
            if (_deserters.FindEnd(playerId) > now) return Refuse(new MatchmakingOnCooldownException());
            ComplainOfMissingHosts(search, now);
            game = settings.Matches is null ? await FindGame([search], GameHost.OfPlayer(playerId), server: null) : null;
        }

        return game?.FindPlayer(playerId) is { } player && game.IsToldTo(player) ? Tell(game, player, now) : Succeed(new()
        {
            InProgress = new() { TimeTillExpiration = Duration.FromTimeSpan(SearchTimeout) },
        });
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

        if (!_isReal && _searches.Count == 0 && _squads.Count == 0) DeactivateOnIdle();
        return Task.FromResult(true);
    }

    public Task ExpectSquad(string ticketId, string[] members)
    {
        _squads[ticketId] = new(members, _time.UtcNow);
        return Task.CompletedTask;
    }

    public async Task<byte[]> HostGames(string address, byte[] request)
    {
        var now = _time.UtcNow;
        var asked = GameProto.HostGamesRequest.Parser.ParseFrom(request);
        var id = asked.GameHostId.Value;
        if (!_hosts.TryGetValue(id, out var host))
        {
            _hosts.Add(id, host = new());
            Log.Info($"A match server offers itself (address={address},host={asked.ClientEndpoint.Host},port={asked.ClientEndpoint.Port})");
        }

        (host.LastAsked, _lastHostAt, _isReal) = (now, now, true);
        await Tidy(now);
        var server = Serializer.BundleFromBytes(asked.Attributes?.Data.ToByteArray() ?? []);
        while (now >= host.FreeAt && _time.UtcNow - now < AnswerTime
            && _games.Values.Count(game => game.Host.Id == id && !game.IsReady) < server.GetInt(HostAttributes.Room, 1)
            && await FindGame(
                _searches.Values, new(address, id, asked.ClientEndpoint.Host, asked.ClientEndpoint.Port), server) is not null)
        {
        }

        return new GameProto.HostGamesResponse
        {
            TimeTillExpiration = Duration.FromTimeSpan(HostTimeout),
            Games =
            {
                _games.Values.Where(game => game.Host.Id == id && !game.IsReady && game.Players.Count > 0)
                    .Select(game => game.Record).OfType<GameRecord>(),
            },
        }.ToByteArray();
    }

    public Task StopHosting(string hostId)
    {
        _hosts.Remove(hostId);
        return Release(_games.Values.Where(game => game.Host.Id == hostId));
    }

    public async Task<bool> Accept(string hostId, string gameId)
    {
        if (!_games.TryGetValue(gameId, out var game) || game.Host.Id != hostId || game.IsReady || game.Players.Count == 0) return false;

        if (!await threads.Run(() => storage.Games.ChangeState(new GameId(gameId), game.Host.ToString(), FoundGameState.Ready)))
        {
            // Another matchmaker stood in for this one, and gave the match up.
            _games.Remove(gameId);
            return false;
        }

        (game.IsReady, game.Since) = (true, _time.UtcNow);
        return true;
    }

    public Task Reject(string hostId, string gameId)
    {
        if (_hosts.TryGetValue(hostId, out var host)) host.FreeAt = _time.UtcNow + TimeSpan.FromSeconds(2);

        return Release(_games.Values.Where(game => game.Id == gameId && game.Host.Id == hostId));
    }

    public Task<bool> IsWanted(string gameId) =>
        Task.FromResult(!_games.TryGetValue(gameId, out var game) || game.Players.Count > 0);

    public Task Finish(string gameId)
    {
        _games.Remove(gameId);
        return Task.CompletedTask;
    }

    private static byte[] Succeed(FindGameResponse found) => new Response { Success = new() { FindGame = found } }.ToByteArray();

    private static byte[] Refuse(NexarchException refusal) =>
        new Response { Error = ClientErrors.Describe(refusal, new() { FindGame = new() }) }.ToByteArray();

    private byte[] Tell(OpenGame game, Search player, DateTime now)
    {
        player.ToldAt ??= now;
        _squads.Remove(player.Ticket);
        return Succeed(game.Host.IsPlayer ? new() { LocalGameFound = game.Record!.ToLocalGame() } : new()
        {
            ServerGameFound = new()
            {
                GameId = new() { Value = game.Id },
                GameServer = new() { Host = game.Host.Host, Port = game.Host.Port },
                CatalogVersion = new() { Value = game.Record!.CatalogVersion.Value },
            },
        });
    }

    private void ComplainOfMissingHosts(Search search, DateTime now)
    {
        if (settings.Matches is not null && now - search.Since > HostPatience && now - _lastHostAt > HostPatience
            && now - _lastComplaintAt > ComplaintInterval)
        {
            _lastComplaintAt = now;
            Log.Warn("Players wait, and no match server has room for them: start another, or see on its status pages why it takes no matches "
                + $"(lobby={LogQuote.Of(_lobby)},players={_searches.Count})");
        }
    }

    /// <summary>
    /// Clients stop asking once they know. Whoever asks later than that looks for another match; but friends have only this one together.
    /// </summary>
    private OpenGame? FindOpenGame(string playerId, string ticket, DateTime now)
    {
        if (_games.Values.FirstOrDefault(game => game.FindPlayer(playerId) is not null) is not { } game) return null;

        var player = game.FindPlayer(playerId)!;
        var isOver = game.IsReady && (now - game.Since > TellTime || (ticket.Length == 0 && now - player.ToldAt > RepeatTime));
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
        if (leaver.Ticket.Length == 0) Leave(leaver, leaver);
        else CallOff(leaver.Ticket, leaver);
    }

    private void CallOff(string ticket, Search? leaver)
    {
        _squads.Remove(ticket);
        foreach (var friend in FindSquad(ticket).ToList()) Leave(friend, leaver ?? friend);
    }

    private void Leave(Search player, Search leaver)
    {
        if (_searches.GetValueOrDefault(player.PlayerId) == player) _searches.Remove(player.PlayerId);
        foreach (var game in _games.Values)
        {
            if (game.Players.Remove(player) && game.Players.Count == 0 && !game.Host.IsPlayer)
                _deserters.Note(leaver.PlayerId, _time.UtcNow);
        }
    }

    private IEnumerable<Search> FindSquad(string ticket) =>
        _searches.Values.Concat(_games.Values.SelectMany(game => game.Players)).Where(player => player.Ticket == ticket);

    /// <summary>Makes a match of some who wait. Others may come and go meanwhile.</summary>
    private async Task<OpenGame?> FindGame(IEnumerable<Search> waiting, GameHost host, IReadonlyBundle? server)
    {
        if (settings.Game.Matchmaker is not { } matchmaker) return null;

        await _planning.WaitAsync();
        try
        {
            for (var started = _time.UtcNow; _time.UtcNow - started < AnswerTime;)
            {
                var now = _time.UtcNow;
                var searches = waiting.Where(search => IsComplete(search, now))
                    .OrderBy(search => _crowds.HasShare(search.Network)).ThenBy(search => search.Since).ToList();
                if (searches.Count == 0) return null;

                var catalog = storage.Catalog.GetLatest();
                var plan = await threads.Run(() => matchmaker.Plan(
                    catalog, searches.ConvertAll(search => new Searcher(search.Member, now - search.Since)), server));
                if (plan is null) return null;

                var members = plan.Teams.SelectMany(team => team.Members).Select(member => member.Id.Value).ToHashSet();
                var players = searches.FindAll(search => members.Contains(search.PlayerId));
                if (players.TrueForAll(player => _searches.GetValueOrDefault(player.PlayerId) == player))
                    return await Open(plan, players, host, catalog.Version);
            }

            return null;
        }
        finally
        {
            _planning.Release();
        }
    }

    private async Task<OpenGame> Open(PlannedGame plan, List<Search> players, GameHost host, CatalogVersion catalog)
    {
        var (id, isAlone) = (GameId.Generate(), settings.Matches is null);
        var game = new OpenGame(id, host, players, _time.UtcNow);
        players.ForEach(player => _searches.Remove(player.PlayerId));
        _crowds.Note(players);
        _games.Add(game.Id, game);
        try
        {
            game.Record = await threads.Run(() =>
            {
                var record = plan.WithAttributes(player => new() { [Counters.GamesStarted] = operations.CountMatch(player) })
                    .ToRecord(id, _lobby, catalog);
                var state = isAlone ? FoundGameState.Ready : FoundGameState.Assigned;
                storage.Games.Add(new(id, _lobby, host.ToString(), state, DateTime.UtcNow, record.ToByteArray()));
                return record;
            });
        }
        catch
        {
            TakeBack(game);
            throw;
        }

        (game.IsReady, _isReal) = (isAlone, true);
        Log.Info($"A match was found (game_id={game.Id},players={game.Players.Count},host={game.Host})");
        return game;
    }

    /// <summary>
    /// Whoever has left too many matches waits alone. Whoever comes with a squad is matched when all of it is there and may play.
    /// </summary>
    private bool IsComplete(Search search, DateTime now)
    {
        if (search.Ticket.Length == 0) return MayPlay(search.PlayerId);
        return _squads.TryGetValue(search.Ticket, out var squad) && squad.Members.All(MayPlay)
            && FindSquad(search.Ticket).All(friend => MayPlay(friend.PlayerId));

        bool MayPlay(string playerId) => _searches.TryGetValue(playerId, out var player) && player.Ticket == search.Ticket
            && (settings.Matches is null || now - player.LastAsked < Presence) && _deserters.FindEnd(playerId) <= now;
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
                if (await threads.Run(() => !storage.Games.GiveUp(id) && storage.Games.Find(id).IsExists))
                {
                    // Its host was heard by a matchmaker that stood in for this one.
                    (game.IsReady, game.Since) = (true, _time.UtcNow);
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

        _nextTidyAt = now + TidyInterval;
        foreach (var search in _searches.Values.Where(search => now - search.LastAsked > SearchTimeout).ToList()) CallOff(search);
        foreach (var game in _games.Values.Where(game => game.IsReady && now - game.Since > SearchTimeout).ToList())
        {
            while (game.Players.Find(player => game.FindMissing(player.Ticket) == player) is { } missing) CallOff(missing);
        }

        foreach (var (ticket, _) in _squads.Where(squad => now - squad.Value.Since > SquadPatience && IsMissingSomebody(squad)).ToList())
            CallOff(ticket, null);

        Remove(_hosts, host => now - host.LastAsked > HostTimeout);
        Remove(_games, game => game.IsReady && now - game.Since > ShortestMatch);
        await Release(_games.Values.Where(game => game.Players.Count == 0
            || now - game.Since > (_hosts.ContainsKey(game.Host.Id) ? AcceptTimeout : HostTimeout)));
    }

    private bool IsMissingSomebody(KeyValuePair<string, ExpectedSquad> squad) =>
        squad.Value.Members.Except(FindSquad(squad.Key).Select(friend => friend.PlayerId)).Any();

    private static void Remove<T>(Dictionary<string, T> entries, Func<T, bool> isOld)
    {
        foreach (var (key, _) in entries.Where(entry => isOld(entry.Value)).ToList()) entries.Remove(key);
    }

    private sealed record ExpectedSquad(string[] Members, DateTime Since);

    private sealed class MatchHost
    {
        public DateTime LastAsked { get; set; }

        public DateTime FreeAt { get; set; }
    }
}
