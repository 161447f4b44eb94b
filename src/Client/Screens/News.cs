/*
 * Declares what the inbox, news, tutorial and feedback windows offer to the code that drives them.
 * Player requests come out through the UIMessage properties, while the Show and Set methods pass
 * in what to display.
 */
using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <summary>What an inbox entry's button asks for.</summary>
public enum InboxActionId
{
    /// <summary>
    /// Zero, so the enum's default value names no action.
    /// </summary>
    None = 0,
    Play = 1,
    InviteFriends = 2,
    GoToLink = 3,
}

public interface IInboxWindow : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage Facebook { get; }

    UIMessage Support { get; }

    UIMessage Tutorial { get; }

    UIMessage Youtube { get; }

    UIMessage Twitter { get; }

    UIMessage Reddit { get; }

    UIMessage Discord { get; }

    /// <summary>
    /// The action is assigned whether the result is true or false, so read both together.
    /// </summary>
    bool NewsButton(out InboxActionId actionId);

    void ShowCompetitionNews();

    void SetTutorialHint(bool tutorialDisabled);

    void ShowFirstNews();

    /// <summary>The selected entry's address, if it has one.</summary>
    string? GetLink();
}

public interface INewsPopup : IExtendedWindow
{
    UIMessage Close { get; }
}

/// <summary>Explains the game in slides.</summary>
public interface ITutorialWindow : IExtendedWindow;

public interface IShardsTutorialWindow : IExtendedWindow
{
    UIMessage Close { get; }

    void Show(int slide);
}

public interface IFactionTutorialWindow : IExtendedWindow
{
    UIMessage Close { get; }

    void Show(FactionType faction);

    void ShowFull();
}

/// <param name="Number">Of the question, from 1.</param>
public sealed record FeedbackAnswerData(string Question, string Answer, int Number, int SurveyId = 0);

public interface IFeedbackWindow : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage Finish { get; }

    UIMessage Open { get; }

    /// <summary>
    /// Each answer carries its question's text and number, so it can be read without the survey at
    /// hand.
    /// </summary>
    IReadOnlyList<FeedbackAnswerData> Data { get; }

    bool IsCompleted { get; }
}
