using Client.Screens;
using Client.View;
using Session.Models;

namespace Client.Lobby;

/// <summary>A survey. Whatever was answered goes to the analytics, however the player leaves; in the middle he is asked first.</summary>
public sealed class FeedbackViewState : BaseMetaViewState
{
    private readonly IFeedbackWindow _feedbackWindow;
    private readonly IFeedbackLeavePopup _feedbackExit;
    private bool _feedbackIsStarted;
    private bool _feedbackIsCompleted;

    public FeedbackViewState(BaseViewStateArgs viewArgs) : base(viewArgs, hasUpBar: false, cullingLobbyCamera: true)
    {
        _feedbackWindow = Parts.Add(viewArgs.WindowsStack.RegisterWindowForUsage<IFeedbackWindow>());
        _feedbackExit = Parts.Get<IFeedbackLeavePopup>();
    }

    public override string StateId => "meta_feedback";

    protected override void OnEnterMetaDerived(IApplicationModel applicationModel) =>
        WindowActionsStack.AddAction(() => SetNewState(ViewArgs.ViewStateFactory.CreateLobbyViewState()));

    protected override void OnPreModelUpdateMetaDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        if (_feedbackWindow.Open.TryGet() && !_feedbackIsStarted)
        {
            _feedbackIsStarted = true;
            WindowActionsStack.AddAction(_feedbackExit.Show);
        }

        if (_feedbackIsStarted && !_feedbackIsCompleted && _feedbackWindow.IsCompleted)
        {
            _feedbackIsCompleted = true;
            WindowActionsStack.Remove(_feedbackExit.Show);
        }

        // Asks first, or leads home.
        if (_feedbackWindow.Finish.TryGet() || _feedbackWindow.Close.TryGet())
        {
            WindowActionsStack.PlayLast();
        }
        else if (_feedbackExit.Leave.TryGet())
        {
            _feedbackExit.Hide();
            WindowActionsStack.PlayLast();
        }
        else if (_feedbackExit.Close.TryGet())
        {
            _feedbackExit.Hide();
            WindowActionsStack.AddAction(_feedbackExit.Show);
        }
    }

    protected override void OnExitMetaDerived() => SendDataAnalytics(_feedbackWindow.IsCompleted);

    private void SendDataAnalytics(bool isComplete)
    {
        if (_feedbackWindow.Data.Count == 0 || ViewArgs.PrefsDataProvider?.AccountData is not { } account) return;
        account.SurveyCount++;
        foreach (var answer in _feedbackWindow.Data)
        {
            ViewArgs.AnalyticsService?.SendEvent("user_survey", new Dictionary<string, object>
            {
                ["survey_id"] = $"survey_{answer.SurveyId}v1", ["survey_count"] = account.SurveyCount, ["source"] = "lobby",
                ["battle_count"] = account.MatchCount,
                ["survey_complete"] = isComplete ? 1 : 0, ["question_number"] = answer.Number, ["question_text"] = answer.Question,
                ["question_answer"] = answer.Answer,
            });
        }
    }
}
