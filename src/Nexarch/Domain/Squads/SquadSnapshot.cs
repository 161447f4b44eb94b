using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Players;

namespace Nexarch.Domain.Model.Squads;

/// <summary>One member of a squad, with their data when they joined.</summary>
public sealed record SquadMember(
    PlayerId PlayerId, PlayerSnapshotVersioned PlayerSnapshot, DateTime JoinedAt, IReadonlyBundle Attributes);

/// <summary>A member as they are stored.</summary>
public sealed record SquadMemberSnapshot(
    PlayerId PlayerId, PlayerSnapshotVersioned PlayerSnapshot, DateTime JoinedAt, IReadonlyBundle Attributes);

/// <summary>A squad as it is stored and sent; its members are in the order of their joining.</summary>
public sealed record SquadSnapshot(
    DateTime CreatedAt, PlayerId CreatorId, LobbyId LobbyId, IReadOnlyList<SquadMemberSnapshot> Players);

/// <summary>A squad with its version at the backend; the events that follow apply to this version.</summary>
public sealed record SquadSnapshotVersioned(int Version, SquadSnapshot Snapshot);
