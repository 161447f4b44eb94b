/*
 * Collects the services that a match's states share and builds the updaters that depend on them.
 * The constructor copies what the view arguments offer and then creates the rest in order of need:
 * the tutorial model before the settings updater, the factory before the reconnect flow that uses
 * it.
 */
using Client.Battle.Debugging;
using Client.Preferences;
using Client.Screens;
using Client.Sound;
using Client.Tutorials;
using Client.View;
using Client.View.States;
using Engine;

namespace Client.Battle.States;

/// <summary>What the states of one match share.</summary>
public sealed class BattleStateArgs
{
    public BattleStateArgs(IBattleStateSetter stateSetter, BattleWindows windows, IBattleUpdaters updaters, BaseViewStateArgs viewArgs)
    {
        (StateSetter, Windows, Updaters, ViewArgs) = (stateSetter, windows, updaters, viewArgs);
        (Time, Statistics) = (viewArgs.Time!, viewArgs.TechnicalStatisticReport);
        TutorialModel = viewArgs.TutorialModel ?? new FakeTutorialModel();
        SettingsUpdater = new SettingsUpdater(windows.SettingsWindow, viewArgs.AudioManager, TutorialModel);
        GameCheatUpdater = new GameCheatUpdater(windows.CheatWindow.Game);
        (AudioManager, DebugData) = (viewArgs.AudioManager, viewArgs.PrefsDataProvider?.CommonData.DebugData);
        TouchIndication = viewArgs.UiRootProvider?.TouchIndicationWidget;
        // The factory receives this object while it is still being built. ReconnectPopUpUpdater is
        // null at that moment and must not be read in the factory's constructor.
        Factory = new BattleStatesFactory(this);
        ReconnectPopUpUpdater = new ReconnectPopUpUpdater(
            windows.GameNoConnectionPopup, new InBattleGameplayDisconnectionFlow(Factory, stateSetter), Statistics,
            viewArgs.AnalyticsService);
    }

    public IBattleStateSetter StateSetter { get; }

    public BaseViewStateArgs ViewArgs { get; }

    public IBattleStateFactory Factory { get; }

    public BattleWindows Windows { get; }

    public IBattleUpdaters Updaters { get; }

    public ReconnectPopUpUpdater ReconnectPopUpUpdater { get; }

    public SettingsUpdater SettingsUpdater { get; }

    public ITutorialModel TutorialModel { get; }

    public GameCheatUpdater GameCheatUpdater { get; }

    /// <summary>
    /// Null when the view has no audio, so callers have to check before use.
    /// </summary>
    public IAudioManager? AudioManager { get; }

    public IDebugData? DebugData { get; }

    public ITouchIndication? TouchIndication { get; }

    public ITime Time { get; }

    public ITechnicalStatisticReport? Statistics { get; }
}
