using Engine;
using Session.Models;
using Tharn.Common.Logger;

namespace Client.Battle;

/// <summary>
/// The match is over: time slows down behind the banner, then the results stay until the player goes on. The match itself may be gone
/// by then. With a backend they wait for its answer and show what the match has paid; without one they are the tables alone.
/// </summary>
public sealed class ResultState(BattleStateArgs args) : IBattleState
{
    /// <summary>Milliseconds after which automated play goes on.</summary>
    public const long CloseTimeout = 7000;

    /// <summary>Milliseconds in which the results take no press: it was meant for the banner before them.</summary>
    private const long UnseenTime = 500;

    private const float SlowDownSeconds = 7;
    private const double SlowestTime = 0.01;

    /// <summary>
    /// A server goes on at full speed while its match is shown ever slower. Below this scale the picture holds: the states that it
    /// would need next are soon too old to be kept, and everybody would jump. The results come later, so nothing of the match reaches them.
    /// </summary>
    private const double SlowestFollowedTime = 0.05;

    private readonly IPostCombatStatisticWindow _results = args.BattleWindows.Overlays.PostCombatStatistic;
    private readonly IMatchResultWindow _banner = args.BattleWindows.Overlays.MatchResult;
    private Sequence? _sequence;
    private GameResultRequest? _request;
    private MatchRewards? _rewards;
    private bool _initialized;
    private long? _readyTime;

    private bool _wereShown;

    /// <summary>Their first frame may take long, and a press in it was meant for the banner too.</summary>
    private long? _seenTime;

    public BattleState State => BattleState.Result;

    private long Now => args.Time.ElapsedMilliseconds;

    public void OnEnter()
    {
        Log.GameId = null;
        _banner.Show();
        if (args.ViewArgs.HeatmapHelper is { } heatmap) args.BattleWindows.SingleOfferPopup.TrackHeatmap(heatmap, "Result");
        var time = args.Time;
        time.TimeScale = 1;
        _sequence = Sequence.New().Unscaled().Number(() => time.TimeScale, value => time.TimeScale = value, SlowestTime, SlowDownSeconds)
            .OnComplete(() =>
            {
                _sequence = null;
                ShowStatistics();
            });
    }

    public void OnExit()
    {
        _sequence?.Kill();
        _request?.Dispose();
        _rewards?.Dispose();
        args.Time.TimeScale = 1;
        args.Time.ResetScaledTime();
    }

    public void OnPreModelUpdate(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        if (!_initialized) Initialize(applicationModel);
        _initialized = true;
        args.BattleUpdaters.UpdateResults(applicationModel.MetaData);
        _request?.Update(modelOperations, applicationModel);
        // A backend's answer has them shown just before this frame is drawn, the end of the banner in the middle of it.
        if (_wereShown) _seenTime ??= Now;
        _wereShown = _results.IsShown;
        var goesOn = _results.Continue.TryGet() && Now - _seenTime >= UnseenTime && (_rewards is null || _rewards.Video.LetsPlayerGo());
        if (goesOn || _rewards is { Video.IsDeclined: true } || _request is { IsOverdue: true }) Leave();
        else _rewards?.PreUpdate(applicationModel);
    }

    public void OnPostModelUpdate(IApplicationModel applicationModel)
    {
        var model = args.Time.TimeScale > SlowestFollowedTime ? applicationModel.GameStateModel : null;
        if (model is not null) args.BattleUpdaters.UpdateWorld(model);
        args.BattleUpdaters.WatchEnd(model);
        if (model is not null) args.BattleUpdaters.UpdateEffects(model, applicationModel.NormalizedInterpolationTime);
        _rewards?.PostUpdate();
        if (args.ViewArgs.PrefsDataProvider is { CommonData.DebugData.AutoMM: true } && Now - _readyTime > CloseTimeout) Leave();
        else if (_banner.SkipClick) _sequence?.Complete();
    }

    private void Initialize(IApplicationModel applicationModel)
    {
        // Rows are made now, while everybody is still there.
        if (applicationModel.GameStateModel is { } model)
        {
            _banner.Initialize(model.GameState, model.ClientId);
            args.BattleUpdaters.FillResults(model);
        }

        if (!applicationModel.IsRewarded || applicationModel.MetaData is not { LatestPlayerSnapshot: not null } metaData)
        {
            _readyTime = Now;
            return;
        }

        _rewards = new MatchRewards(args, metaData, applicationModel.GameId);
        _request = new GameResultRequest(args.ViewArgs, applicationModel, result => Show(result, metaData));
    }

    private void Show(ReceivedResult result, IMetaData metaData)
    {
        var (summary, before) = (result.Summary, result.Before);
        _rewards!.Show(result);
        _results.SetPlayerExpUpdates(before, result.ExpChange);
        _results.SetDropTeam(before);
        _results.SetAchievements(result.Participants, summary.Achievements);
        _results.SetLeagueData(summary.LeagueTransition, before, metaData.Catalog, result.RatingChange);
        if (args.ViewArgs.PrefsDataProvider?.AccountData is { } account)
            RateUsTriggers.Update(account, summary, args.TechnicalStatisticCollector?.LatestStats?.FpsMedian, DateTime.UtcNow);
        _readyTime = Now;
        ShowStatistics();
    }

    /// <summary>Whichever comes last: the end of the banner or the result.</summary>
    private void ShowStatistics()
    {
        if (_sequence is not null || _readyTime is null) return;
        _banner.Hide();
        _results.Show();
    }

    private void Leave() => args.StateSetter.SetNewState(args.BattleStateFactory.CreateDisposingState());
}
