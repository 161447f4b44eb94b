using Client.Tutorials;
using Session.Models;
using Tharn.Content;
using Tharn.Net;
using Tharn.Net.Gameplay;

namespace Client.Battle;

/// <summary>The player chooses where the creature enters: at the base or at a tower of the team.</summary>
public sealed class ChooseSpawnPointState(BattleStateArgs args, uint selectedTharnId) : BaseBattleViewState(args)
{
    private bool _initialized;
    private bool? _tutorialEnabled;
    private TutorialFlag? _chooseControlPointTutorFlag;

    public override BattleState State => BattleState.SpawnPointSelect;

    public override void OnEnter()
    {
        base.OnEnter();
        Updaters.SetPlacesTutorial(false);
    }

    protected override void GoBack() => SetNewState(Factory.CreateTharnSelectingState());

    protected override void OnPreModelUpdateInternal(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        var window = Windows.Overlays.ChoosePoint;
        if (!TharnSelectionRequired(applicationModel)) SetNewState(Factory.CreateBattleState());
        else if (window.GoBattle) modelOperations.SelectTharn(new SpawnRequest(selectedTharnId, window.SelectedPoint));
        else if (window.ChangeTharn) GoBack();
        else if (OpensTable(window.BattleInfoBar)) SetNewState(Factory.CreatePauseState(State, selectedTharnId));
        else if (window.BattleInfoBar.SettingsClick) Windows.SettingsWindow.Show();
    }

    protected override void OnPostModelUpdateInternal(IApplicationModel applicationModel, GameStateModel model)
    {
        var (window, tutorial) = (Windows.Overlays.ChoosePoint, Args.TutorialModel);
        // A frame later the bright fight would flash between two dark screens.
        if (!_initialized)
        {
            if (model.GameState.RuleBook.DropTeamMember[selectedTharnId] is { } member)
                window.SetSelectedTharn(member.TharnDbId, member.TharnGrade);
            window.Show();
            _initialized = true;
        }

        Updaters.Watch(model);
        Updaters.UpdatePlaces(model);
        if (window.GoBattle && _chooseControlPointTutorFlag is { Result: TutorialFlagResult.None } flag)
            tutorial.SetFlagAsFinished(flag, TutorialFlagResult.Completed);
        if (_tutorialEnabled != tutorial.TutorialIsEnabled) SetTutorial(pointChosen: window.SelectedPoint != 0);
        if (window.ChangePoint && _chooseControlPointTutorFlag is not null) SetTutorial(true);
    }

    private void SetTutorial(bool pointChosen)
    {
        var tutorial = Args.TutorialModel;
        _tutorialEnabled = tutorial.TutorialIsEnabled;
        _chooseControlPointTutorFlag = tutorial.GetFlag(TutorialFlagType.ChoosePointSpawn);
        var isShown = _chooseControlPointTutorFlag is { CanBeShown: true } && tutorial.TutorialIsEnabled;
        if (isShown)
        {
            _chooseControlPointTutorFlag!.IsShown = true;
            tutorial.FlagViewCountIncrement(_chooseControlPointTutorFlag);
        }

        Windows.Overlays.ChoosePoint.SetTutorial(isShown, pointChosen);
        Updaters.SetPlacesTutorial(isShown && !pointChosen);
    }
}
