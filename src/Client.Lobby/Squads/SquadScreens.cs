using Client.Screens;
using Client.View;

namespace Client.Lobby;

/// <summary>Friends who look for battles together: a card for each place.</summary>
public interface ISquadWindow : IExtendedWindow, IFloatingMessage, IChestScreen
{
    UIMessage LeaveSquad { get; }

    UIMessage ShareSquadId { get; }

    /// <summary>The member's player id.</summary>
    UIMessage<string> DetailsMember { get; }

    UIMessage InviteMember { get; }

    UIMessage ToBattle { get; }

    /// <param name="squadId">Null where no friend could come with it: then it says how one could.</param>
    /// <param name="size">Of the squad when it is full.</param>
    void SetSquad(string? squadId, int size);

    void UpdateMember(int index, SquadMemberViewData member);

    /// <summary>Shows the place as free.</summary>
    void ClearMember(int index);

    /// <param name="active">The player leads; else he waits for the leader.</param>
    void SetLeaderMode(bool active);

    void SetSquadLeague(string leagueId);
}

public interface IJoinSquadPopup : IExtendedWindow, IFloatingMessage
{
    UIMessage Close { get; }

    /// <summary>The code as typed.</summary>
    UIMessage<string> JointSquad { get; }

    /// <param name="squadId">The last squad's, to join it again; empty for none.</param>
    /// <param name="idLength">Of any code.</param>
    void Show(string squadId, int idLength);
}

/// <summary>Tells more of one member.</summary>
public interface IMemberSquadPopup : IExtendedWindow
{
    UIMessage Close { get; }

    void Show(SquadMemberViewData member, ICommonTooltipPopup tooltipPopup);
}

public interface IShareSquadCodePopup : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage ShareMessage { get; }

    void SetSquadId(string squadId);

    void ShowMessage(string key);
}
