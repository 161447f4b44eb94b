using Client.View;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>All leagues in a row, and the chests of one of them.</summary>
public interface ILeaguesWindow : IExtendedWindow
{
    UIMessage Help { get; }

    /// <summary>The league that was pressed and is not shown yet.</summary>
    UIMessage<LeagueGroup> LeagueButton { get; }

    /// <param name="currentLeague">The player's.</param>
    /// <param name="selectedLeague">Whose chests are shown.</param>
    void SetData(
        IReadOnlyCollection<LeagueGroup> leagueGroups, LeagueGroup currentLeague, LeagueGroup selectedLeague, LeagueChests chests,
        int maxRating,
        int currentRating);
}

/// <summary>The player has risen into a league.</summary>
public interface ILeagueChangePopup : IExtendedWindow
{
    UIMessage Close { get; }

    void SetData(LeagueGroup newLeague, LeagueChests chests);
}

/// <summary>What a league is about.</summary>
public interface ILeagueInfoPopup : IExtendedWindow
{
    UIMessage Close { get; }

    /// <param name="rightBound">The rating at which the next one begins.</param>
    void SetData(LeagueGroup league, int currentRating, int rightBound);
}

/// <summary>The leagues have begun anew.</summary>
public interface ILeagueResetPopup : IExtendedWindow
{
    UIMessage Close { get; }

    void Show(string leagueId, int rating);
}

/// <summary>Says how the chests of a league are filled.</summary>
public interface ILeagueChestsHintPopup : IExtendedWindow
{
    UIMessage Close { get; }

    /// <param name="legacyView">Every battle counts, not only wins.</param>
    void SetView(bool legacyView);
}
