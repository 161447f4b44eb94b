using Client.Battle.States;
using Client.Models;
using Client.Screens;
using Client.Sound;
using Client.Texts;
using Client.View.States;
using Tharn.Common.Logger;
using Tharn.Sim.Systems;

namespace Client.Startup;

/// <summary>Shows the search for a match until one is found or the player gives up.</summary>
public class GameSearchingViewState : BaseViewState
{
    private readonly ReconnectPopUpUpdater _reconnectPopUpUpdater;
    private readonly GameNotFoundPopupUpdater _gameNotFoundPopupUpdater;

    public GameSearchingViewState(BaseViewStateArgs viewArgs) : base(viewArgs)
    {
        var windows = viewArgs.WindowsStack;
        GameSearchWindow = windows.RegisterWindowForUsage<IGameSearchWindow>();
        _reconnectPopUpUpdater = new ReconnectPopUpUpdater(
            windows.RegisterPopupForUsage<IGameNoConnectionPopup>(), new SimpleGameplayDisconnectionFlow(), viewArgs.TechnicalStatisticReport,
            viewArgs.AnalyticsService);
        _gameNotFoundPopupUpdater = new GameNotFoundPopupUpdater(windows.RegisterPopupForUsage<IGameNotFoundPopup>());
    }

    public override string StateId => "game_searching";

    protected IGameSearchWindow GameSearchWindow { get; }

    protected override void OnEnterDerived(IApplicationModel applicationModel)
    {
        AudioWrapper.SetMetaMusicState(MetaMusicState.Matchmaking);
        GameSearchWindow.HideSubHeader();
    }

    protected override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        _reconnectPopUpUpdater.PreModelUpdate(applicationModel.State, modelOperations, applicationModel);
        Leave(modelOperations);
    }

    protected virtual void Leave(IModelOperations modelOperations)
    {
        if (GameSearchWindow.Close.TryGet()) GiveUp(modelOperations);
    }

    protected void GiveUp(IModelOperations modelOperations)
    {
        modelOperations.FinishGameSearching();
        SetNewState(ViewArgs.ViewStateFactory!.CreateLobbyViewState());
    }

    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        var state = applicationModel.State;
        if (state == ApplicationState.GameSearching) return;
        if (GameSearchWindow.AnimationIsEnd)
        {
            _reconnectPopUpUpdater.PostModelUpdate(state, applicationModel);
            if (state == ApplicationState.InGame && !_reconnectPopUpUpdater.PromptShown)
            {
                Enter(applicationModel);
                return;
            }
        }

        _gameNotFoundPopupUpdater.PostModelUpdate(applicationModel.GameNotFound, out var skipTheRest, out var confirmed);
        if (skipTheRest) return;
        if (!confirmed && state is ApplicationState.InGame or ApplicationState.ConnectingToGame) GameSearchWindow.GameFound();
        else SetNewState(ViewArgs.ViewStateFactory!.CreateLobbyViewState());
    }

    private void Enter(IApplicationModel applicationModel)
    {
        var (factory, rules) = (ViewArgs.ViewStateFactory!, applicationModel.InterpolatedState!.RuleBook);
        if (rules.Map[SingletonUtils.EntityId] is { } map)
        {
            SetNewState(factory.CreateGameMapLoadingViewState(map, rules.Match[SingletonUtils.EntityId]!.Mode));
            return;
        }

        Log.Error("No map in the rulebook");
        SetNewState(factory.CreateLobbyViewState());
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
