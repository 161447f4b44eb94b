using Client.Analytics;
using Client.Screens;
using Client.View;
using Engine;
using Nexarch.Domain.Model.Bundles;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Net.Gameplay;

namespace Client.Startup;

/// <summary>
/// Every way to the lobby leads through here, from the start of the program or from a match however that went. So whatever is left of a
/// match ends here: its connection, its map, and results that the backend has not taken yet.
/// </summary>
public sealed class LobbyLoadingViewState(BaseViewStateArgs viewArgs) : BaseViewState(viewArgs)
{
    private bool _isLobbyActive;

    public override string StateId => "lobby_loading";

    protected override void RegisterWindows() => ViewArgs.WindowsStack.RegisterWindowForUsage<IResourcesLoadingWindow>();

    protected override void OnEnterDerived(IApplicationModel applicationModel)
    {
        if (applicationModel.MetaData is not { } metaData) return;
        SendUnsentResults(metaData);
        ViewArgs.TutorialModel?.RefreshTutorial(metaData);
        if (metaData.LatestPlayerSnapshot is not null) ChooseWhatToCollect(metaData);
    }

    protected override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        if (IsInMatch(applicationModel)) modelOperations.Disconnect();
        if (_isLobbyActive) ViewArgs.Lobby3DView?.Update();
    }

    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        // A map that was on its way arrives first.
        if (IsInMatch(applicationModel) || ViewArgs.World3DView is { IsLoading: true }) return;
        if (ViewArgs.Lobby3DView is { } lobby)
        {
            if (!_isLobbyActive)
            {
                _isLobbyActive = true;
                lobby.SetActive(true);
                if (applicationModel.MetaData?.LatestPlayerSnapshot is { } player) lobby.ShowTeam(player.DropTeam);
            }

            if (!lobby.IsLoaded) return;
        }
        else
        {
            // The next match needs a whole map, even if it is the same.
            ViewArgs.World3DView?.UnloadWorld();
        }

        SetNewState(ViewArgs.ViewStateFactory.CreateLobbyViewState(withCameraMove: true));
    }

    private static bool IsInMatch(IApplicationModel model) =>
        model.State is ApplicationState.InGame or ApplicationState.ConnectingToGame or ApplicationState.GameSearching;

    /// <summary>The program may have ended, or the link been lost, before the backend heard of a match on this machine.</summary>
    private void SendUnsentResults(IMetaData metaData)
    {
        if (ViewArgs.PrefsDataProvider is not { } preferences) return;
        foreach (var statistic in preferences.GetAllGameplayStatistic()) _ = Send(statistic);

        async Task Send(LocalGameplayStatistic statistic)
        {
            var analytics = ViewArgs.AnalyticsService;
            analytics?.SendSaveLocalGameResultEvent(statistic, justAfterGame: false);
            if (await metaData.SaveGameResult(statistic) is not null) preferences.RemoveGameplayStatistic(statistic.GameId);
            else analytics?.SendEvent("save_game_result_null_response", new Dictionary<string, object> { ["game_id"] = statistic.GameId });
        }
    }

    /// <summary>Which buttons players press, and where they touch the screen, is collected from a few of them.</summary>
    private void ChooseWhatToCollect(IMetaData metaData)
    {
        try
        {
            if (IsInShare("button_tap_send_factor", 359, "uiAnalysisFactor")) UiAnalyticsService.Initialize(ViewArgs.AnalyticsService);
            if (ViewArgs.HeatmapHelper is not { } heatmap || !metaData.Catalog.HeatmapToggle) return;
            var window = Runtime.Current.Screen;
            if (IsInShare("heatmap_send_factor", 773, "heatMapFactor") && PlayerSample.IsAspectReqMet(window.Width, window.Height))
                heatmap.SetActive(true);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }

        bool IsInShare(string setting, int noiseFactor, string factorName) => PlayerSample.IsRandomFactorReqMet(
            metaData.PlayerId, noiseFactor, metaData.Catalog.Raw.Settings.GetDoubleOptional(setting).GetOrElse(0), factorName);
    }
}
