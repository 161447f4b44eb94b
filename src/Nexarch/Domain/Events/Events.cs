using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;
using Nexarch.Domain.Model.Migrations;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.StackableItems;
using Nexarch.Domain.Model.Wallets;

namespace Nexarch.Domain.Events;

/// <summary>An attribute was set; without an old value it is new.</summary>
public sealed record BundleValueChanged(BundlePath Path, Option<BundleValue> OldValue, BundleValue NewValue) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>An attribute was removed.</summary>
public sealed record BundleValueRemoved(BundlePath Path, BundleValue OldValue) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>A new item with a number of its own; its attributes start empty.</summary>
public sealed record ItemGranted(ItemId ItemId, ItemBlueprintId ItemBlueprintId, DateTime ItemGrantedAt) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>An item left the inventory.</summary>
public sealed record ItemRemoved(ItemId Id) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Money of one source was paid.</summary>
public sealed record MoneySpent(CurrencySource Source, Currency Currency, int Amount) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Money of one source was received.</summary>
public sealed record MoneyReceived(CurrencySource Source, Currency Currency, int Amount) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The player entered an experiment.</summary>
public sealed record ExperimentGroupResolved(ExperimentId ExperimentId, ExperimentGroup Group) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The player left an experiment.</summary>
public sealed record ExperimentEnded(ExperimentId ExperimentId) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>A task was scheduled.</summary>
public sealed record TaskAdded(
    TaskId Id, IReadonlyBundle Parameters, DateTimeOffset CreatedAt, DateTimeOffset ExecuteAt, bool ExecuteInBackground)
    : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>A task ran or was cancelled.</summary>
public sealed record TaskRemoved(TaskId Id, bool IsBackgroundTask) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>A pending background task got another time or other parameters; what is empty stays.</summary>
public sealed record TaskUpdated(
    TaskId Id, bool IsBackgroundTask, Option<DateTimeOffset> NewExecuteAt, Option<IReadonlyBundle> NewParameters)
    : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Found in old transactions only: opening a loot box is recorded by what came out of it.</summary>
public sealed record LootBoxGranted(LootBoxInstanceId InstanceId, LootBoxId LootBoxId, DateTime LootBoxGrantedAt) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>Found in old transactions only, as <see cref="LootBoxGranted"/>.</summary>
public sealed record LootBoxOpened(LootBoxInstanceId InstanceId, LootBoxId LootBoxId) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The player took another name.</summary>
public sealed record NameChanged(string OldValue, string NewValue) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The count of a stackable item went up.</summary>
public sealed record StackableItemsReceived(StackableItemId Id, int Amount) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The count of a stackable item went down.</summary>
public sealed record StackableItemsSpent(StackableItemId Id, int Amount) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>An operation ran on another catalog version than the one before.</summary>
public sealed record LastUsedCatalogUpdated(CatalogVersion OldValue, CatalogVersion NewValue) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>A device was registered for push messages.</summary>
public sealed record PushTokenAdded(PushTokenId TokenId) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);

    /// <summary>Events are logged, and the token is a secret.</summary>
    public override string ToString() => nameof(PushTokenAdded);
}

/// <summary>A device is no longer registered for push messages.</summary>
public sealed record PushTokenRemoved(PushTokenId TokenId) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);

    /// <summary>Events are logged, and the token is a secret.</summary>
    public override string ToString() => nameof(PushTokenRemoved);
}

/// <summary>The player chose another language.</summary>
public sealed record LocaleChanged(Locale NewValue) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>The player signed in.</summary>
public sealed record NewLogin(DateTime Timestamp) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

/// <summary>A migration ran over the player's data.</summary>
public sealed record MigrationProcessed(MigrationId Id, DateTime ProcessedAt) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}
