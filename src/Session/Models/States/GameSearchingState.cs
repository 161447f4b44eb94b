/*
 * Keeps at most one match request open and turns its answer into the next state. Update drives
 * this: it steps the models, lets the executor deliver finished tasks and asks again once
 * _findTask is null and RetryDelay has passed. OnGameFindSuccess enters a server match, starts a
 * local one, if need be after fetching a newer catalog, or lets the search go on or end. OnExit
 * cancels the callbacks, so a late answer cannot change the state again. The squad's variant sends
 * its own request and leaves only after calling off at the backend.
 */
using Nexarch.Domain;
using Nexarch.Domain.Model.Matchmaking.Exceptions;
using Nexarch.Gateways;
using Nexarch.Gateway.Client.Domain.Model;
using Tharn.Common.Logger;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Net.Gameplay;

namespace Session.Models;

/// <summary>Asks the backend for a match, again and again, and enters the one that is found.</summary>
public class GameSearchingState : ApplicationModelState
{
    /// <summary>
    /// In seconds, counted from the start of one request to the next, not from the answer.
    /// </summary>
    private const double RetryDelay = 1;

    private readonly CallbackExecutor _callbackExecutor = new(false);
    private readonly double _searchStartTime;
    private readonly long _enterTime;
    private double _currentRequestTime;
    /// <summary>
    /// Null only when a new request may be sent; Update asks nothing while it is set.
    /// </summary>
    private Task<IFindGameResult>? _findTask;
    private LocalGameFoundResult? _localGame;
    /// <summary>
    /// When to try the catalog again after a failed fetch; 0 while no retry is due.
    /// </summary>
    private double _nextCatalogTime;
    /// <summary>
    /// The first is set on leaving the state; the second tells whether the latest answer was a
    /// cooldown, during which the search goes on.
    /// </summary>
    private bool _isOver, _isHeldBack;

    /// <param name="factory">Makes the next state.</param>
    /// <param name="findTask">The first request, which is under way already.</param>
    public GameSearchingState(ApplicationModelStateFactory factory, Task<IFindGameResult> findTask) : base(factory)
    {
        _searchStartTime = _currentRequestTime = Services.Time.UnscaledTime;
        _enterTime = Services.Time.ElapsedMilliseconds;
        Wait(findTask);
    }

    public override ApplicationState State => ApplicationState.GameSearching;

    public override bool IsHeldBack => _isHeldBack;

    /// <summary>He doesn't ask any more, but may still hear that a match was found.</summary>
    protected bool IsLeaving { get; set; }

    private long Waited => Services.Time.ElapsedMilliseconds - _enterTime;

    /// <summary>The player does not want to wait any longer.</summary>
    public override void FinishGameSearching()
    {
        // Not awaited: a single player leaves at once, whatever the backend answers.
        Services.Meta.StopFindingGameAsync();
        Leave();
    }

    public override void OnExit()
    {
        // Update may still be running when a callback changes the state; this keeps the rest of it
        // from sending another request.
        _isOver = true;
        _callbackExecutor.CancelAll();
    }

    protected void Leave()
    {
        Services.Analytics?.SendMatchmakingFunnelEvent(MatchmakingFunnelEvent.MatchmakingLeaved, MatchmakingFunnelEvent.MatchmakingStarted);
        CountResult(MatchmakingOutcome.Cancelled);
        SetNewState(Factory.CreateIdleState());
    }

    public override void Update(TimeData timeData)
    {
        StepModels(timeData);
        if (Services.Meta.State == MetaState.Connecting)
        {
            SetNewState(Factory.CreateConnectingToMetaState());
            return;
        }

        var now = timeData.UnscaledRealTimeSinceStartUp;
        if (_localGame is not null && _nextCatalogTime > 0 && now >= _nextCatalogTime) FetchNewestCatalog();
        _callbackExecutor.Process();
        // A request sent at 10.0 and answered at 10.3 is followed by the next one after 11.0. If
        // the answer takes until 14.0, the next goes out in the same Update that delivers it.
        if (_isOver || IsLeaving || _findTask is not null || _currentRequestTime + RetryDelay >= now) return;
        _currentRequestTime = now;
        // The backend is told the time since the search began, not since the last request: begun
        // at 10 and now 15 makes 5 seconds.
        Wait(GetFindGameTask(TimeSpan.FromSeconds(now - _searchStartTime)));
    }

    protected virtual Task<IFindGameResult> GetFindGameTask(TimeSpan waitTime) =>
        Services.Meta.FindGameAsync(waitTime, Services.PreferredMapForMM);

    /// <param name="onAnswer">Called in a later frame, unless the search is over by then.</param>
    protected void Await<T>(Task<T> question, Action<T> onAnswer, Action<Exception>? onError = null) =>
        _callbackExecutor.AddCallback(new TaskCallbackContainer<T>(question, onAnswer, onError));

    /// <summary>What the backend refuses for a reason is an answer too.</summary>
    private static async Task<IFindGameResult> Hear(Task<IFindGameResult> findTask)
    {
        try
        {
            return await findTask.ConfigureAwait(false);
        }
        catch (MatchmakingOnCooldownException)
        {
            // Returned as a result, it reaches OnGameFindSuccess and the search goes on quietly;
            // as an exception it would be counted as a failure.
            return new HeldBackResult();
        }
        catch (MatchmakingTicketNotFound)
        {
            return new SquadGoneResult();
        }
    }

    /// <summary>
    /// Stores the wrapped task, which holds Update back until one of the two handlers clears it.
    /// </summary>
    private void Wait(Task<IFindGameResult> findTask) => Await(_findTask = Hear(findTask), OnGameFindSuccess, OnGameFindFail);

    private void OnGameFindSuccess(IFindGameResult result)
    {
        _isHeldBack = result is HeldBackResult;
        switch (result)
        {
            case SquadGoneResult:
                CountResult(MatchmakingOutcome.Cancelled);
                SetNewState(Factory.CreateIdleState());
                break;
            case ServerGameFoundResult found:
                Connect(found);
                break;
            case LocalGameFoundResult found when _localGame is null:
                Log.Info("Received LocalGameFoundResult");
                ReportMode(isLocal: true);
                if (found.CatalogVersion.Value == Services.Meta.CatalogVersion)
                {
                    StartLocalGame(found, Services.Meta.Catalog, false);
                    break;
                }

                // _findTask stays set here, so no further request goes out while the catalog for
                // this match is fetched.
                _localGame = found;
                FetchNewestCatalog();
                break;
            case InProgressResult or HeldBackResult:
                // Lets Update ask again once the delay is over.
                _findTask = null;
                break;
            default:
                Log.Error(result is null ? "findTask response is null" : "Game searching fail");
                // Counted per request, not per search: the search goes on and may fail again.
                CountResult(MatchmakingOutcome.Failed);
                _findTask = null;
                break;
        }
    }

    private void OnGameFindFail(Exception exception)
    {
        Log.Error(exception.Message);
        CountResult(MatchmakingOutcome.Failed);
        _findTask = null;
    }

    private void Connect(ServerGameFoundResult found)
    {
        Log.Info("Received ServerGameFoundResult");
        ReportMode(isLocal: false);
        var (server, gameId) = (found.GameServer, found.GameId.Value);
        Log.Debug($"Game Found: {gameId} server: {server}");
        (Log.GameServerAddress, Log.GameId) = (server.Host, gameId);
        // Must come before Enter: ConnectingToGameState goes back to the lobby as soon as it sees
        // an idle gameplay.
        Services.Gameplay.Connect(server.Host, server.Port, gameId, Services.Meta.PlayerId, Services.Meta.PlayerName ?? "");
        Enter(gameId);
    }

    /// <summary>The match was made for a newer catalog than this client has.</summary>
    private void FetchNewestCatalog()
    {
        // Cleared first, or Update would start another fetch in each frame while this one runs.
        _nextCatalogTime = 0;
        _callbackExecutor.AddCallback(new CallbackContainer<TharnCatalog>(
            Services.Meta.GetNewestCatalog(), catalog => StartLocalGame(_localGame!, catalog!, true), exception =>
            {
                if (exception is not null) Log.Exception(exception);
                // A fetch that fails at 20 is tried again from 21 on; the match that was found is
                // kept.
                _nextCatalogTime = Services.Time.UnscaledTime + RetryDelay;
            }));
    }

    /// <summary>
    /// restartOnFinish is true for a fetched catalog and false when the client's own one fits.
    /// </summary>
    private void StartLocalGame(LocalGameFoundResult found, TharnCatalog catalog, bool restartOnFinish)
    {
        if (found.Attributes.GetStringWithConversion("map", null) is not { } map)
        {
            // Waiting on would be for nothing.
            Log.Error($"Can't find map in LocalGameFoundResult gameId {found.Id}");
            CountResult(MatchmakingOutcome.Failed);
            SetNewState(Factory.CreateIdleState());
            return;
        }

        Services.Gameplay.CreateLocalGameInstance(new LocalGame(found.Id.Value, map, Services.Meta.PlayerId)
        {
            PlayerName = Services.Meta.PlayerName ?? "", Teams = [.. found.Teams], Catalog = catalog, Attributes = found.Attributes,
            RestartOnFinish = restartOnFinish,
        });
        Enter(found.Id.Value);
    }

    private void Enter(string gameId)
    {
        // ConnectingToGameState uses this id to ask for the result if the match turns out to be
        // gone.
        Factory.FoundGameId = gameId;
        Services.Analytics?.SendMatchmakingFunnelEvent(MatchmakingFunnelEvent.GameInfoReceived, MatchmakingFunnelEvent.MatchmakingStarted);
        // The next state adds its own time to this: 8000 ms of searching and 1500 ms of connecting
        // are reported as 9500.
        SetNewState(Factory.CreateConnectingToGameState(true, Waited));
    }

    private static void ReportMode(bool isLocal) => Log.CrashReporter?.SetProperty("LocalGameMode", isLocal ? 1 : 0);

    private void CountResult(MatchmakingOutcome outcome) =>
        Services.Analytics?.SendMatchmakingResultEvent(outcome, null, Waited, MatchmakingFigures.Of(Services.Meta));

    private sealed record HeldBackResult : IFindGameResult;

    /// <summary>A friend has called off, or is gone.</summary>
    private sealed record SquadGoneResult : IFindGameResult;
}

/// <summary>The search of a whole squad.</summary>
public sealed class SquadGameSearchingState(ApplicationModelStateFactory factory, Task<IFindGameResult> findTask, string ticketId)
    : GameSearchingState(factory, findTask)
{
    /// <summary>His friends stop too. But where they are on their way into a match already, he comes along.</summary>
    public override void FinishGameSearching()
    {
        // A second wish to leave is ignored while the first is still on its way.
        if (IsLeaving) return;

        // Stops new requests, but Update still delivers the open one. If that brings a match, the
        // state is left and the callback below is cancelled.
        IsLeaving = true;
        Await(CallOff(), isDone =>
        {
            // If the backend refused, Update goes on searching as before.
            IsLeaving = false;
            if (isDone) Leave();
        });
    }

    /// <summary>Whoever closes the game calls off too: otherwise his friends would wait for him until the backend misses him.</summary>
    public override void Dispose()
    {
        // Blocks until the call is through, but no longer than Farewell allows.
        Task.WaitAny([CallOff()], ClientSession.Farewell);
        base.Dispose();
    }

    protected override Task<IFindGameResult> GetFindGameTask(TimeSpan waitTime) => Services.Meta.FindSquadGameAsync(waitTime, ticketId);

    /// <summary>Where the line is lost, the backend notices by itself that somebody is missing.</summary>
    private async Task<bool> CallOff()
    {
        try
        {
            // Goes on without the caller's context, because Dispose blocks that thread while it
            // waits for this.
            await Services.Meta.StopFindingGameAsync().ConfigureAwait(false);
            return true;
        }
        catch (Exception exception)
        {
            // False only when the backend itself refused; after other failures the player may
            // leave.
            return exception is not ServerException;
        }
    }
}
