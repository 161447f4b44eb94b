using Client.Screens;
using Client.Sound;
using Client.Texts;
using Client.View;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Startup;

/// <summary>Shows the search for a match until one is found or the player gives up.</summary>
public class GameSearchingViewState(BaseViewStateArgs viewArgs) : WayInViewState(viewArgs)
{
    /// <summary>Seconds for which a search waits for a backend that is out of reach.</summary>
    private const double Patience = 20;

    private double _secondsLost;

    public override string StateId => "game_searching";

    /// <summary>A squad's search begins and ends for all of it.</summary>
    protected virtual bool IsAlone => true;

    protected IGameSearchWindow GameSearchWindow { get; } = viewArgs.WindowsStack.RegisterWindowForUsage<IGameSearchWindow>();

    protected override void OnEnterDerived(IApplicationModel applicationModel)
    {
        AudioWrapper.SetMetaMusicState(MetaMusicState.Matchmaking);
        GameSearchWindow.HideSubHeader();
    }

    protected override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        base.OnPreModelUpdateDerived(modelOperations, applicationModel);
        // Nobody leaves a match that is found: it would go on without him. The button is gone by then, but not the back key.
        if (applicationModel.State == ApplicationState.GameSearching) Leave(modelOperations);
        else if (_secondsLost > 0) SearchAgain(modelOperations, applicationModel.State);
    }

    protected virtual void Leave(IModelOperations modelOperations)
    {
        if (GameSearchWindow.Close.TryGet()) GiveUp(modelOperations);
    }

    protected void GiveUp(IModelOperations modelOperations)
    {
        modelOperations.FinishGameSearching();
        SetNewState(Factory.CreateLobbyViewState(null, false));
    }

    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        if (WaitsForBackend(applicationModel.State)) return;
        var (state, hasBeenSeen) = (applicationModel.State, GameSearchWindow.AnimationIsEnd);
        if (state == ApplicationState.GameSearching || !WatchConnection(applicationModel, mayAsk: hasBeenSeen)) return;
        if (state == ApplicationState.InGame && hasBeenSeen) Enter(applicationModel.InterpolatedState!);
        else GameSearchWindow.GameFound();
    }

    /// <summary>The backend forgets a search when its player's link is lost. The player doesn't.</summary>
    private bool WaitsForBackend(ApplicationState state)
    {
        if (state == ApplicationState.ConnectingToMeta && IsAlone && _secondsLost < Patience)
        {
            if (_secondsLost == 0) GameSearchWindow.ShowSubHeader(LocalizationKeys.MetaReconnectionPopupConnectingText);
            _secondsLost += ViewArgs.Time!.UnscaledDeltaTime;
            return true;
        }

        if (state == ApplicationState.Idle && _secondsLost > 0) return true;
        if (_secondsLost > 0) GameSearchWindow.HideSubHeader();
        _secondsLost = 0;
        return false;
    }

    private void SearchAgain(IModelOperations modelOperations, ApplicationState state)
    {
        if (GameSearchWindow.Close.TryGet()) SetNewState(Factory.CreateLobbyViewState(null, false));
        else if (state == ApplicationState.Idle) modelOperations.StartGameSearching();
    }

    private void Enter(GameState state)
    {
        if (state.RuleBook.Map[SingletonUtils.EntityId] is { } map)
        {
            SetNewState(Factory.CreateGameMapLoadingViewState(map, SingletonUtils.GetMatchMode(state)));
            return;
        }

        Log.Error("No map in the rulebook");
        SetNewState(Factory.CreateLobbyLoadingViewState());
    }
}

/// <summary>A squad's search, which nobody leaves by accident.</summary>
public sealed class SquadGameSearchingViewState : GameSearchingViewState
{
    private readonly ICommonDialog _leavePopup;

    public SquadGameSearchingViewState(BaseViewStateArgs viewArgs) : base(viewArgs) =>
        _leavePopup = viewArgs.WindowsStack.RegisterPopupForUsage<ICommonDialog>();

    protected override bool IsAlone => false;

    protected override void OnEnterDerived(IApplicationModel applicationModel)
    {
        base.OnEnterDerived(applicationModel);
        GameSearchWindow.ShowSubHeader("squads.title");
    }

    protected override void Leave(IModelOperations modelOperations)
    {
        if (GameSearchWindow.Close.TryGet())
        {
            _leavePopup.SetData(
                "battle.leave_popup.header", "common.button.leave", "common.button.stay", "squad.leave.confirm.body", PopupButtonColor.Red,
                PopupButtonColor.Green);
            _leavePopup.Show();
        }

        if (_leavePopup.Ok.TryGet()) GiveUp(modelOperations);
        else if (_leavePopup.Close.TryGet()) _leavePopup.Hide();
    }
}
