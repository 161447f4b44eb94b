using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Domain.Model.Players;

namespace Nexarch.Domain.Model
{
    /// <summary>Somebody who plays in a match.</summary>
    public interface IGameMember
    {
        PlayerId Id { get; }

        /// <summary>The matchmaking ticket that the member came with.</summary>
        Option<TicketId> TicketId { get; }

        PlayerSnapshot Snapshot { get; }

        /// <summary>What matchmaking knows about the member.</summary>
        IReadonlyBundle Attributes { get; }
    }

    /// <summary>A real player in a match.</summary>
    public sealed class GameMemberPlayer(PlayerId id, Option<TicketId> ticketId, PlayerSnapshot snapshot, IReadonlyBundle attributes)
        : IGameMember
    {
        public PlayerId Id { get; } = id;

        public Option<TicketId> TicketId { get; } = ticketId;

        public PlayerSnapshot Snapshot { get; } = snapshot;

        public IReadonlyBundle Attributes { get; } = attributes;

        public override string ToString() => $"GameMemberPlayer:Id={Id},TicketId={TicketId},Attributes={Attributes}";
    }

    /// <summary>A bot in a match.</summary>
    public sealed class GameMemberBot(PlayerId id, PlayerSnapshot snapshot, IReadonlyBundle attributes) : IGameMember
    {
        public PlayerId Id { get; } = id;

        public Option<TicketId> TicketId => default;

        public PlayerSnapshot Snapshot { get; } = snapshot;

        public IReadonlyBundle Attributes { get; } = attributes;

        public override string ToString() => $"GameMemberBot:Id={Id},Attributes={Attributes}";
    }

    /// <summary>One side of a match that the backend wants played.</summary>
    public sealed class Team(TeamId id, IEnumerable<IGameMember> members)
    {
        public readonly TeamId Id = id;
        public readonly IReadOnlyList<IGameMember> Members = members.ToList();

        public override string ToString() => $"Id={Id},Members={string.Join(",", Members)}";
    }
}

namespace Nexarch.Domain.Model.Matchmaking.Exceptions
{
    /// <summary>The address that a client reported is none.</summary>
    public sealed class InvalidClientEndpointException : NexarchException;

    /// <summary>Nobody waits for a match under the given ticket.</summary>
    public sealed class MatchmakingTicketNotFound : NexarchException;

    /// <summary>Somebody has left so many matches empty that he waits longer for the next.</summary>
    public sealed class MatchmakingOnCooldownException : NexarchException;
}
