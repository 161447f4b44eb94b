using Client.Tutorials;
using Tharn.Common;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Net.Gameplay;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>
/// Shows one hint at a time over the fight: the most urgent that applies, with a pause between two. What saves a life waits for nothing.
/// </summary>
public sealed class BattleTutorialUpdater : IDisposable
{
    private readonly BattleTutorialServices _services;
    private readonly ITutorialModel _tutorialModel;
    private readonly FlagUpdater[] _flagUpdaters;
    private TutorialFlag? _currentFlag;
    private double _shownAt;
    private double _pauseFrom;
    private bool _tutorialEnabled;
    private bool _isInitialized;

    public BattleTutorialUpdater(BattleTutorialServices services)
    {
        (_services, _tutorialModel) = (services, services.Model);
        (_tutorialEnabled, _pauseFrom) = (_tutorialModel.TutorialIsEnabled, Now);
        _flagUpdaters = _tutorialModel.TutorialDb is null ? [] : BattleFlags.CreateUpdaters(services);
        services.Window.SwitchTutorial(_tutorialEnabled);
        services.Window.SkipFlagCount = _tutorialModel.TutorialDb?.SkipFlagsCount ?? 0;
    }

    private double Now => _services.Clock.Time;

    /// <summary>In every state of the battle, since the settings can be opened from all of them.</summary>
    public void UpdateSwitch()
    {
        var (window, settings) = (_services.Window, _services.Settings);
        if (_tutorialModel.TutorialIsEnabled != _tutorialEnabled)
        {
            _tutorialEnabled = !_tutorialEnabled;
            settings.SwitchTutorial(_tutorialEnabled);
            window.SwitchTutorial(_tutorialEnabled);
            if (!_tutorialEnabled) HideCurrentFlag();
        }

        if (window.TutorialSwitch.TryGet() || settings.TutorialSwitch.TryGet()) _tutorialModel.SwitchTutorial();
    }

    /// <summary>While the player fights, after camera and visibility.</summary>
    public void PostUpdate(GameStateModel model, bool firstBattle)
    {
        if (!_isInitialized) _services.Window.Init(firstBattle && _tutorialModel.NotFinishedFlags.Count > 0);
        _isInitialized = true;
        var world = model.GameState.WorldState;
        var isDead = world.Dead[model.ClientId] is not null;
        if (isDead || _tutorialModel.TutorialIsCompleted) HideCurrentFlag();
        if (_tutorialModel is not { TutorialIsCompleted: false, TutorialDb: { } db }) return;
        var isCombat = world.Match[SingletonUtils.EntityId] is { StateId: MatchState.Combat };
        if (isDead || !isCombat || world.CTransform[model.ClientId] is not { } place)
        {
            _pauseFrom = Now;
            return;
        }

        if (!_tutorialModel.TutorialIsDisabled) UpdateCurrentFlag();
        var situation = new Situation(model, place.Position, db);
        foreach (var updater in _flagUpdaters)
        {
            updater.PostUpdate(situation);
            if (updater.IsOutdated(situation)) HideCurrentFlag();
        }

        if (_services.Window.Skip.TryGet()) SkipCurrentFlag();
        if (_services.Window.SkipAll.TryGet()) _tutorialModel.DisableTutorial();
        if (!_tutorialModel.TutorialIsDisabled) FindHighestPriorityFlag(db.FlagsCoolDown);
    }

    public void Dispose()
    {
        // The flag outlives the match, and one that counts as shown would never be shown again.
        HideCurrentFlag();
        foreach (var updater in _flagUpdaters) (updater as IDisposable)?.Dispose();
    }

    private void UpdateCurrentFlag()
    {
        if (_currentFlag is not { } flag) return;
        if (!flag.IsShown)
        {
            Log.Info($"Hint: {flag.Settings.Id}");
            _services.Window.ShowFlag(flag.Settings.Type);
            _services.MovingPoints.ShowTutorial(flag.Settings.Type);
            (flag.IsShown, _shownAt) = (true, Now);
            flag.CurrentViewCount++;
        }

        // A task stays up for as long as it can be done.
        var isOver = flag.Settings.Completable
            ? flag.Result != TutorialFlagResult.None || (!flag.CanBeShown && WasRead(flag))
            : WasRead(flag);
        if (isOver) HideCurrentFlag();
    }

    private void FindHighestPriorityFlag(float pause)
    {
        if (_tutorialModel.GetBattleHighPriorityFlag() is not { } candidate) return;
        var savesLife = candidate.Settings.Type is TutorialFlagType.TimeToHeal or TutorialFlagType.Lava;
        if (!savesLife && Now - _pauseFrom < pause) return;
        if (_currentFlag is { } flag)
        {
            // What was just done needs no more reading: the praise for it comes at once.
            var mustBeRead = MustBeRead(flag);
            if (flag.Settings.Priority <= candidate.Settings.Priority || (mustBeRead && !savesLife)) return;
            // Nobody has seen what was cut short.
            if (mustBeRead) flag.CurrentViewCount--;
        }

        HideCurrentFlag();
        _currentFlag = candidate;
    }

    private bool WasRead(TutorialFlag flag) => Now - _shownAt >= flag.Settings.TimeView;

    private bool MustBeRead(TutorialFlag flag) => flag.Result == TutorialFlagResult.None && !WasRead(flag);

    private void SkipCurrentFlag()
    {
        if (_currentFlag is { Result: TutorialFlagResult.None } flag) _tutorialModel.SetFlagAsFinished(flag, TutorialFlagResult.Skipped);
        HideCurrentFlag();
    }

    private void HideCurrentFlag()
    {
        if (_currentFlag is not { } flag) return;
        _services.Window.HideAll(flag.Result == TutorialFlagResult.Completed);
        _services.MovingPoints.HideAllTutorialFlags();
        (flag.CanBeShown, flag.IsShown) = (false, false);
        if (flag.Result == TutorialFlagResult.None && flag.CurrentViewCount >= flag.Settings.MaxViewCount)
            _tutorialModel.SetFlagAsFinished(flag, TutorialFlagResult.Ignored);
        (_currentFlag, _pauseFrom) = (null, Now);
    }
}
