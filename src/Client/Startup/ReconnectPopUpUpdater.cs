using Client.Screens;
using Session.Analytics;
using Session.Models;

namespace Client.Startup;

/// <summary>While the connection to a match is lost, asks whether to come back or to leave.</summary>
public sealed class ReconnectPopUpUpdater(
    IGameNoConnectionPopup popup, IGameplayDisconnectionFlow disconnectionFlow, ITechnicalStatisticCollector? statistics,
    IAnalyticsService? analytics)
{
    private static readonly Dictionary<string, string> NoParameters = [];

    /// <summary>The popup waits for the player's answer.</summary>
    public bool PromptShown { get; private set; }

    public void PreModelUpdate(ApplicationState state, IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        var (isLeaving, isReconnecting) = (popup.LeaveGame.TryGet(), popup.Reconnect.TryGet());
        if (isLeaving) analytics?.SendEvent("reconnect_popup_leave", NoParameters, false);
        if (isReconnecting) analytics?.SendEvent("reconnect_popup_reconnect", NoParameters, false);
        if (state == ApplicationState.Idle)
        {
            Hide();
            return;
        }

        if (isReconnecting && PromptShown && state == ApplicationState.ConnectingToGame && applicationModel.GamePlayConnectionLost)
        {
            PromptShown = false;
            popup.Show();
            SendLastPeriod(applicationModel.GameId, "reconnect_reconnect_trying");
            popup.ShowReconnectionProcessCircle();
            modelOperations.Reconnect();
        }
        else if (isLeaving && PromptShown)
        {
            PromptShown = false;
            disconnectionFlow.Disconnect(modelOperations);
        }
    }

    public void PostModelUpdate(ApplicationState state, IApplicationModel applicationModel)
    {
        // Of a match that is gone another popup speaks.
        if (state == ApplicationState.InGame || applicationModel.GameNotFound)
        {
            Hide();
            return;
        }

        var isLost = state == ApplicationState.ConnectingToGame && applicationModel.GamePlayConnectionLost;
        if (!isLost || PromptShown) return;
        PromptShown = true;
        popup.Show();
        SendLastPeriod(applicationModel.GameId, "reconnect_popup_show");
        popup.ShowInputRequest();
    }

    private void SendLastPeriod(string gameId, string eventName)
    {
        if (statistics is not null) analytics?.SendGameplayTechStatistic(eventName, statistics.GetLastPeriodStatistic(gameId));
    }

    private void Hide()
    {
        PromptShown = false;
        if (popup.IsShown) popup.Hide();
    }
}
