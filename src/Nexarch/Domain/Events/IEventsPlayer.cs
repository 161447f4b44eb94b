using Nexarch.Domain.Events;
using Nexarch.Domain.Model;

namespace Nexarch.Infrastructure.Events;

/// <summary>A sub-model of a player that changes only by events.</summary>
public interface IEventsPlayer
{
    EventPath Path { get; }

    /// <summary>The sub-models nested in this one.</summary>
    IEnumerable<IEventsPlayer> Underlying { get; }

    void Play(IEvent @event);
}

/// <summary>A sub-model that can be stored.</summary>
public interface IEventsPlayerEntity<out TSnapshot> : IEventsPlayer
{
    TSnapshot CreateSnapshot();
}

/// <summary>
/// Base of the live aggregates. An operation on one checks its arguments, then passes events; only <see cref="Play"/> changes state.
/// So the events that an operation recorded, played on a copy restored from the snapshot before it, give the same state.
/// </summary>
public abstract class EventsPlayerEntity<TSnapshot>(IOperationContext context, EventPath path) : IEventsPlayerEntity<TSnapshot>
{
    public EventPath Path { get; } = path;

    public virtual IEnumerable<IEventsPlayer> Underlying => [];

    protected IOperationContext Context { get; } = context;

    public abstract void Play(IEvent @event);

    public abstract TSnapshot CreateSnapshot();

    protected void Pass(IEvent @event) => this.Pass(Context, @event);
}
