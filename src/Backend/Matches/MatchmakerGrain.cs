using Backend.Players;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Nexarch.Common.Logging;
using Nexarch.Domain;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.GameGateway.Client.Domain.Model;
using Nexarch.Gateway.Protocol;
using Nexarch.Persistence.Sql;
using Nexarch.Sandbox;
using Serializer = Nexarch.Serialization.Serializer;

namespace Backend.Matches;

/// <inheritdoc cref="IMatchmakerGrain"/>
/// <remarks>
/// A match is stored before anybody hears of it, and told until it has begun. Who waits is not stored: clients ask every second.
/// </remarks>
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

    private static readonly TimeSpan RepeatTime = TimeSpan.FromSeconds(5);

    /// <summary>
    /// Friends hear of the search one after the other, and slow links take their time. To fight apart is worse than to wait.
    /// </summary>
    private static readonly TimeSpan SquadPatience = TimeSpan.FromSeconds(15);

    /// <summary>After so long without a match server an operator has to know.</summary>
    private static readonly TimeSpan HostPatience = TimeSpan.FromSeconds(30);

    private static readonly TimeSpan ComplaintInterval = TimeSpan.FromMinutes(1);

    private static readonly ILog Log = LogManager.Create<MatchmakerGrain>();

    /// <summary>
    /// Goes on evenly, whatever happens to the machine's clock: otherwise players would wait for as long as it was put back.
    /// </summary>
    private readonly ServerTimeFactory _time = new(DateTime.UtcNow);

    private readonly string _lobby = context.GrainId.Key.ToString()!;
    private readonly Dictionary<string, Search> _searches = [];
    private readonly Dictionary<string, MatchHost> _hosts = [];
    private readonly Dictionary<string, OpenGame> _games = [];
    private readonly Dictionary<string, ExpectedSquad> _squads = [];
    private DateTime _lastHostAt;
    private DateTime _lastComplaintAt;

    /// <summary>There were match servers or matches. Clients can ask for lobbies that nobody has.</summary>
    private bool _isReal;

    public override async Task OnActivateAsync(CancellationToken cancellationToken)
    {
        var now = _time.UtcNow;
        foreach (var found in await threads.Run(() => storage.Games.FindOpen(_lobby, now - AcceptTimeout - TellTime)))
        {
            var game = new OpenGame(GameRecord.Parser.ParseFrom(found.Game), GameHost.Parse(found.Host), now);
            if (game.Record.LobbyId.Value == _lobby)
            {
                game.Players.AddRange(game.Record.Players().Select(player => new Search(player.ToModel(), found.FoundAt, now)));
                game.IsReady = found.State == FoundGameState.Ready;
                _games.Add(game.Id, game);
            }
        }

        (_lastHostAt, _isReal) = (now, _games.Count > 0);
    }

    public async Task<byte[]?> Find(string playerId, byte[]? member)
    {
        var now = _time.UtcNow;
        await ForgetOld(now);
        if (FindOpenGame(playerId, now) is not { } game)
        {
            var search = _searches.GetValueOrDefault(playerId);
            if (member is not null)
            {
                search = new(GameProto.PlayerMember.Parser.ParseFrom(member).ToModel(), search?.Since ?? now, now);
                await threads.Run(() => CheckThatMatchable(search.Member));
                _searches[playerId] = search;
            }
            else if (search is null)
            {
                return null;
            }

            search.LastAsked = now;
            ComplainOfMissingHosts(search, now);
            game = settings.Matches is null ? await FindGame(GameHost.OfPlayer(playerId), now) : null;
        }

        return game switch
        {
            { IsReady: true, Host.IsPlayer: true } => new FindGameResponse { LocalGameFound = game.Record.ToLocalGame() }.ToByteArray(),
            { IsReady: true } => new FindGameResponse
            {
                ServerGameFound = new()
                {
                    GameId = new() { Value = game.Id },
                    GameServer = new() { Host = game.Host.Host, Port = game.Host.Port },
                    CatalogVersion = new() { Value = game.Record.CatalogVersion.Value },
                },
            }.ToByteArray(),
            _ => new FindGameResponse { InProgress = new() { TimeTillExpiration = Duration.FromTimeSpan(SearchTimeout) } }.ToByteArray(),
        };
    }

    /// <summary>A match that was found already goes on without the player.</summary>
    public Task Cancel(string playerId)
    {
        _searches.Remove(playerId);
        foreach (var game in _games.Values) game.Players.RemoveAll(player => player.Member.Id.Value == playerId);

        if (!_isReal && _searches.Count == 0 && _squads.Count == 0) DeactivateOnIdle();

        return Task.CompletedTask;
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
        await ForgetOld(now);
        var room = Serializer.BundleFromBytes(asked.Attributes?.Data.ToByteArray() ?? []).GetInt(HostAttributes.Room, 1);
        while (now >= host.FreeAt && _time.UtcNow - now < AnswerTime
            && _games.Values.Count(game => game.Host.Id == id && !game.IsReady) < room
            && await FindGame(new(address, id, asked.ClientEndpoint.Host, asked.ClientEndpoint.Port), now) is not null)
        {
        }

        return new GameProto.HostGamesResponse
        {
            TimeTillExpiration = Duration.FromTimeSpan(HostTimeout),
            Games = { _games.Values.Where(game => game.Host.Id == id && !game.IsReady).Select(game => game.Record) },
        }.ToByteArray();
    }

    public Task StopHosting(string hostId)
    {
        _hosts.Remove(hostId);
        return Release(_games.Values.Where(game => game.Host.Id == hostId && !game.IsReady));
    }

    public async Task<bool> Accept(string hostId, string gameId)
    {
        if (!_games.TryGetValue(gameId, out var game) || game.Host.Id != hostId || game.IsReady) return false;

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

        return Release(_games.Values.Where(game => game.Id == gameId && game.Host.Id == hostId && !game.IsReady));
    }

    /// <summary>
    /// Clients say things about themselves that the rules may choke on. In the queue that would keep everybody from playing.
    /// </summary>
    private void CheckThatMatchable(GameMemberPlayer member)
    {
        try
        {
            settings.Game.Matchmaker?.Plan(storage.Catalog.GetLatest(), [new(member, TimeSpan.Zero)], canMoreCome: false);
        }
        catch (Exception error)
        {
            Log.Warn($"A player can't be matched (player_id={member.Id}): {LogQuote.Of(error.Message)}");
            throw new InvalidRequestException("No match can be found with these attributes.");
        }
    }

    private void ComplainOfMissingHosts(Search search, DateTime now)
    {
        if (settings.Matches is not null && now - search.Since > HostPatience && now - _lastHostAt > HostPatience
            && now - _lastComplaintAt > ComplaintInterval)
        {
            _lastComplaintAt = now;
            Log.Warn($"Players wait, and no match server has room for them (lobby={LogQuote.Of(_lobby)},players={_searches.Count})");
        }
    }

    /// <summary>Clients stop asking once they know. Whoever asks later than that looks for another match.</summary>
    private OpenGame? FindOpenGame(string playerId, DateTime now)
    {
        if (_games.Values.FirstOrDefault(game => game.IsWith(playerId)) is not { } game) return null;

        var player = game.Players.Find(player => player.Member.Id.Value == playerId)!;
        if (game.IsReady && now - (player.ToldAt ??= now) > RepeatTime)
        {
            game.Players.Remove(player);
            return null;
        }

        return game;
    }

    private async Task<OpenGame?> FindGame(GameHost host, DateTime now)
    {
        var searches = _searches.Values.Where(search => IsComplete(search, now)).OrderBy(search => search.Since).ToList();
        var isAlone = settings.Matches is null;
        if (searches.Count == 0 || settings.Game.Matchmaker is not { } matchmaker) return null;

        var catalog = storage.Catalog.GetLatest();
        var searchers = searches.ConvertAll(search => new Searcher(search.Member, now - search.Since));
        if (await threads.Run(() => matchmaker.Plan(catalog, searchers, canMoreCome: !isAlone)) is not { } plan) return null;

        var record = await threads.Run(() =>
            plan.WithAttributes(player => new() { [Counters.GamesStarted] = operations.CountMatch(player) })
            .ToRecord(_lobby, catalog.Version));
        var game = new OpenGame(record, host, now) { IsReady = isAlone };
        var state = isAlone ? FoundGameState.Ready : FoundGameState.Assigned;
        await threads.Run(() => storage.Games.Add(new(
            new GameId(game.Id), _lobby, game.Host.ToString(), state, DateTime.UtcNow, record.ToByteArray())));
        foreach (var player in record.Players())
        {
            if (_searches.Remove(player.Player.Id.Value, out var search)) game.Players.Add(search);
        }

        _games.Add(game.Id, game);
        _isReal = true;
        Log.Info($"A match was found (game_id={game.Id},players={game.Players.Count},host={game.Host})");
        return game;
    }

    /// <summary>Whoever comes with a squad is matched when all of it is there, or is not coming.</summary>
    private bool IsComplete(Search search, DateTime now) =>
        !search.Member.TicketId.TryGetValue(out var ticket)
        || (_squads.TryGetValue(ticket.Value, out var squad) && squad.Members.All(_searches.ContainsKey))
        // Those who are there go together.
        || _searches.Values.Any(friend => friend.HasTicket(ticket) && now - friend.Since > SquadPatience);

    /// <summary>Their players go on searching, as long as they have waited already.</summary>
    private async Task Release(IEnumerable<OpenGame> games)
    {
        foreach (var game in games.ToList())
        {
            if (await threads.Run(() => !storage.Games.GiveUp(new GameId(game.Id)) && storage.Games.Find(new GameId(game.Id)).IsExists))
            {
                // Its host was heard by a matchmaker that stood in for this one.
                (game.IsReady, game.Since) = (true, _time.UtcNow);
                continue;
            }

            Log.Info($"A match was given up (game_id={game.Id},host={game.Host})");
            _games.Remove(game.Id);
            game.Players.ForEach(player => _searches.TryAdd(player.Member.Id.Value, player));
        }
    }

    private Task ForgetOld(DateTime now)
    {
        Remove(_searches, search => now - search.LastAsked > SearchTimeout);
        Remove(_hosts, host => now - host.LastAsked > HostTimeout);
        Remove(_games, game => game.IsReady && now - game.Since > TellTime);
        // Its members only begin to search once they know of the ticket.
        Remove(_squads, squad => now - squad.Since > SquadPatience
            && !squad.Members.Any(member => _searches.ContainsKey(member) || _games.Values.Any(game => game.IsWith(member))));
        return Release(_games.Values.Where(game => !game.IsReady
            && now - game.Since > (_hosts.ContainsKey(game.Host.Id) ? AcceptTimeout : HostTimeout)));
    }

    private static void Remove<T>(Dictionary<string, T> entries, Func<T, bool> isOld)
    {
        foreach (var (key, _) in entries.Where(entry => isOld(entry.Value)).ToList()) entries.Remove(key);
    }

    private sealed record ExpectedSquad(string[] Members, DateTime Since);

    private sealed class Search(GameMemberPlayer member, DateTime since, DateTime lastAsked)
    {
        public GameMemberPlayer Member => member;

        public DateTime Since => since;

        public DateTime LastAsked { get; set; } = lastAsked;

        /// <summary>When the player first heard that their match can be joined.</summary>
        public DateTime? ToldAt { get; set; }

        public bool HasTicket(TicketId ticket) => member.TicketId.TryGetValue(out var own) && own.Value == ticket.Value;
    }

    private sealed class MatchHost
    {
        public DateTime LastAsked { get; set; }

        public DateTime FreeAt { get; set; }
    }

    private sealed class OpenGame(GameRecord record, GameHost host, DateTime since)
    {
        public string Id => record.Id.Value;

        public GameRecord Record => record;

        public GameHost Host => host;

        public List<Search> Players { get; } = [];

        public DateTime Since { get; set; } = since;

        public bool IsReady { get; set; }

        public bool IsWith(string playerId) => Players.Exists(player => player.Member.Id.Value == playerId);
    }
}
