using Client.Content;
using Client.View;

namespace Client.Lobby;

/// <summary>What the button of an inbox entry asks for.</summary>
public enum InboxActionId
{
    None = 0,
    Play = 1,
    InviteFriends = 2,
    GoToLink = 3,
}

/// <summary>The news, and what a player got for things that left the game.</summary>
public interface IInboxWindow : IExtendedWindow
{
    UIMessage Close { get; }

    /// <summary>The player wants to see the hints again.</summary>
    UIMessage Tutorial { get; }

    UIMessage Facebook { get; }

    UIMessage Youtube { get; }

    UIMessage Twitter { get; }

    UIMessage Reddit { get; }

    UIMessage Discord { get; }

    /// <summary>For each of these, since the game is not on every network.</summary>
    void ShowSocialPage(UIMessage page, bool isShown);

    bool NewsButton(out InboxActionId actionId);

    /// <param name="isUnread">Which of the news are marked until the player looks at them.</param>
    /// <param name="compensationReport">Ready to be shown; empty for none.</param>
    void Show(
        string playerId, IReadOnlyList<NewsData> news, Predicate<NewsData> isUnread, ShortNewsData compensation, string compensationReport);

    /// <summary>Opens what a player got for things that left the game, if there is anything.</summary>
    void ShowCompetitionNews();

    void SetTutorialHint(bool tutorialDisabled);

    /// <summary>The selected entry's address, if it has one.</summary>
    string? GetLink();
}

/// <summary>Tells one news item as soon as it is due.</summary>
public interface INewsPopup : IExtendedWindow
{
    UIMessage Close { get; }

    void SetData(NewsData data);
}
