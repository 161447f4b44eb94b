using System.Collections;
using Client.Texts;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Squads;
using Nexarch.Domain.Model.Squads.Events;
using Nexarch.Sandbox;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The friends with whom the player looks for battles, the leader first.</summary>
public interface ISquadViewModel : IEnumerable<SquadMemberViewData>
{
    bool IsActive { get; }

    /// <summary>The code by which others join. Null outside a squad.</summary>
    string? SquadId { get; }

    bool HasLobbyNotifications { get; }

    /// <summary>The player himself leads.</summary>
    bool IsLeaderMode { get; }

    SquadMemberViewData? GetMemberById(string playerId);

    string? GetLeaderId();

    /// <summary>Call it after each answer to a squad's command, and after each poll.</summary>
    void Update(IMetaData metaData, MetaSquadResponse response);

    /// <summary>The squad is off to battle, where it has no place of its own: the lobby will lead back into it.</summary>
    void LeaveForBattle(string squadId);

    /// <summary>Takes out the squad that the player has fought with; null for none.</summary>
    string? TakeWayBack();

    /// <summary>The player is out, whether he wanted it or not.</summary>
    void AddLeaveNotification();

    /// <summary>Takes out what the lobby should tell the player; only the newest is kept.</summary>
    SquadNotificationViewData? DequeLobbyNotification();
}

/// <summary>Something that has happened in the squad.</summary>
/// <param name="Key">Of the text.</param>
/// <param name="PlayerName">Whom it is about; null for nobody. A player has typed it.</param>
public sealed record SquadNotificationViewData(string Key, string? PlayerName = null)
{
    public void ShowMessage(IFloatingMessage window) => window.ShowSmallMessage(Key, PlayerName is null ? [] : [new Typed(PlayerName)]);
}

/// <inheritdoc/>
public sealed class SquadViewModel : ISquadViewModel
{
    private readonly List<SquadMemberViewData> _members = [];
    private SquadNotificationViewData? _notification;
    private string _ownPlayerId = "";
    private SquadSandbox? _squad;
    private string? _wayBack;

    public bool IsActive => SquadId is not null;

    public string? SquadId { get; private set; }

    public bool HasLobbyNotifications => _notification is not null;

    public bool IsLeaderMode => GetLeaderId() == _ownPlayerId;

    public SquadMemberViewData? GetMemberById(string playerId) => _members.Find(member => member.PlayerId == playerId);

    public string? GetLeaderId() => _members.Count > 0 ? _members[0].PlayerId : null;

    public void Update(IMetaData metaData, MetaSquadResponse response)
    {
        _ownPlayerId = metaData.PlayerId;
        if (metaData.Squad is not { } squad)
        {
            Clear();
            return;
        }

        if (squad != _squad)
        {
            // Entered or loaded again: whatever happened in between came with no event.
            Clear();
            (_squad, SquadId) = (squad, squad.SquadId.Value.ToUpperInvariant());
            foreach (var member in squad.Snapshot.Players) AddMember(member.PlayerId, member.PlayerSnapshot, metaData.Catalog);
        }
        else
        {
            foreach (var @event in response.Events) Apply(@event, metaData.Catalog);
        }

        foreach (var member in _members) (member.IsOwn, member.IsLeader) = (member.PlayerId == _ownPlayerId, member == _members[0]);
    }

    public void LeaveForBattle(string squadId) => (_wayBack, _notification) = (squadId, null);

    public string? TakeWayBack()
    {
        var squadId = _wayBack;
        _wayBack = null;
        return squadId;
    }

    public void AddLeaveNotification() => _notification = new("squads.tooltip.quit.confirm");

    public SquadNotificationViewData? DequeLobbyNotification()
    {
        var notification = _notification;
        _notification = null;
        return notification;
    }

    public IEnumerator<SquadMemberViewData> GetEnumerator() => _members.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private void Clear()
    {
        (_squad, SquadId) = (null, null);
        _members.Clear();
    }

    private void Apply(ISquadEvent @event, ITharnCatalog catalog)
    {
        switch (@event)
        {
            case PlayerJoined joined:
                _notification = new("squads.tooltip.player.joined", AddMember(joined.PlayerId, joined.PlayerSnapshot, catalog).Name);
                break;
            case PlayerLeft left when GetMemberById(left.PlayerId.Value) is { } member:
                var wasLeader = member == _members[0];
                _members.Remove(member);
                _notification = !wasLeader || _members.Count == 0 ? new("squads.tooltip.player.left", member.Name)
                    : IsLeaderMode ? new("squads.tooltip.leader.you")
                    : new("squads.tooltip.leader.change", _members[0].Name);
                break;
        }
    }

    private SquadMemberViewData AddMember(PlayerId playerId, PlayerSnapshotVersioned player, ITharnCatalog catalog)
    {
        var snapshot = new TharnPlayerSnapshot(player.Snapshot, player.Version, catalog);
        if (GetMemberById(playerId.Value) is { } known)
        {
            known.UpdateData(snapshot);
            return known;
        }

        var member = new SquadMemberViewData(playerId.Value, snapshot);
        _members.Add(member);
        return member;
    }
}
