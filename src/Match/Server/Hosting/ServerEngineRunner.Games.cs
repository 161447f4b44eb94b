using Tharn.Common.Logger;
using Tharn.Net;
using Tharn.Server.Meta;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Server;

public sealed partial class ServerEngineRunner
{
    private const double ExtendTimeout = 1;

    /// <summary>A server in trouble gets over its last match before it begins the next.</summary>
    private const double GameCreationCooldown = 10;

    /// <summary>Milliseconds of each frame. Most steps of building a match take one or two.</summary>
    private const int CreationShareMs = 5;

    /// <summary>Ticks travel in 16 bits, so that no match lasts longer.</summary>
    private const float MaxGameAge = 3276.7f;

    /// <summary>People who lost the line may still come back.</summary>
    private const double MaxAbandonedS = 30;

    /// <summary>
    /// A backend tells players of their match for 20 s. Whoever has not knocked by then, also from a game that had to start again, has
    /// changed his mind.
    /// </summary>
    private const int MaxLateTicks = 60 * GameState.Hz;

    /// <summary>Of ended matches. Each match has its own, since matches run side by side.</summary>
    private readonly SparePools _sparePools = new();
    private readonly Workers _workers;
    private readonly List<IGameInstance> _instances = [];
    private readonly List<FullGameCreationRequest> _newGameRequests = [];
    private readonly Action<int> _updateGame;
    private GameInstanceBuilder? _gameInstanceBuilder;

    /// <summary>Matches that are built and wait for the backend's word. Until it has given it, it goes on asking for them.</summary>
    private readonly HashSet<string> _offered = [];

    /// <summary>Milliseconds in this frame by match; none for one that failed.</summary>
    private int?[] _tickDurations = new int?[16];

    /// <summary>The running matches.</summary>
    public IReadOnlyList<IGameInstance> Instances => _instances;

    /// <summary>Where nobody fights one more always fits: whatever keeps such a server busy passes.</summary>
    private bool HasRoomForMatch =>
        !_instances.Exists(game => game.MatchState < MatchState.PostCombat)
        || (_instances.Count < _parts.MaxMatches && !_telemetry.HasPerformanceProblems);

    /// <summary>Begins a match that no backend asked for. It runs once it is complete and <see cref="Add"/> got it.</summary>
    public GameInstanceBuilder CreateDebugMatch(int bots) => _parts.CreateDebug(_sparePools.Get(), bots);

    /// <summary>From now on the server runs the match, and disposes it.</summary>
    public void Add(IGameInstance game) => _instances.Add(game);

    /// <summary>
    /// In small steps, so that the matches already running do not stall: as many as fit into a frame's share, and one match at most.
    /// </summary>
    private void CreateGames()
    {
        var end = _time.ElapsedMilliseconds + CreationShareMs;
        while (TakeCreationStep() && _time.ElapsedMilliseconds < end)
        {
        }
    }

    /// <returns>Whether more can be done in this frame.</returns>
    private bool TakeCreationStep()
    {
        var gameId = _gameInstanceBuilder?.GameId ?? "";
        try
        {
            if (_gameInstanceBuilder is { } builder)
            {
                var start = _time.ElapsedMilliseconds;
                builder.Next();
                _telemetry.CreateGameDuration.Add((int)(_time.ElapsedMilliseconds - start), _time.UnscaledTime);
                if (builder.Result is not { } game) return true;
                _gameInstanceBuilder = null;
                Log.Info("Game " + gameId + " created successfully");
                _ = AcceptGame(game);
                return false;
            }

            if (TakeReadyRequest() is not { } request) return false;
            gameId = request.Id;
            Log.Info(request.CreationLog);
            Begin(request);
            return true;
        }
        catch (Exception failure)
        {
            Log.Error($"Failed to create game {gameId}: {failure}");
            _gameInstanceBuilder?.Dispose();
            _gameInstanceBuilder = null;
            return false;
        }
    }

    /// <summary>Whoever has waited longest comes first.</summary>
    private FullGameCreationRequest? TakeReadyRequest()
    {
        if (_metaContext.LastCatalog is null || _newGameRequests.Count == 0) return null;
        var isResting = _offered.Count > 0 || _time.UnscaledTime - _metaContext.LastGameCreationTime < GameCreationCooldown;
        if (_telemetry.HasPerformanceProblems && isResting) return null;
        // What a busy server hears late may have begun already.
        _newGameRequests.RemoveAll(request => _instances.Exists(game => game.Id == request.Id));
        var found = _newGameRequests.Find(request => request.Ready && !_offered.Contains(request.Id));
        if (found is not null) _newGameRequests.Remove(found);
        return found;
    }

    private void Begin(FullGameCreationRequest request)
    {
        var factory = _parts.GameInstanceFactory ?? throw new InvalidOperationException("This server makes no matches for a backend.");
        var start = _time.ElapsedMilliseconds;
        _gameInstanceBuilder = factory.CreateSequential(
            new LocalGame(request.Id, request.MapId, "")
            {
                Teams = request.Teams,
                Catalog = _metaContext.LastCatalog,
                Attributes = request.Attributes,
            },
            _sparePools.Get());
        _telemetry.CreateGameDuration.Add((int)(_time.ElapsedMilliseconds - start), _time.UnscaledTime);
        _telemetry.CreateGameDuration.Add(request.PrepareDuration, _time.UnscaledTime);
    }

    /// <summary>The match begins once the backend still wants it. Frames go on meanwhile.</summary>
    private async Task AcceptGame(GameInstance game)
    {
        _offered.Add(game.Id);
        try
        {
            if (await _metaContext.AcceptGame(game.Id))
            {
                _instances.Add(game);
                _metaContext.LastGameCreationTime = _time.UnscaledTime;
                return;
            }
        }
        catch (Exception failure)
        {
            Log.Error("Failed to accept game " + game.Id);
            Log.Exception(failure);
        }
        finally
        {
            _newGameRequests.RemoveAll(request => request.Id == game.Id);
            _offered.Remove(game.Id);
        }

        game.Dispose();
    }

    private void RejectGameCreationRequests(string reason)
    {
        foreach (var request in _newGameRequests) _metaContext.RejectGame(request.Id, reason);
        _newGameRequests.Clear();
    }

    /// <summary>
    /// The matches run side by side: each owns all that it changes. What they have in common follows when all are done, in order.
    /// </summary>
    private void UpdateGames()
    {
        _sparePools.Update(_time.UnscaledTime);
        if (_tickDurations.Length < _instances.Count) Array.Resize(ref _tickDurations, 2 * _instances.Count);
        _workers.Run(_instances.Count, _updateGame);
        MatchMaker.LeaveOtherInstances(_instances);
        for (var i = _instances.Count - 1; i >= 0; i--)
        {
            var game = _instances[i];
            if (_tickDurations[i] is { } duration) FollowUp(game, duration);
            if (IsForsaken(game)) EndNow(game);
            var isTooOld = game.InstanceCreationTime + MaxGameAge < _time.UnscaledTime;
            var isAbandoned = game.IsDebug && game.ClientManager.AbandonedForS > MaxAbandonedS;
            var isCalledOff = game.IsCalledOff && !game.ClientManager.HadPeople;
            if (!isTooOld && !isAbandoned && !isCalledOff && game.MatchState != MatchState.ReadyToDispose) continue;
            if (isTooOld) Log.Error("Game disposed by emergency timeout " + game.Id);
            else Log.Info("Game " + game.Id + " disposed");
            DisposeGame(i);
        }
    }

    /// <summary>Whether a backend's match has lost everybody whom it could still matter to.</summary>
    private static bool IsForsaken(IGameInstance game)
    {
        var (clients, gs) = (game.ClientManager, game.CurrentGameState);
        return !game.IsDebug && gs.Time > MaxLateTicks && clients.Stats.PlayerCount == 0
            && (!clients.HadPeople || (clients.AbandonedForS > MaxAbandonedS && clients.HaveAllGivenUp(gs)));
    }

    /// <summary>
    /// The time is up, and the match ends as it stands, since whoever left may have something to lose. What bots did where nobody ever came
    /// is no victory.
    /// </summary>
    private static void EndNow(IGameInstance game)
    {
        var gs = game.CurrentGameState;
        var match = gs.WorldState.Match[SingletonUtils.EntityId]!;
        if (match.StateId < MatchState.PostCombat && !game.ClientManager.HadPeople) MatchEnd.Declare(gs, MatchEndReason.Timeout, 0);
        match.StateTimeout = Math.Min(match.StateTimeout, gs.Time);
    }

    /// <summary>On any thread.</summary>
    private void UpdateGame(int index)
    {
        _tickDurations[index] = null;
        try
        {
            var start = _time.ElapsedMilliseconds;
            _instances[index].Update((float)_time.UnscaledDeltaTime);
            _tickDurations[index] = (int)(_time.ElapsedMilliseconds - start);
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
        }
    }

    /// <summary>Until somebody has come it also asks whether anybody still wants to.</summary>
    private void FollowUp(IGameInstance game, int duration)
    {
        var (now, clients) = (_time.UnscaledTime, game.ClientManager);
        var hasRoom = clients.Stats.TotalClientCount < _parts.GamePlaySettings.MaxPlayersPerMatch && !_telemetry.HasPerformanceProblems;
        if ((hasRoom || !clients.HadPeople) && now - game.InstanceCreationTime < game.AllowConnectionsForS
            && now - game.LastExtensionTryTime > ExtendTimeout && !game.IsExtending)
        {
            _ = game.Extend(_metaContext, (float)now);
        }

        _telemetry.InstanceTickDuration.Add(duration, now);
        _telemetry.Saturation.Add((int)(game.TimeCapacitor * GameState.Hz), now);
    }

    private void DisposeGame(int index)
    {
        var game = _instances[index];
        _instances.RemoveAt(index);
        _telemetry.FinishedGamesCount.Value = ++FinishedGameCount;
        Log.Info($"Finished {FinishedGameCount} games, uptime is {(int)_time.UnscaledTime} seconds");
        game.Dispose();
        _sparePools.Return(game.CurrentGameState.Pools);
    }

    private void DisposeGames()
    {
        for (var i = _instances.Count - 1; i >= 0; i--)
        {
            var index = i;
            Guard(() => DisposeGame(index));
        }

        _gameInstanceBuilder?.Dispose();
        _gameInstanceBuilder = null;
    }
}
