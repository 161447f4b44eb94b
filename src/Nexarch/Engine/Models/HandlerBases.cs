using Nexarch.Domain.Analytics;
using Nexarch.Domain.Model.Catalogs;

namespace Nexarch.Sandbox;

/// <summary>Asks for one of the game's own models, or for <see cref="IAnalytics"/>, before a handler or hook runs.</summary>
public interface IInitWith<in T>
{
    void InitWith(T model);
}

/// <summary>Base of handlers and hooks that only need the operation's time and data.</summary>
public abstract class HandlerTrait
{
    protected ExecutionScope Current { get; private set; } = null!;

    public void Initialize(ExecutionScope executionScope) => Current = executionScope;
}

/// <summary>Base of handlers and hooks that work on the framework's player data directly.</summary>
public abstract class HandlerBase
{
    protected ICatalog Catalog { get; private set; } = null!;

    protected ExecutionScope Current { get; private set; } = null!;

    protected PlayerScope Player { get; private set; } = null!;

    protected IAnalytics Analytics { get; private set; } = null!;

    public void Initialize(ICatalog catalog, ExecutionScope executionScope, PlayerScope playerScope, IAnalytics analytics) =>
        (Catalog, Current, Player, Analytics) = (catalog, executionScope, playerScope, analytics);
}

/// <summary>Base of simple command handlers: what they need of the operation is in the properties.</summary>
public abstract class CommandHandler<T> : HandlerBase, ICommandHandler<T>
    where T : ICommand
{
    void ICommandHandler<T>.Handle(ICommandContext context, T command) => Execute(command);

    protected abstract void Execute(T command);
}
