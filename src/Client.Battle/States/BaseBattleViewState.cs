using Client.View;
using Engine;
using Session.Models;
using Tharn.Common;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>
/// Base of the states in which the match goes on: the connection is watched, the world is shown, the way out is open. Each state has one
/// action for the back key, which goes with it.
/// </summary>
public abstract class BaseBattleViewState(BattleStateArgs args) : IBattleState
{
    private bool _initialized;
    private BaseBattleViewState? _successor;

    public abstract BattleState State { get; }

    public bool IsConnected { get; private set; } = true;

    protected BattleStateArgs Args => args;

    protected BattleWindows Windows => args.BattleWindows;

    protected IBattleUpdaters Updaters => args.BattleUpdaters;

    protected IBattleStateFactory Factory => args.BattleStateFactory;

    protected static InputState Input => Runtime.Current.Input;

    /// <summary>The player has no creature in play.</summary>
    public static bool TharnSelectionRequired(IApplicationModel model) =>
        model.InterpolatedState!.WorldState.Avatar[model.ClientId] is not { TharnInited: true };

    public virtual void OnEnter()
    {
        WindowActionsStack.ClearAll();
        WindowActionsStack.AddAction(OnBackKey);
    }

    public virtual void OnExit() => WindowActionsStack.Remove(OnBackKey);

    public void OnPreModelUpdate(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        args.ReconnectPopUpUpdater.PreModelUpdate(applicationModel.State, modelOperations, applicationModel);
        if (applicationModel.State != ApplicationState.InGame) return;
        args.SharedCheatUpdater.Update();
        args.GameCheatUpdater.Update(modelOperations, applicationModel);
        var model = applicationModel.GameStateModel!;
        var input = default(Sample);
        WriteInput(ref input);
        modelOperations.SetInput(input);
        if (!_initialized)
        {
            args.SettingsUpdater.Init(inBattle: true);
            model.SetCurrentPlayer(model.ClientId);
            _initialized = true;
        }

        args.SettingsUpdater.PreModelUpdate();
        var (leaving, settings) = (Windows.LeaveMatchPopup, Windows.SettingsWindow);
        if (settings.Leave.TryGet()) AskToLeave(applicationModel);
        if (leaving.Leave.TryGet())
        {
            SetNewState(Factory.CreateDisposingState());
            return;
        }

        if (leaving.IsShown && leaving.Close.TryGet())
        {
            leaving.Hide();
            settings.Hide();
        }

        OnPreModelUpdateInternal(modelOperations, applicationModel);
    }

    public void OnPostModelUpdate(IApplicationModel applicationModel)
    {
        args.ReconnectPopUpUpdater.PostModelUpdate(applicationModel.State, applicationModel);
        if (applicationModel.State == ApplicationState.Idle)
        {
            SetNewState(Factory.CreateDisposingState());
            return;
        }

        var wasConnected = IsConnected;
        IsConnected = applicationModel.State == ApplicationState.InGame;
        if (!IsConnected)
        {
            if (wasConnected) Updaters.EndShots();
            // The player needs the pointer for the answer.
            Input.WantsMouseCaptured = false;
            return;
        }

        var model = applicationModel.GameStateModel!;
        Updaters.UpdateWorld(model);
        AnrProfiler.Sample("misc_update");
        OnPostModelUpdateInternal(applicationModel, model);
        // The screens of a state that has just taken over would be drawn once with what they showed the last time.
        _successor?.OnPostModelUpdateInternal(applicationModel, model);
        AnrProfiler.Sample("fx_update");
        Updaters.UpdateEffects(model, applicationModel.NormalizedInterpolationTime);
        if (model.GameState.WorldState.Match[SingletonUtils.EntityId] is not { StateId: MatchState.PostCombat }) return;
        SetNewState(Factory.CreateResultState());
        // Whoever chose a creature would see the arena from high above for one frame.
        Updaters.WatchEnd(model);
    }

    public void AskToLeave(IApplicationModel applicationModel)
    {
        Windows.LeaveMatchPopup.SetData(IsEliminated(applicationModel));
        Windows.LeaveMatchPopup.Show();
    }

    protected static bool IsFirstBattle(IApplicationModel model) => model.MetaData is { GamesCount: 0 };

    protected static bool IsEliminated(IApplicationModel model) =>
        model.InterpolatedState!.WorldState.Eliminated[model.ClientId] is not null;

    /// <summary>By the bar's button, or by the key that is held for the table.</summary>
    protected static bool OpensTable(IBattleInfoBarWindow bar) => bar.MenuClick || Input.WasPressed(Key.Tab);

    protected static bool ClosesTable(IBattleInfoBarWindow bar) => bar.BackClick || Input.WasReleased(Key.Tab);

    protected void SetNewState(IBattleState state)
    {
        _successor = state as BaseBattleViewState;
        args.StateSetter.SetNewState(state);
    }

    /// <summary>Only a player whose creature is in play does anything.</summary>
    protected virtual void WriteInput(ref Sample input)
    {
    }

    protected virtual void OnPreModelUpdateInternal(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
    }

    protected abstract void OnPostModelUpdateInternal(IApplicationModel applicationModel, GameStateModel model);

    /// <summary>The back key. Where nothing else lies under the state, it opens the settings, and with them the way out.</summary>
    protected virtual void GoBack() => Windows.SettingsWindow.Show();

    /// <summary>While the match is lost nothing goes back: a change of state would hide the popup that waits for an answer.</summary>
    private void OnBackKey()
    {
        WindowActionsStack.AddAction(OnBackKey);
        if (IsConnected) GoBack();
    }
}
