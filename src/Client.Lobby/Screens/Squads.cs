using Client.View;

namespace Client.Lobby;

/// <summary>Friends who look for battles together.</summary>
public interface ISquadWindow : IExtendedWindow
{
    UIMessage LeaveSquad { get; }

    UIMessage ShareSquadId { get; }

    /// <summary>The member's player id.</summary>
    UIMessage<string> DetailsMember { get; }

    UIMessage InviteMember { get; }

    UIMessage ToBattle { get; }

    void SetSquad(string squadId, int size);

    void ClearMember(int index);

    void SetLeaderMode(bool active);

    void SetSquadLeague(string leagueId);
}

public interface IJoinSquadPopup : IExtendedWindow
{
    UIMessage Close { get; }

    /// <summary>The code as typed.</summary>
    UIMessage<string> JointSquad { get; }

    void Show(string squadId, int idLength);
}

public interface IMemberSquadPopup : IExtendedWindow
{
    UIMessage Close { get; }
}

public interface IShareSquadCodePopup : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage ShareMessage { get; }

    void SetSquadId(string squadId);
}
