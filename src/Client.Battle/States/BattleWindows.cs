using Client.Screens;
using Client.View;

namespace Client.Battle;

/// <summary>All screens of a match, registered in the order in which they lie over each other.</summary>
public sealed class BattleWindows
{
    public BattleWindows(IWindowsStack windows, bool videoProdMode)
    {
        var (incomeDamage, movingPoints, movingPointers) = (
            windows.RegisterWindowForUsage<IIncomeDamageContainerWindow>(), windows.RegisterWindowForUsage<IMovingPointsContainerWindow>(),
            windows.RegisterWindowForUsage<IMovingPointersWindow>());
        var hp = windows.RegisterWindowForUsage<IHpWindow>();
        var weakSpots = windows.RegisterWindowForUsage<IWeakSpotContainerWindow>();
        var deathMarkers = windows.RegisterWindowForUsage<IDeathMarkerWindow>();
        var damageNumbers = windows.RegisterWindowForUsage<IDamageNumbersWindow>();
        var hud = windows.RegisterWindowForUsage<IHudWindow>();
        var controls = windows.RegisterWindowForUsage<IPlayerControlsWindow>();
        var killLog = windows.RegisterWindowForUsage<IKillLogWindow>();
        Hud = new BattleHudWindows(hp, deathMarkers, hud, windows.RegisterWindowForUsage<IMiniMapWindow>());
        BattleTutorialWindow = windows.RegisterWindowForUsage<IBattleTutorialWindow>();
        var tharnSelect = windows.RegisterWindowForUsage<ITharnSelectWindow>();
        var (matchStatistic, postCombatStatistic, matchResult) = (
            windows.RegisterWindowForUsage<IMatchStatisticWindow>(), windows.RegisterWindowForUsage<IPostCombatStatisticWindow>(),
            windows.RegisterWindowForUsage<IMatchResultWindow>());
        var (death, killCam) = (windows.RegisterWindowForUsage<IDeathWindow>(), windows.RegisterWindowForUsage<IKillCamWindow>());
        if (videoProdMode) VideoProdSettingsWindow = windows.RegisterWindowForUsage<IVideoProdSettingsWindow>();
        DebuggingWindow = windows.RegisterWindowForUsage<INetworkDebuggingWindow>();
        CheatWindow = windows.RegisterWindowForUsage<ICheatWindow>();
        CheatWindow.Categories = CheatWindowCategories.Game;
        var choosePoint = windows.RegisterWindowForUsage<IChooseSpawnPointWindow>();
        SingleOfferPopup = windows.RegisterPopupForUsage<ISingleOfferPopup>();
        PostCombatVideoAdPopup = windows.RegisterPopupForUsage<IPostCombatVideoAdPopup>();
        SettingsWindow = windows.RegisterPopupForUsage<ISettingsWindow>();
        LeaveMatchPopup = windows.RegisterPopupForUsage<ILeaveMatchPopup>();
        GameNoConnectionPopup = windows.RegisterPopupForUsage<IGameNoConnectionPopup>();
        ResourcesLoadingWindow = windows.RegisterWindowForUsage<IResourcesLoadingWindow>();
        ErrorPopup = windows.RegisterPopupForUsage<ICommonDialog>();
        TharnSpinnerPopup = windows.RegisterPopupForUsage<ITharnSpinnerPopup>();
        Overlays = new BattleOverlayWindows(
            incomeDamage, movingPoints, movingPointers, weakSpots, damageNumbers, controls, killLog, tharnSelect, matchStatistic,
            postCombatStatistic, matchResult, death, killCam, choosePoint, windows.RegisterPopupForUsage<IMatchEndNotifyPopup>());
    }

    public BattleHudWindows Hud { get; }

    public BattleOverlayWindows Overlays { get; }

    public IBattleTutorialWindow BattleTutorialWindow { get; }

    /// <summary>Null unless the client is used for filming.</summary>
    public IVideoProdSettingsWindow? VideoProdSettingsWindow { get; }

    public INetworkDebuggingWindow DebuggingWindow { get; }

    public ICheatWindow CheatWindow { get; }

    /// <summary>For whoever sells premium on the results.</summary>
    public ISingleOfferPopup SingleOfferPopup { get; }

    public IPostCombatVideoAdPopup PostCombatVideoAdPopup { get; }

    public ICommonDialog ErrorPopup { get; }

    public ITharnSpinnerPopup TharnSpinnerPopup { get; }

    public ISettingsWindow SettingsWindow { get; }

    public ILeaveMatchPopup LeaveMatchPopup { get; }

    public IGameNoConnectionPopup GameNoConnectionPopup { get; }

    public IResourcesLoadingWindow ResourcesLoadingWindow { get; }

    /// <summary>Everything that belongs to the fight itself.</summary>
    public void ShowFight(bool show)
    {
        ShowMarkers(show);
        Overlays.ShowFight(show);
        Hud.Hud.SetShown(show);
        Hud.MiniMap.SetShown(show);
        BattleTutorialWindow.SetShown(show);
    }

    /// <summary>What points at things in the world.</summary>
    public void ShowMarkers(bool show)
    {
        ReadOnlySpan<IExtendedWindow> markers =
            [Hud.Hp, Hud.DeathMarkers, Overlays.MovingPoints, Overlays.MovingPointers, Overlays.WeakSpots, Overlays.IncomeDamage];
        foreach (var window in markers) window.SetShown(show);
    }

    /// <summary>What developers and testers have beside the fight.</summary>
    public void ShowTools(bool show)
    {
        DebuggingWindow.SetShown(show);
        CheatWindow.SetShown(show);
    }
}
