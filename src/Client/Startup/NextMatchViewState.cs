using Client.Models;
using Client.Screens;
using Client.View.States;
using Tharn.Sim.Systems;

namespace Client.Startup;

/// <summary>Match after match without a lobby: how each begins, and how the last one ended.</summary>
/// <param name="enter">Asks the model for a match.</param>
/// <param name="leave">The player has had enough.</param>
public sealed class MatchRoad(Action<IModelOperations> enter, Action leave)
{
    private enum Ending
    {
        /// <summary>There was no match.</summary>
        None,
        Early,
        Regular,
    }

    private Ending _last;
    private bool _hasTried;

    /// <summary>The last attempt led into no match.</summary>
    public bool HasFailed => _hasTried && _last == Ending.None;

    /// <summary>The player, or a broken connection, ended the last match before its time.</summary>
    public bool WasLeft => _last == Ending.Early;

    /// <summary>Call it once a frame, before the model's step.</summary>
    public void Watch(IApplicationModel model)
    {
        if (model.InterpolatedState is { } state && model.State == ApplicationState.InGame)
            _last = SingletonUtils.MatchEnded(state) ? Ending.Regular : Ending.Early;
    }

    public void Enter(IModelOperations modelOperations)
    {
        (_hasTried, _last) = (true, Ending.None);
        enter(modelOperations);
    }

    public void Leave() => leave();
}

/// <summary>Takes the lobby's place for whoever plays without a backend: the next match begins at once.</summary>
public sealed class NextMatchViewState : BaseViewState
{
    private readonly MatchRoad _road;
    private readonly IGameNoConnectionPopup _noConnectionPopup;
    private bool _hasStarted;

    public NextMatchViewState(BaseViewStateArgs viewArgs, MatchRoad road) : base(viewArgs)
    {
        _road = road;
        _noConnectionPopup = viewArgs.WindowsStack.RegisterPopupForUsage<IGameNoConnectionPopup>();
    }

    public override string StateId => "next_match";

    protected override void OnEnterDerived(IApplicationModel applicationModel)
    {
        if (applicationModel.MetaData is { } metaData) ViewArgs.TutorialModel?.RefreshTutorial(metaData);
        if (_road.WasLeft)
        {
            _hasStarted = true;
            _road.Leave();
        }
        else if (_road.HasFailed)
        {
            _noConnectionPopup.Show();
            _noConnectionPopup.ShowInputRequest();
        }
    }

    protected override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        if (_noConnectionPopup.IsShown && _noConnectionPopup.LeaveGame.TryGet()) _road.Leave();
        if (_hasStarted || applicationModel.State != ApplicationState.Idle) return;
        if (_noConnectionPopup.IsShown && !_noConnectionPopup.Reconnect.TryGet()) return;
        _hasStarted = true;
        _noConnectionPopup.Hide();
        _road.Enter(modelOperations);
    }

    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        if (_hasStarted && !_road.WasLeft) SetNewState(ViewArgs.ViewStateFactory!.CreateGameConnectingViewState());
    }
}
