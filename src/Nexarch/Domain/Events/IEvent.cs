namespace Nexarch.Domain.Events;

/// <summary>Something that happened to a player's data. These events are what is stored, sent and replayed.</summary>
public interface IEvent
{
    T Accept<T>(IEventVisitor<T> visitor);
}

/// <summary>Handles every kind of event; a new kind does not compile until everybody handles it.</summary>
public interface IEventVisitor<out T>
{
    T Visit(BundleValueChanged e);

    T Visit(BundleValueRemoved e);

    T Visit(ItemGranted e);

    T Visit(ItemRemoved e);

    T Visit(MoneySpent e);

    T Visit(MoneyReceived e);

    T Visit(ExperimentGroupResolved e);

    T Visit(ExperimentEnded e);

    T Visit(TaskAdded e);

    T Visit(TaskRemoved e);

    T Visit(TaskUpdated e);

    T Visit(LootBoxGranted e);

    T Visit(LootBoxOpened e);

    T Visit(NameChanged e);

    T Visit(StackableItemsReceived e);

    T Visit(StackableItemsSpent e);

    T Visit(LastUsedCatalogUpdated e);

    T Visit(PushTokenAdded e);

    T Visit(PushTokenRemoved e);

    T Visit(LocaleChanged e);

    T Visit(NewLogin e);

    T Visit(MigrationProcessed e);
}
