using Client.Screens;
using Client.Sound;
using Client.Texts;
using Client.View;
using Session.Models;
using Tharn.Common;
using Tharn.Common.RuleBook;
using Tharn.Sim.Systems;

namespace Client.Startup;

/// <summary>Says where the battle will be while its map loads, long enough to be read.</summary>
public sealed class GameMapLoadingViewState(BaseViewStateArgs viewArgs, Map? map, MatchMode matchMode) : WayInViewState(viewArgs)
{
    private const double MinSeconds = 3;

    /// <summary>Then the battle itself has to say why there is nobody to choose.</summary>
    private const double MaxSeconds = 20;

    private readonly double _startTime = viewArgs.Time!.UnscaledTime;
    private readonly IGameMapLoadingWindow _mapLoadingWindow = viewArgs.WindowsStack.RegisterWindowForUsage<IGameMapLoadingWindow>();
    private readonly ICommonDialog _missingDialog = viewArgs.WindowsStack.RegisterPopupForUsage<ICommonDialog>();
    private int? _playedMap;

    public override string StateId => "game_map_loading";

    protected override void OnEnterDerived(IApplicationModel applicationModel)
    {
        ViewArgs.PoolManager?.Clear();
        ViewArgs.Lobby3DView?.SetActive(false);
        if (map is null) return;
        Fill(map, matchMode);
        AudioWrapper.SetMetaMusicState(MetaMusicState.BattleLoading);
    }

    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        var world = ViewArgs.World3DView!;
        if (!WatchConnection(applicationModel) || applicationModel.State != ApplicationState.InGame || world.IsLoading) return;
        if (_playedMap is not { } mapId)
        {
            var state = applicationModel.InterpolatedState!;
            var playedMap = state.RuleBook.Map[SingletonUtils.EntityId]!;
            Fill(playedMap, SingletonUtils.GetMatchMode(state));
            _playedMap = playedMap.PrefabId;
            world.LoadWorldAsync(playedMap.PrefabId);
            return;
        }

        if (ViewArgs.MapDb is { } maps && (maps.GetSettings(mapId) is not { } settings || settings.RenderSceneName != world.SceneName))
        {
            LeadBack();
            return;
        }

        var seconds = ViewArgs.Time!.UnscaledTime - _startTime;
        if (seconds > MinSeconds && (seconds > MaxSeconds || HasChoice(applicationModel))) SetNewState(Factory.CreateBattleViewState());
    }

    /// <summary>The match is on a map that this client lacks. Who is told so goes home, and the match on without him.</summary>
    private void LeadBack()
    {
        if (_missingDialog.Close.TryGet())
        {
            _missingDialog.Hide();
            SetNewState(Factory.CreateLobbyLoadingViewState());
        }
        else if (!_missingDialog.IsShown)
        {
            _missingDialog.SetData(
                LocalizationKeys.MapMissingHeader, LocalizationKeys.MapMissingText, LocalizationKeys.CommonButtonOk, PopupButtonColor.Yellow);
            _missingDialog.Show();
        }
    }

    /// <summary>The server has said which creatures the player brings.</summary>
    private static bool HasChoice(IApplicationModel model)
    {
        foreach (var member in model.InterpolatedState!.RuleBook.DropTeamMember.Values)
        {
            if (member.AvatarId == model.ClientId) return true;
        }

        return false;
    }

    private void Fill(Map shownMap, MatchMode mode)
    {
        if (ViewArgs.MapDb?.GetSettings(shownMap.PrefabId) is { } settings && ViewArgs.MatchModeDb?.GetSettings(mode) is { } modeSettings)
            _mapLoadingWindow.Init(settings.MapLoadingImage, settings.MapName, modeSettings);
    }
}
