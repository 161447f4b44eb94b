using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Squads.Events;

namespace Nexarch.Domain.Model.Squads
{
    /// <summary>Something that happened to a squad. These events are what is stored, sent and replayed.</summary>
    public interface ISquadEvent
    {
        void Visit(ISquadEventVisitor visitor);

        T Visit<T>(ISquadEventVisitor<T> visitor);
    }

    /// <summary>Applies every kind of squad event.</summary>
    public interface ISquadEventVisitor
    {
        void Handle(PlayerJoined @event);

        void Handle(PlayerLeft @event);

        void Handle(MatchmakingTicketCreated @event);

        void Handle(LobbyIdChanged @event);
    }

    /// <summary>Turns every kind of squad event into something else.</summary>
    public interface ISquadEventVisitor<out T>
    {
        T Handle(PlayerJoined @event);

        T Handle(PlayerLeft @event);

        T Handle(MatchmakingTicketCreated @event);

        T Handle(LobbyIdChanged @event);
    }

    /// <summary>The squad moved to another lobby.</summary>
    public sealed record LobbyIdChanged(LobbyId NewLobbyId) : ISquadEvent
    {
        public void Visit(ISquadEventVisitor visitor) => visitor.Handle(this);

        public T Visit<T>(ISquadEventVisitor<T> visitor) => visitor.Handle(this);
    }
}

namespace Nexarch.Domain.Model.Squads.Events
{
    /// <summary>A player became a member.</summary>
    public sealed record PlayerJoined(
        PlayerId PlayerId, PlayerSnapshotVersioned PlayerSnapshot, DateTime JoinedAt, IReadonlyBundle Attributes) : ISquadEvent
    {
        public void Visit(ISquadEventVisitor visitor) => visitor.Handle(this);

        public T Visit<T>(ISquadEventVisitor<T> visitor) => visitor.Handle(this);
    }

    /// <summary>A player is no longer a member.</summary>
    public sealed record PlayerLeft(PlayerId PlayerId) : ISquadEvent
    {
        public void Visit(ISquadEventVisitor visitor) => visitor.Handle(this);

        public T Visit<T>(ISquadEventVisitor<T> visitor) => visitor.Handle(this);
    }

    /// <summary>The squad waits for a match.</summary>
    public sealed record MatchmakingTicketCreated(TicketId TicketId) : ISquadEvent
    {
        public void Visit(ISquadEventVisitor visitor) => visitor.Handle(this);

        public T Visit<T>(ISquadEventVisitor<T> visitor) => visitor.Handle(this);
    }
}
