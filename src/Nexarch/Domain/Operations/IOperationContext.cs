using Nexarch.Domain.Events;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Domain.Model;

/// <summary>Ask it for the time: it stays the same for a whole operation.</summary>
public interface ITimeBoundContext
{
    /// <summary>The operation's one notion of now, in UTC. Domain code never reads the clock.</summary>
    DateTime CreatedAt { get; }
}

/// <summary>What runs on one version of the catalog.</summary>
public interface ICatalogBoundContext
{
    ICatalog Catalog { get; }
}

/// <summary>What knows which tasks can be run.</summary>
public interface IKnownTasksBoundContext
{
    /// <summary>The kinds of scheduled tasks that have a handler.</summary>
    IReadOnlyCollection<TaskId> KnownTaskIds { get; }
}

/// <summary>
/// One operation on one player, as the player's aggregates see it: they take the time and the catalog from it and record every
/// change with it.
/// </summary>
public interface IOperationContext : ITimeBoundContext, ICatalogBoundContext, IKnownTasksBoundContext
{
    OperationSource OperationSource { get; }

    bool IsBot { get; }

    string OperationDescription { get; }

    IReadOnlyCollection<EventEnvelope> RegisteredEvents { get; }

    /// <summary>The order in which a wallet draws on the sources of its money.</summary>
    IComparer<CurrencySource> CurrencySourceWithdrawPriority { get; }

    /// <summary>Events recorded until the result is disposed of carry this stage.</summary>
    IDisposable ProcessStage(OperationStage stage);

    /// <summary>Records an event; applying it is the caller's business.</summary>
    void RegisterEvent(EventPath path, IEvent @event);
}

/// <summary>A context that can be cut off from its operation, so that whoever keeps it can change nothing more.</summary>
public interface IChildOperationContext : IOperationContext
{
    void Detach();
}
