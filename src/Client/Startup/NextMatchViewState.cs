using Client.Screens;
using Client.Sound;
using Client.View;
using Session.Models;
using Tharn.Sim.Systems;

namespace Client.Startup;

/// <summary>
/// Takes the lobby's place for whoever plays without a backend. The first match begins at once, and so does the next after one that was
/// played to its end; after any other ending the player chooses whether to go on.
/// </summary>
public sealed class NextMatchViewState : BaseViewState
{
    private readonly MatchRoad _road;
    private readonly INextMatchWindow? _window;
    private bool _hasStarted;

    public NextMatchViewState(BaseViewStateArgs viewArgs, MatchRoad road) : base(viewArgs)
    {
        _road = road;
        if (road.LastEnding is MatchEnding.None or MatchEnding.Regular)
            viewArgs.WindowsStack.RegisterWindowForUsage<IResourcesLoadingWindow>();
        else _window = viewArgs.WindowsStack.RegisterWindowForUsage<INextMatchWindow>();
    }

    public override string StateId => "next_match";

    protected override void OnEnterDerived(IApplicationModel applicationModel)
    {
        if (_window is null) return;
        AudioWrapper.SetMetaMusicState(MetaMusicState.Default);
        _window.SetData(_road.Server is var (host, port) ? $"{host}:{port}" : null, _road.LastEnding == MatchEnding.Failed);
    }

    protected override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        if (_window?.Quit.TryGet() == true) _road.Quit();
        if (_hasStarted || _window?.Play.TryGet() == false) return;
        var (factory, isFirst) = (ViewArgs.ViewStateFactory, _road.LastEnding == MatchEnding.None);
        _road.Enter(modelOperations);
        _hasStarted = true;
        if (_road.Server is not null) SetNewState(factory.CreateGameConnectingViewState());
        else if (!isFirst) SetNewState(factory.CreateGameSearchingViewState());
    }

    /// <summary>Whoever has just waited for the program to start is spared the search screen.</summary>
    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        var factory = ViewArgs.ViewStateFactory;
        if (applicationModel.InterpolatedState is { RuleBook: var rules } state)
            SetNewState(factory.CreateGameMapLoadingViewState(rules.Map[SingletonUtils.EntityId], SingletonUtils.GetMatchMode(state)));
        else if (_hasStarted && applicationModel.State == ApplicationState.Idle) SetNewState(factory.CreateLobbyLoadingViewState());
    }
}
