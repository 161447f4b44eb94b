using Nexarch.Common;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model;

namespace Nexarch.Infrastructure.Events;

/// <summary>One event as a transaction records it: what happened, to which sub-model, in which step of the operation.</summary>
public sealed class EventEnvelope(OperationStage stage, EventPath path, IEvent @event)
{
    public OperationStage Stage { get; } = stage;

    public EventPath Path { get; } = Ensure.NotNull(path, nameof(path));

    public IEvent Event { get; } = Ensure.NotNull(@event, nameof(@event));

    public override string ToString() => $"{Path} {Event}";
}
