using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;
using Nexarch.Domain.Model.News;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.StackableItems;

namespace Nexarch.Domain.Model.Catalogs;

/// <summary>The game's design data, or one part of it.</summary>
public interface ICatalogData
{
    IReadonlyBundle Settings { get; }

    IReadOnlyCollection<BundlePath> SettingsHiddenFromClient { get; }

    IReadOnlyCollection<ExperimentDescription> Experiments { get; }

    IEnumerable<ItemBlueprint> ItemBlueprints { get; }

    IReadOnlyDictionary<ItemBlueprintId, ItemBlueprint> ItemBlueprintsById { get; }

    IEnumerable<LootBox> LootBoxes { get; }

    IEnumerable<StackableItem> StackableItems { get; }

    IReadOnlyCollection<CurrencyDescription> Currencies { get; }

    IReadOnlyDictionary<PushNotificationDescriptionId, PushNotificationDescription> PushNotificationMessages { get; }

    IReadOnlyCollection<NewsItemDescription> News { get; }

    CatalogProgressions Progressions { get; }

    Option<ItemBlueprint> FindItemBlueprint(ItemBlueprintId id);

    IReadOnlyList<ItemBlueprint> FindItemBlueprints(Tag tag);

    Option<LootBox> FindLootBox(LootBoxId id);

    Option<StackableItem> FindStackableItem(StackableItemId id);
}

/// <summary>A version of the whole catalog. Lookups that must succeed are in <see cref="CatalogCompanion"/>.</summary>
public interface ICatalog : ICatalogData
{
    CatalogId Id { get; }

    CatalogVersion Version { get; }

    ICatalogData Data { get; }

    IReadOnlyCollection<ICatalogPart> Parts { get; }
}

/// <summary>The unit in which a catalog is stored and sent; each part has a version of its own.</summary>
public interface ICatalogPart : ICatalogData
{
    CatalogPartId Id { get; }

    CatalogVersion Version { get; }

    bool Deleted { get; }

    ICatalogData Data { get; }
}
