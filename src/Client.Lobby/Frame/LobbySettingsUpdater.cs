using Client.Screens;
using Client.Sound;
using Client.Tutorials;
using Client.View;
using Session.Models;

namespace Client.Lobby;

/// <summary>Opens the settings from the bar along the top, and carries out what is chosen there.</summary>
public sealed class LobbySettingsUpdater : LobbyUpdater
{
    private readonly IMetaUpBarWindow _bar;
    private readonly ISettingsWindow _window;
    private readonly ITutorialModel _tutorial;
    private readonly PopupSequenceUpdater _sequence;
    private readonly SettingsUpdater _settings;

    public LobbySettingsUpdater(
        IMetaUpBarWindow bar, ISettingsWindow window, PopupSequenceUpdater sequence, IAudioManager? audio = null, ITutorialModel? tutorial = null)
    {
        (_bar, _window, _sequence, _tutorial) = (bar, window, sequence, tutorial ?? new FakeTutorialModel());
        _settings = new SettingsUpdater(window, audio, _tutorial);
    }

    public override void Enter(IApplicationModel model) => _settings.Init(inBattle: false);

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (_bar.Settings && !_sequence.IsProcessing) _window.Show();
        _settings.PreModelUpdate();
        if (!_window.TutorialSwitch.TryGet()) return false;
        _tutorial.SwitchTutorial();
        _window.SwitchTutorial(_tutorial.TutorialIsEnabled);
        return false;
    }
}
