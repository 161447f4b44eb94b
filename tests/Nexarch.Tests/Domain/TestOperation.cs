using Nexarch.Domain.Events;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Tests.Domain;

/// <summary>An operation that keeps its events in a list.</summary>
internal sealed class TestOperation(ICatalog catalog) : IOperationContext
{
    public List<EventEnvelope> Events { get; } = [];

    public DateTime CreatedAt { get; set; } = new(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    public ICatalog Catalog => catalog;

    public IReadOnlyCollection<TaskId> KnownTaskIds { get; init; } = ["a", "b", "c"];

    public OperationSource OperationSource => OperationSource.Unknown;

    public bool IsBot => false;

    public string OperationDescription => "test";

    public IReadOnlyCollection<EventEnvelope> RegisteredEvents => Events;

    public IComparer<CurrencySource> CurrencySourceWithdrawPriority => CurrencySourcePriority.Default;

    public IDisposable ProcessStage(OperationStage stage) => throw new NotSupportedException();

    public void RegisterEvent(EventPath path, IEvent @event) => Events.Add(new EventEnvelope(OperationStage.HandleCommand, path, @event));
}
