using Client.View;
using Engine;
using Nexarch.Domain.Model.Game;
using Nexarch.Sandbox;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Meta;
using Tharn.Net.Gameplay;

namespace Client.Battle;

/// <summary>Asks the backend for the result of a match, again and again, until it has one or the time is up.</summary>
internal sealed class GameResultRequest : IDisposable
{
    /// <summary>Milliseconds.</summary>
    public const int Timeout = 10000;

    private const int RetryDelay = 1000;

    private readonly BaseViewStateArgs _services;
    private readonly Action<ReceivedResult> _show;
    private readonly LocalGameplayStatistic? _localStatistic;
    private readonly string _gameId;
    private AsyncResultState _asyncResultState;

    /// <summary>Milliseconds. A frame that hung counts as a short one, since what came meanwhile is only heard after it.</summary>
    private double _elapsed;
    private double _nextTryTime;
    private bool _isDisposed;

    /// <param name="show">If it throws, the attempt has failed.</param>
    public GameResultRequest(BaseViewStateArgs services, IApplicationModel model, Action<ReceivedResult> show)
    {
        (_services, _show, _gameId) = (services, show, model.GameId);
        _localStatistic = model.LocalGameplay is { IsLocalGame: true } local ? local.LocalGameplayStatistic : null;
        // Nobody else knows of this match yet, and the program may end before the backend answers.
        if (_localStatistic is not null) services.PrefsDataProvider?.AddGameplayStatistic(_localStatistic);
    }

    private enum AsyncResultState
    {
        NotReceived = 0,
        Receiving = 1,
        Received = 2,
    }

    public bool IsOverdue => _asyncResultState != AsyncResultState.Received && _elapsed > Timeout;

    public void Update(IModelOperations operations, IApplicationModel model)
    {
        _elapsed += Math.Min(_services.Time!.UnscaledDeltaTime, FrameClock.LongestDelta) * 1000;
        if (_asyncResultState == AsyncResultState.NotReceived && _elapsed < Timeout && _elapsed >= _nextTryTime)
            _ = GetGameResult(operations, model.MetaData!);
    }

    /// <summary>An answer that comes now is dropped.</summary>
    public void Dispose() => _isDisposed = true;

    private async Task GetGameResult(IModelOperations operations, IMetaData metaData)
    {
        _asyncResultState = AsyncResultState.Receiving;
        try
        {
            var result = await (_localStatistic is null ? operations.GetMatchResultAsync(_gameId) : Save(operations, _localStatistic));
            if (_isDisposed) return;
            var own = result?.Participants.FirstOrDefault(participant => participant.Id.Value == metaData.PlayerId);
            if (own is not { Scoreline.Data.IsEmpty: false }) throw new InvalidDataException("Can't find result for " + metaData.PlayerId);
            var response = await metaData.GetPlayerSnapshot(reloadFromServer: false);
            if (_isDisposed) return;
            _show(new ReceivedResult(
                result!.Participants, new DirezIrorodedGameSummary(own.Scoreline.Data),
                new TharnPlayerSnapshot(own.Snapshot, PlayerDataVersion.Initial, metaData.Catalog), response.Player));
            _asyncResultState = AsyncResultState.Received;
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            (_asyncResultState, _nextTryTime) = (AsyncResultState.NotReceived, _elapsed + RetryDelay);
        }
    }

    private async Task<GameResult?> Save(IModelOperations operations, LocalGameplayStatistic statistic)
    {
        var analytics = _services.AnalyticsService;
        analytics?.SendSaveLocalGameResultEvent(statistic, justAfterGame: true);
        var result = await operations.SaveMatchResultAsync(statistic);
        if (result is not null) _services.PrefsDataProvider?.RemoveGameplayStatistic(statistic.GameId);
        analytics?.SendEvent(
            result is null ? "save_game_result_null_response" : "save_game_result_success_response",
            new Dictionary<string, object> { ["game_id"] = statistic.GameId });
        return result;
    }
}
