/*
 * Runs the end of a match in two phases. OnEnter shows the result and starts a sequence that
 * lowers the time scale; when it completes, by itself or through a skip click, ShowStatistics
 * swaps the result for the table. Meanwhile the updates fill the results once, keep drawing the
 * world while a model exists, and wait for Continue to move to the disposing state.
 */
using Client.Models;
using Engine;

namespace Client.Battle.States;

/// <summary>
/// The match is over: time slows down behind the result, then the table shows how everybody did, until the player goes on. The match itself
/// may be gone by then.
/// </summary>
public sealed class ResultState(BattleStateArgs args) : IBattleState
{
    private const float SlowDownSeconds = 7;
    private const double SlowestTime = 0.01;

    private Sequence? _sequence;
    private bool _initialized;

    public BattleState State => BattleState.Result;

    public void OnEnter()
    {
        args.Windows.Overlays.MatchResult.Show();
        var time = args.Time;
        time.TimeScale = 1;
        // Unscaled, because a sequence that followed the time scale would slow itself down as it
        // lowers that scale.
        _sequence = Sequence.New().Unscaled().Number(() => time.TimeScale, value => time.TimeScale = value, SlowestTime, SlowDownSeconds)
            .OnComplete(ShowStatistics);
    }

    public void OnExit()
    {
        // Stopped before the scale is restored, or the sequence could overwrite the 1 set below.
        _sequence?.Kill();
        _sequence = null;
        args.Time.TimeScale = 1;
        args.Time.ResetScaledTime();
    }

    public void OnPreModelUpdate(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        if (!_initialized && applicationModel.GameStateModel is { } model)
        {
            args.Windows.Overlays.MatchResult.Initialize(model.GameState, model.ClientId);
            args.Updaters.FillResults(model);
        }

        // Set even without a model: only the first update can fill the results.
        _initialized = true;
        args.Updaters.UpdateResults();
        if (args.Windows.Overlays.PostCombatStatistic.Continue.TryGet()) args.StateSetter.SetNewState(args.Factory.CreateDisposingState());
    }

    public void OnPostModelUpdate(IApplicationModel applicationModel)
    {
        if (applicationModel.GameStateModel is { } model)
        {
            args.Updaters.UpdateWorld(model);
            args.Updaters.Watch(model);
            args.Updaters.UpdateEffects(model, applicationModel.NormalizedInterpolationTime);
        }

        if (args.Windows.Overlays.MatchResult.SkipClick) _sequence?.Complete();
    }

    private void ShowStatistics()
    {
        // Once this is null, later skip clicks have no effect and OnExit has nothing to kill.
        _sequence = null;
        args.Windows.Overlays.MatchResult.Hide();
        args.Windows.Overlays.PostCombatStatistic.Show();
    }
}
