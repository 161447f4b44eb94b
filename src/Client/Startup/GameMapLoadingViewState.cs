using Client.Screens;
using Client.Sound;
using Client.View;
using Engine;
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
    private readonly MatchMapLoader _mapLoader = new(viewArgs);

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
        if (!WatchConnection(applicationModel) || applicationModel.State != ApplicationState.InGame || ViewArgs.World3DView!.IsLoading)
            return;
        if (!_mapLoader.Load(
            applicationModel, played => Fill(played, SingletonUtils.GetMatchMode(applicationModel.InterpolatedState!)), out var isLeft))
        {
            if (isLeft) SetNewState(Factory.CreateLobbyLoadingViewState());
            return;
        }

        var seconds = ViewArgs.Time!.UnscaledTime - _startTime;
        var isReady = HasChoice(applicationModel) && !Runtime.Current.Graphics.IsPreparing;
        if (seconds > MinSeconds && (seconds > MaxSeconds || isReady)) SetNewState(Factory.CreateBattleViewState());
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
