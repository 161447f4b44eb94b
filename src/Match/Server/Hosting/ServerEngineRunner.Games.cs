using Tharn.Common.Logger;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Server.Meta;
using Tharn.Sim;

namespace Tharn.Server;

public sealed partial class ServerEngineRunner
{
    private const double ExtendTimeout = 1;
    private const double GameCreationCooldown = 10;

    /// <summary>Ticks travel in 16 bits, so that no match lasts longer.</summary>
    private const float MaxGameAge = 3276.7f;

    /// <summary>People who lost the line may still come back to a match that no backend knows.</summary>
    private const double MaxAbandonedS = 30;

    private readonly GameState.GameStatePools _gameStatePools = new();
    private readonly List<IGameInstance> _instances = [];
    private readonly List<FullGameCreationRequest> _newGameRequests = [];
    private GameInstanceBuilder? _gameInstanceBuilder;

    /// <summary>The running matches.</summary>
    public IReadOnlyList<IGameInstance> Instances => _instances;

    /// <summary>The first match always fits: whatever keeps an empty server busy passes.</summary>
    private bool HasRoomForMatch =>
        _instances.Count == 0 || (_instances.Count < _parts.MaxMatches && !_telemetry.HasPerformanceProblems);

    /// <summary>Begins a match that no backend asked for. It runs once it is complete and <see cref="Add"/> got it.</summary>
    public GameInstanceBuilder CreateDebugMatch(int bots) => _parts.CreateDebug(_gameStatePools, bots);

    /// <summary>From now on the server runs the match, and disposes it.</summary>
    public void Add(IGameInstance game) => _instances.Add(game);

    /// <summary>One step a frame, so that the matches already running do not stall.</summary>
    private void CreateGames()
    {
        var gameId = _gameInstanceBuilder?.GameId ?? "";
        try
        {
            if (_gameInstanceBuilder is { } builder)
            {
                var start = _time.ElapsedMilliseconds;
                builder.Next();
                _telemetry.CreateGameDuration.Add((int)(_time.ElapsedMilliseconds - start), _time.UnscaledTime);
                if (builder.Result is not { } game) return;
                _gameInstanceBuilder = null;
                Log.Info("Game " + gameId + " created successfully");
                _ = AcceptGame(game);
                return;
            }

            if (TakeReadyRequest() is not { } request) return;
            gameId = request.Id;
            Log.Info(request.CreationLog);
            Begin(request);
        }
        catch (Exception failure)
        {
            Log.Error($"Failed to create game {gameId}: {failure}");
            _gameInstanceBuilder?.Dispose();
            _gameInstanceBuilder = null;
        }
    }

    private FullGameCreationRequest? TakeReadyRequest()
    {
        if (_metaContext.LastCatalog is null || _time.UnscaledTime - _metaContext.LastGameCreationTime < GameCreationCooldown) return null;
        var index = _newGameRequests.FindLastIndex(request => request.Ready);
        if (index < 0) return null;
        var found = _newGameRequests[index];
        _newGameRequests.RemoveAt(index);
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
            _gameStatePools);
        _telemetry.CreateGameDuration.Add((int)(_time.ElapsedMilliseconds - start), _time.UnscaledTime);
        _telemetry.CreateGameDuration.Add(request.PrepareDuration, _time.UnscaledTime);
    }

    /// <summary>The match begins once the backend still wants it. Frames go on meanwhile.</summary>
    private async Task AcceptGame(GameInstance game)
    {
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

        game.Dispose();
    }

    private void RejectGameCreationRequests(string reason)
    {
        foreach (var request in _newGameRequests) _metaContext.RejectGame(request.Id, reason);
        _newGameRequests.Clear();
    }

    private void UpdateGames()
    {
        for (var i = _instances.Count - 1; i >= 0; i--)
        {
            var game = _instances[i];
            try
            {
                UpdateGame(game);
            }
            catch (Exception failure)
            {
                Log.Exception(failure);
            }

            var isTooOld = game.InstanceCreationTime + MaxGameAge < _time.UnscaledTime;
            var isAbandoned = game.IsDebug && game.ClientManager.AbandonedForS > MaxAbandonedS;
            if (!isTooOld && !isAbandoned && game.MatchState != MatchState.ReadyToDispose) continue;
            if (isTooOld) Log.Error("Game disposed by emergency timeout " + game.Id);
            else Log.Info("Game " + game.Id + " disposed");
            DisposeGame(i);
        }
    }

    private void UpdateGame(IGameInstance game)
    {
        var start = _time.ElapsedMilliseconds;
        var now = _time.UnscaledTime;
        game.Update((float)_time.UnscaledDeltaTime);
        if (now - game.InstanceCreationTime < game.AllowConnectionsForS
            && game.ClientManager.Stats.TotalClientCount < _parts.GamePlaySettings.MaxPlayersPerMatch
            && now - game.LastExtensionTryTime > ExtendTimeout && !_telemetry.HasPerformanceProblems && !game.IsExtending)
            _ = game.Extend(_metaContext, (float)now);
        _telemetry.InstanceTickDuration.Add((int)(_time.ElapsedMilliseconds - start), now);
        _telemetry.Saturation.Add((int)(game.TimeCapacitor * GameState.Hz), now);
    }

    private void DisposeGame(int index)
    {
        var game = _instances[index];
        _instances.RemoveAt(index);
        _telemetry.FinishedGamesCount.Value = ++FinishedGameCount;
        Log.Info($"Finished {FinishedGameCount} games, uptime is {(int)_time.UnscaledTime} seconds");
        game.Dispose();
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
