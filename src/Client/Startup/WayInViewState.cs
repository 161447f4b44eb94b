using Client.Screens;
using Client.View;
using Session.Models;

namespace Client.Startup;

/// <summary>Base of the places between lobby and battle, in each of which the match may be lost before it is seen.</summary>
public abstract class WayInViewState(BaseViewStateArgs viewArgs) : BaseViewState(viewArgs)
{
    private readonly ReconnectPopUpUpdater _reconnectPopUpUpdater = new(
        viewArgs.WindowsStack.RegisterPopupForUsage<IGameNoConnectionPopup>(), new SimpleGameplayDisconnectionFlow(),
        viewArgs.TechnicalStatisticCollector, viewArgs.AnalyticsService);

    private readonly GameNotFoundPopupUpdater _gameNotFoundPopupUpdater =
        new(viewArgs.WindowsStack.RegisterPopupForUsage<IGameNotFoundPopup>());

    protected ViewStateFactory Factory => ViewArgs.ViewStateFactory;

    protected override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel) =>
        _reconnectPopUpUpdater.PreModelUpdate(applicationModel.State, modelOperations, applicationModel);

    /// <summary>Asks the player while the match is lost, and leads back to the lobby once it is given up.</summary>
    /// <param name="mayAsk">False holds the offer to reconnect back.</param>
    /// <returns>The client is in the match or on its way there, and nothing waits for an answer.</returns>
    protected bool WatchConnection(IApplicationModel applicationModel, bool mayAsk = true)
    {
        var state = applicationModel.State;
        if (mayAsk) _reconnectPopUpUpdater.PostModelUpdate(state, applicationModel);
        _gameNotFoundPopupUpdater.PostModelUpdate(applicationModel.GameNotFound, out var skipTheRest, out var confirmed);
        if (skipTheRest) return false;
        if (!confirmed && state is ApplicationState.InGame or ApplicationState.ConnectingToGame) return !_reconnectPopUpUpdater.PromptShown;
        SetNewState(Factory.CreateLobbyLoadingViewState());
        return false;
    }
}
