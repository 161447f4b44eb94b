/*
 * Calls the game's handlers, actions and hooks with the scopes they need. InvokeHandler and
 * InvokeAction both pass through WithInventoryHooks, which subscribes to two inventory events for
 * the length of the call. When one is raised, CreateHooks supplies the registered hooks, and they
 * work on the same record as the running handler.
 */
using System.Reflection;
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;
using Nexarch.Infrastructure;
using Nexarch.Persistence;

namespace Nexarch.Sandbox;

// How the game's code is called. While a handler runs, the inventory tells the game's hooks what is added to it.

internal sealed partial class EngineCore
{
    public object? InvokeHandler<TContext>(
        HandlerDescription description, IUnitOfWork unit, TContext context, PlayerData record, params object[] args)
        where TContext : ICatalogBoundContext, ITimeBoundContext
    {
        var handler = description.Factory(unit, context, context, record);
        // DoNotWrapExceptions lets a handler's exception arrive as it was thrown, not inside a
        // TargetInvocationException. Callers that log its message, as the purchase path does,
        // depend on that.
        return WithInventoryHooks(
            unit,
            context,
            record,
            () => description.HandleMethod.Invoke(handler, BindingFlags.DoNotWrapExceptions, null, args, null));
    }

    public void InvokeAction<TContext>(
        IUnitOfWork unit, TContext context, PlayerData record, Action<ICatalog, ExecutionScope, PlayerScope> action)
        where TContext : ICatalogBoundContext, ITimeBoundContext =>
        WithInventoryHooks<TContext, object?>(unit, context, record, () =>
        {
            action(context.Catalog, new ExecutionScope(context.CreatedAt, unit.Data), record.CreateScope());
            // Only satisfies the result type; InvokeAction returns nothing.
            return null;
        });

    /// <summary>The hooks of one pass share their scopes; each is made when its turn comes.</summary>
    private IEnumerable<THook> CreateHooks<THook, TContext>(
        IReadOnlyCollection<Func<THook>> factories, IUnitOfWork unit, TContext context, PlayerData record)
        where THook : class
        where TContext : ICatalogBoundContext, ITimeBoundContext
    {
        // Spares building the scopes when no hook is registered, which matters as this runs for
        // each inventory event.
        if (factories.Count == 0) yield break;

        var executionScope = new ExecutionScope(context.CreatedAt, unit.Data);
        var playerScope = record.CreateScope();
        foreach (var factory in factories)
        {
            var hook = factory();
            HandlerUtils.InitHandler(
                hook, unit.PlayerState, ModelBinders, context.Catalog, executionScope, playerScope, unit.Analytics);
            yield return hook;
        }
    }

    private TResult WithInventoryHooks<TContext, TResult>(IUnitOfWork unit, TContext context, PlayerData record, Func<TResult> call)
        where TContext : ICatalogBoundContext, ITimeBoundContext
    {
        record.Inventory.OnItemAdded += HookWhenItemAddedToInventory;
        record.Inventory.OnCustomThingsAdds += HookWhenCustomThingsAddsToInventory;
        try
        {
            return call();
        }
        finally
        {
            // The player can stay in memory between operations. A subscription left behind, also
            // after an exception, would run the hooks twice on the next command, once with the old
            // unit.
            record.Inventory.OnItemAdded -= HookWhenItemAddedToInventory;
            record.Inventory.OnCustomThingsAdds -= HookWhenCustomThingsAddsToInventory;
        }

        void HookWhenItemAddedToInventory(IItem item, Option<LootBoxThingItem> lootBoxSource)
        {
            foreach (var hook in CreateHooks(ItemAddedHooks, unit, context, record)) hook.Execute(item, lootBoxSource);
        }

        IReadOnlyCollection<object>? HookWhenCustomThingsAddsToInventory(string name, int quantity)
        {
            // ToList runs each hook once, before the count is taken. Results of [a], null and [b,
            // c] give three things; if all are null or empty, the inventory gets null.
            var things = CreateHooks(CustomThingHooks, unit, context, record)
                .SelectMany(hook => hook.Execute(name, quantity) ?? [])
                .ToList();
            return things.Count > 0 ? things : null;
        }
    }
}
