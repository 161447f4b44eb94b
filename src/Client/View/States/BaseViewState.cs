using Client.Analytics;
using Engine;
using Session.Analytics;
using Session.Models;

namespace Client.View;

/// <summary>
/// Base of the client's places: lobby, search, battle. A view state registers its screens, waits until they are ready while the
/// previous state's screens stay to be seen, and then looks at the model twice a frame: before its step to command, after it to show.
/// </summary>
public abstract class BaseViewState(BaseViewStateArgs viewArgs)
    : GenericContext.State<BaseViewState>(viewArgs.AnalyticsService, "base_view_state_change"), IDisposable
{
    private bool _isInLoad = true;

    /// <summary>Names the place for analytics.</summary>
    public abstract string StateId { get; }

    /// <summary>A state that waits for more keeps this condition among its own.</summary>
    protected virtual bool AreResourcesLoaded => ViewArgs.WindowsStack.IsReady;

    protected BaseViewStateArgs ViewArgs { get; } = viewArgs;

    public sealed override void OnEnter()
    {
        RegisterWindows();
        ViewArgs.WindowsStack.EndRegistration();
        ViewArgs.HeatmapHelper?.ChangeWindow(StateId);
        UiAnalyticsService.SetScreenName(StateId);
    }

    /// <summary>The screens go only when the next state's are there: see <see cref="OnExitDerived"/>.</summary>
    public sealed override void OnExit()
    {
    }

    public void OnPreModelUpdate(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        if (!_isInLoad) OnPreModelUpdateDerived(modelOperations, applicationModel);
    }

    public void OnPostModelUpdate(IApplicationModel applicationModel)
    {
        if (!_isInLoad)
        {
            OnPostModelUpdateDerived(applicationModel);
            return;
        }

        if (!AreResourcesLoaded)
        {
            ViewArgs.PhotoProfile3DView?.Update();
            return;
        }

        _isInLoad = false;
        ViewArgs.CloseWindowsOfPreviousViewState();
        ViewArgs.CloseWindowsOfPreviousViewState = OnExitDerived;
        ViewArgs.WindowsStack.ApplyStackWhenWindowsAreReady();
        OnEnterDerived(applicationModel);
    }

    public void OnPause(bool pauseStatus, ApplicationState state, string gameId)
    {
        if (pauseStatus) SendApplicationStateChangeEvent("application_on_pause_state", "application_on_pause", state, gameId);
        else SendApplicationStateChangeEvent("application_on_unpause_state", "application_on_unpause", state, gameId);
    }

    public void OnQuit(ApplicationState state, string gameId) =>
        SendApplicationStateChangeEvent("application_on_close_state", "application_on_close", state, gameId);

    /// <summary>Only when the program ends.</summary>
    public void Dispose() => ViewArgs.Lobby3DView?.Dispose();

    /// <summary>Screens may also be registered in the constructor.</summary>
    protected virtual void RegisterWindows()
    {
    }

    /// <summary>All screens are ready and shown.</summary>
    protected virtual void OnEnterDerived(IApplicationModel applicationModel)
    {
    }

    /// <summary>The next view state's screens are ready, and this one's are about to go.</summary>
    protected virtual void OnExitDerived()
    {
    }

    protected virtual void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
    }

    protected virtual void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
    }

    private void SendApplicationStateChangeEvent(string eventName, string gameplayEventName, ApplicationState state, string gameId)
    {
        ViewArgs.AnalyticsService?.SendEvent(eventName, new Dictionary<string, string> { ["current_state"] = state.ToString() }, false);
        if (state == ApplicationState.InGame && ViewArgs.TechnicalStatisticCollector is { } collector)
            ViewArgs.AnalyticsService?.SendGameplayTechStatistic(gameplayEventName, collector.GetLastPeriodStatistic(gameId));
    }
}
