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

public sealed record BundleValueChanged(BundlePath Path, Option<BundleValue> OldValue, BundleValue NewValue) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record BundleValueRemoved(BundlePath Path, BundleValue OldValue) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record ItemGranted(ItemId ItemId, ItemBlueprintId ItemBlueprintId, DateTime ItemGrantedAt) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record ItemRemoved(ItemId Id) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record MoneySpent(CurrencySource Source, Currency Currency, int Amount) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record MoneyReceived(CurrencySource Source, Currency Currency, int Amount) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record ExperimentGroupResolved(ExperimentId ExperimentId, ExperimentGroup Group) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record ExperimentEnded(ExperimentId ExperimentId) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record TaskAdded(
    TaskId Id, IReadonlyBundle Parameters, DateTimeOffset CreatedAt, DateTimeOffset ExecuteAt, bool ExecuteInBackground)
    : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record TaskRemoved(TaskId Id, bool IsBackgroundTask) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record TaskUpdated(
    TaskId Id, bool IsBackgroundTask, Option<DateTimeOffset> NewExecuteAt, Option<IReadonlyBundle> NewParameters)
    : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record LootBoxGranted(LootBoxInstanceId InstanceId, LootBoxId LootBoxId, DateTime LootBoxGrantedAt) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record LootBoxOpened(LootBoxInstanceId InstanceId, LootBoxId LootBoxId) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record NameChanged(string OldValue, string NewValue) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record StackableItemsReceived(StackableItemId Id, int Amount) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record StackableItemsSpent(StackableItemId Id, int Amount) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record LastUsedCatalogUpdated(CatalogVersion OldValue, CatalogVersion NewValue) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record PushTokenAdded(PushTokenId TokenId) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record PushTokenRemoved(PushTokenId TokenId) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record LocaleChanged(Locale NewValue) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record NewLogin(DateTime Timestamp) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}

public sealed record MigrationProcessed(MigrationId Id, DateTime ProcessedAt) : IEvent
{
    public T Accept<T>(IEventVisitor<T> visitor) => visitor.Visit(this);
}
