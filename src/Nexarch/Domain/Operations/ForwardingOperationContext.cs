using Nexarch.Common;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Domain.Model;

/// <summary>Passes everything on to another context, which a subclass may change over time.</summary>
public abstract class ForwardingOperationContext : IOperationContext
{
    public virtual OperationSource OperationSource => Delegate.OperationSource;

    public virtual bool IsBot => Delegate.IsBot;

    public virtual string OperationDescription => Delegate.OperationDescription;

    public virtual IReadOnlyCollection<EventEnvelope> RegisteredEvents => Delegate.RegisteredEvents;

    public virtual IComparer<CurrencySource> CurrencySourceWithdrawPriority => Delegate.CurrencySourceWithdrawPriority;

    public virtual IDisposable ProcessStage(OperationStage stage) => Delegate.ProcessStage(stage);

    public virtual void RegisterEvent(EventPath path, IEvent @event) => Delegate.RegisterEvent(path, @event);

    public virtual DateTime CreatedAt => Delegate.CreatedAt;

    public virtual ICatalog Catalog => Delegate.Catalog;

    public virtual IReadOnlyCollection<TaskId> KnownTaskIds => Delegate.KnownTaskIds;

    protected abstract IOperationContext Delegate { get; }
}

/// <summary>Given to aggregates that only replay recorded events: any attempt to run an operation on them fails.</summary>
public sealed class NullOperationContext : ForwardingOperationContext
{
    public static readonly NullOperationContext Instance = new();

    private NullOperationContext()
    {
    }

    protected override IOperationContext Delegate => throw new InvalidOperationException("No operation");
}

/// <summary>Makes contexts that can be cut off from their operation.</summary>
public static class OperationContextExtensions
{
    public static IChildOperationContext CreateChild(this IOperationContext context) => new ChildOperationContext(context);

    private sealed class ChildOperationContext(IOperationContext parent) : ForwardingOperationContext, IChildOperationContext
    {
        private IOperationContext? _parent = parent;

        public void Detach() => _parent = null;

        protected override IOperationContext Delegate =>
            _parent ?? throw new NexarchException("Child context has been detached from parent");
    }
}
