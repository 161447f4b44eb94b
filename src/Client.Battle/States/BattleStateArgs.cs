using Client.Cheats;
using Client.Screens;
using Client.Sound;
using Client.Startup;
using Client.Tutorials;
using Client.View;
using Engine;
using Session.Analytics;
using Session.Preferences;

namespace Client.Battle;

/// <summary>What the states of one match share.</summary>
public sealed class BattleStateArgs
{
    public BattleStateArgs(IBattleStateSetter stateSetter, BattleWindows windows, IBattleUpdaters updaters, BaseViewStateArgs viewArgs)
    {
        (StateSetter, BattleWindows, BattleUpdaters, ViewArgs) = (stateSetter, windows, updaters, viewArgs);
        (Time, TechnicalStatisticCollector) = (viewArgs.Time!, viewArgs.TechnicalStatisticCollector);
        TutorialModel = viewArgs.TutorialModel ?? new FakeTutorialModel();
        SettingsUpdater = new SettingsUpdater(windows.SettingsWindow, viewArgs.AudioManager, TutorialModel);
        SharedCheatUpdater = new SharedCheatUpdater(windows.CheatWindow.Shared, TutorialModel);
        GameCheatUpdater = new GameCheatUpdater(windows.CheatWindow.Game);
        (AudioManager, DebugData) = (viewArgs.AudioManager, viewArgs.PrefsDataProvider?.CommonData.DebugData);
        TouchIndication = viewArgs.UiRootProvider?.TouchIndicationWidget;
        BattleStateFactory = new BattleStatesFactory(this);
        ReconnectPopUpUpdater = new ReconnectPopUpUpdater(
            windows.GameNoConnectionPopup, new InBattleGameplayDisconnectionFlow(BattleStateFactory, stateSetter),
            TechnicalStatisticCollector, viewArgs.AnalyticsService);
    }

    public IBattleStateSetter StateSetter { get; }

    public BaseViewStateArgs ViewArgs { get; }

    /// <inheritdoc cref="BattleViewState(BaseViewStateArgs, IBattleUpdatersFactory, Func{BattleWindows, IPremiumUpdater}, bool)"/>
    public Func<BattleWindows, IPremiumUpdater>? CreatePremium { get; init; }

    public IBattleStateFactory BattleStateFactory { get; }

    public BattleWindows BattleWindows { get; }

    public IBattleUpdaters BattleUpdaters { get; }

    public ReconnectPopUpUpdater ReconnectPopUpUpdater { get; }

    public SettingsUpdater SettingsUpdater { get; }

    public ITutorialModel TutorialModel { get; }

    public SharedCheatUpdater SharedCheatUpdater { get; }

    public GameCheatUpdater GameCheatUpdater { get; }

    public IAudioManager? AudioManager { get; }

    public IDebugData? DebugData { get; }

    public ITouchIndication? TouchIndication { get; }

    public ITime Time { get; }

    public ITechnicalStatisticCollector? TechnicalStatisticCollector { get; }
}
