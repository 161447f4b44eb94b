using Client.View;

namespace Client.Lobby;

/// <param name="Question">As the analytics name it.</param>
/// <param name="Number">Of the question, from 1.</param>
public sealed record FeedbackAnswerData(string Question, string Answer, int Number, int SurveyId = 0);

/// <summary>Asks the player a few questions, one after the other.</summary>
public interface IFeedbackWindow : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage Finish { get; }

    UIMessage Open { get; }

    /// <summary>In the order in which they were given.</summary>
    IReadOnlyList<FeedbackAnswerData> Data { get; }

    /// <summary>Only what is typed freely may be left.</summary>
    bool IsCompleted { get; }
}
