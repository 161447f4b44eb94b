using Client.Screens;
using Client.Sound;
using Client.View;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Startup;

/// <summary>Shows the search for a match until one is found or the player gives up.</summary>
public class GameSearchingViewState(BaseViewStateArgs viewArgs) : WayInViewState(viewArgs)
{
    public override string StateId => "game_searching";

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
        var (state, hasBeenSeen) = (applicationModel.State, GameSearchWindow.AnimationIsEnd);
        if (state == ApplicationState.GameSearching || !WatchConnection(applicationModel, mayAsk: hasBeenSeen)) return;
        if (state == ApplicationState.InGame && hasBeenSeen) Enter(applicationModel.InterpolatedState!);
        else GameSearchWindow.GameFound();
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
