using Nexarch.Common;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model;

namespace Nexarch.Infrastructure.Events;

/// <summary>Records new events, and routes recorded ones back to the sub-model that they belong to.</summary>
public static class EventsPlayerExtensions
{
    internal static void Pass(this IEventsPlayer eventsPlayer, IOperationContext context, IEvent @event)
    {
        context.RegisterEvent(eventsPlayer.Path, @event);
        eventsPlayer.Play(@event);
    }

    /// <summary>Replays a recorded event; false means that it belongs elsewhere.</summary>
    public static bool TryPlay(this IEventsPlayer eventsPlayer, EventPath path, IEvent @event)
    {
        if (eventsPlayer.Path == path)
        {
            eventsPlayer.Play(@event);
            return true;
        }

        if (!path.StartsWith(eventsPlayer.Path)) return false;

        return eventsPlayer.Underlying.Any(child => child.TryPlay(path, @event)) ? true : throw Homeless(path, @event);
    }

    /// <summary>Replays what an operation recorded on the top-level aggregates of one player.</summary>
    public static void Replay(this IReadOnlyCollection<IEventsPlayer> aggregates, IEnumerable<EventEnvelope> envelopes)
    {
        foreach (var envelope in envelopes)
        {
            if (!aggregates.Any(aggregate => aggregate.TryPlay(envelope.Path, envelope.Event)))
                throw Homeless(envelope.Path, envelope.Event);
        }
    }

    internal static NexarchException Unexpected(IEvent? @event) => new($"Unexpected event type {@event?.GetType().FullName}");

    private static NexarchException Homeless(EventPath path, IEvent @event) =>
        new($"Unexpected event (path={path},type={@event.GetType().FullName})");
}
