/*
 * Carries one stored transaction to the queries that list a player's games and transactions, with
 * an id, source and description where the replayable Transaction has versions.
 */
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Persistence;

/// <summary>A transaction as an operator looks at it.</summary>
public sealed class StoredTransaction(
    TransactionId transactionId,
    DateTime createdAt,
    OperationSource source,
    string description,
    IEnumerable<EventEnvelope> events,
    IReadonlyBundle attributes)
{
    public TransactionId TransactionId { get; } = transactionId;

    public DateTime CreatedAt { get; } = createdAt;

    public OperationSource Source { get; } = source;

    public string Description { get; } = description;

    /// <summary>
    /// Copied on construction, so a lazy sequence runs once, here.
    /// </summary>
    public IReadOnlyCollection<EventEnvelope> Events { get; } = events.ToList();

    public IReadonlyBundle Attributes { get; } = attributes;
}
