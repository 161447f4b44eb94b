using Client.Screens;
using Client.Sound;
using Client.Texts;
using Client.View;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Startup;

/// <summary>Shows the search for a match until one is found or the player gives up.</summary>
public class GameSearchingViewState(BaseViewStateArgs viewArgs) : WayInViewState(viewArgs)
{
    /// <summary>Seconds for which a search waits for a backend that is out of reach.</summary>
    private const double Patience = 20;

    private double _secondsLost;
    private bool _hasSearched, _isHeldBack, _isUnanswered;

    /// <summary>The match server from which an answer was awaited in the last frame.</summary>
    private string _server = "";

    public override string StateId => "game_searching";

    protected IGameSearchWindow GameSearchWindow { get; } = viewArgs.WindowsStack.RegisterWindowForUsage<IGameSearchWindow>();

    protected ICommonDialog Dialog { get; } = viewArgs.WindowsStack.RegisterPopupForUsage<ICommonDialog>();

    protected override void OnEnterDerived(IApplicationModel applicationModel)
    {
        AudioWrapper.SetMetaMusicState(MetaMusicState.Matchmaking);
        ShowWhoSearches();
    }

    protected override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        base.OnPreModelUpdateDerived(modelOperations, applicationModel);
        // Nobody leaves a match that is found: it would go on without him. The button is gone by then, but not the back key.
        if (applicationModel.State != ApplicationState.GameSearching && _secondsLost == 0) return;
        if (WantsToLeave())
        {
            modelOperations.FinishGameSearching();
            if (applicationModel.State != ApplicationState.GameSearching || !WaitsForEnd()) EnterLobby();
        }
        else if (applicationModel.State == ApplicationState.Idle)
        {
            SearchAgain(modelOperations);
        }
    }

    protected virtual void ShowWhoSearches() => GameSearchWindow.HideSubHeader();

    protected virtual bool WantsToLeave() => GameSearchWindow.Close.TryGet();

    /// <summary>Whether the player stays here until the search has ended.</summary>
    protected virtual bool WaitsForEnd() => false;

    /// <summary>The search has ended without a match. False where nobody has to be told why.</summary>
    protected virtual bool ExplainEnd() => false;

    protected void EnterLobby() => SetNewState(Factory.CreateLobbyViewState());

    protected virtual void ShowFound() => GameSearchWindow.GameFound();

    protected virtual void SearchAgain(IModelOperations modelOperations) => modelOperations.StartGameSearching();

    protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        if (ExplainsSilence(applicationModel) || WaitsForBackend(applicationModel.State)) return;
        var (state, hasBeenSeen) = (applicationModel.State, GameSearchWindow.AnimationIsEnd);
        if (state == ApplicationState.GameSearching) ExplainWait(applicationModel.IsHeldBack);
        _hasSearched = state == ApplicationState.GameSearching || (_hasSearched && state == ApplicationState.Idle);
        if (_hasSearched && (state == ApplicationState.GameSearching || ExplainEnd())) return;
        if (!WatchConnection(applicationModel, mayAsk: hasBeenSeen)) return;
        if (state == ApplicationState.InGame && hasBeenSeen) Enter(applicationModel.InterpolatedState!);
        else ShowFound();
    }

    /// <summary>Nobody answers where the match is. The player goes home once he has read it, whatever the backend does meanwhile.</summary>
    private bool ExplainsSilence(IApplicationModel model)
    {
        if (_isUnanswered)
        {
            if (Dialog.IsShown && !Dialog.Close.TryGet()) return true;
            Dialog.Hide();
            SetNewState(Factory.CreateLobbyLoadingViewState());
            return true;
        }

        var server = _server;
        _server = model is { State: ApplicationState.ConnectingToGame, GamePlayConnectionLost: false } ? model.ServerAddress : "";
        if (server.Length == 0 || model.State != ApplicationState.Idle || model.GameNotFound) return false;
        Dialog.SetData(
            LocalizationKeys.CommonButtonOk, new LocalizeData(LocalizationKeys.MapMissingHeader),
            new LocalizeData("nextmatch.failed.server", server));
        Dialog.Show();
        return _isUnanswered = true;
    }

    /// <summary>The backend forgets a search when its player's link is lost. The player doesn't.</summary>
    private bool WaitsForBackend(ApplicationState state)
    {
        if (state == ApplicationState.ConnectingToMeta && _secondsLost < Patience)
        {
            if (_secondsLost == 0) GameSearchWindow.ShowSubHeader(LocalizationKeys.MetaReconnectionPopupConnectingText);
            _secondsLost += ViewArgs.Time!.UnscaledDeltaTime;
            return true;
        }

        if (state == ApplicationState.Idle && _secondsLost > 0) return true;
        if (_secondsLost > 0) ShowWhoSearches();
        _secondsLost = 0;
        return false;
    }

    private void ExplainWait(bool isHeldBack)
    {
        if (_isHeldBack == isHeldBack) return;
        _isHeldBack = isHeldBack;
        if (isHeldBack) GameSearchWindow.ShowSubHeader("matchmaking.held_back");
        else ShowWhoSearches();
    }

    private void Enter(GameState state)
    {
        if (state.RuleBook.Map[SingletonUtils.EntityId] is { } map)
        {
            SetNewState(Factory.CreateGameMapLoadingViewState(map, SingletonUtils.GetMatchMode(state)));
            return;
        }

        Log.Error("No map in the rulebook");
        SetNewState(Factory.CreateLobbyLoadingViewState());
    }
}

/// <summary>A squad's search, which nobody leaves by accident.</summary>
/// <param name="viewArgs">The client's services.</param>
/// <param name="ticketId">With it the friends are found together, also when one of them has lost his line for a moment.</param>
public sealed class SquadGameSearchingViewState(BaseViewStateArgs viewArgs, string ticketId) : GameSearchingViewState(viewArgs)
{
    private const double ForgottenSeconds = 3;

    private double _searchedAgainAt = double.NegativeInfinity;
    private bool _isLeaving, _isTold;

    protected override void ShowWhoSearches() => GameSearchWindow.ShowSubHeader("squads.title");

    protected override void SearchAgain(IModelOperations modelOperations)
    {
        _searchedAgainAt = ViewArgs.Time!.UnscaledTime;
        modelOperations.StartSquadGameSearching(ticketId);
    }

    protected override bool WantsToLeave()
    {
        if (GameSearchWindow.Close.TryGet())
        {
            Dialog.SetData(
                "squad.search.end.title", "squad.search.end", "squad.search.goon", "squad.leave.confirm.body", PopupButtonColor.Red,
                PopupButtonColor.Green);
            Dialog.Show();
        }

        if (Dialog.Close.TryGet()) Dialog.Hide();
        return Dialog.Ok.TryGet();
    }

    /// <summary>There is nothing left to call off.</summary>
    protected override void ShowFound()
    {
        if (Dialog.IsShown) Dialog.Hide();
        base.ShowFound();
    }

    /// <summary>A match may be found in the same moment. Then he goes with his friends.</summary>
    protected override bool WaitsForEnd()
    {
        Dialog.Hide();
        return _isLeaving = true;
    }

    protected override bool ExplainEnd()
    {
        if (_isLeaving || (_isTold && (Dialog.Ok.TryGet() || Dialog.Close.TryGet())))
        {
            EnterLobby();
        }
        else if (!_isTold)
        {
            _isTold = true;
            // A backend that has forgotten the search meanwhile says so at once, and no friend has called it off.
            var isForgotten = ViewArgs.Time!.UnscaledTime - _searchedAgainAt < ForgottenSeconds;
            Dialog.SetData(
                isForgotten ? LocalizationKeys.NoConnectionPopupHeader : "squad.search.ended.title",
                isForgotten ? "squad.search.forgotten" : "squad.search.ended.body",
                LocalizationKeys.CommonButtonOk, PopupButtonColor.Green);
            Dialog.Show();
        }

        return true;
    }
}
