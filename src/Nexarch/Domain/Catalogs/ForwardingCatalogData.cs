/*
 * Implements ICatalogData by passing each member on to a wrapped instance, so that Catalog and
 * CatalogPart only add what is theirs, such as id and version. Nothing is cached or copied: a
 * result is whatever the wrapped data returns. A member added to the interface without a body
 * needs a forwarder here too.
 */
using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;
using Nexarch.Domain.Model.News;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.StackableItems;

namespace Nexarch.Domain.Model.Catalogs;

/// <summary>Base of what has a version and a name besides the data itself.</summary>
public abstract class ForwardingCatalogData(ICatalogData data) : ICatalogData
{
    /// <summary>
    /// Checked once at construction, so the forwarders need no null check. It also serves as the
    /// Data member that ICatalog and ICatalogPart ask for, and Catalog.FromParts joins these inner
    /// objects, not the wrappers.
    /// </summary>
    public ICatalogData Data { get; } = Ensure.NotNull(data, nameof(data));

    public IReadonlyBundle Settings => Data.Settings;

    public IReadOnlyCollection<BundlePath> SettingsHiddenFromClient => Data.SettingsHiddenFromClient;

    public IReadOnlyCollection<ExperimentDescription> Experiments => Data.Experiments;

    public IEnumerable<ItemBlueprint> ItemBlueprints => Data.ItemBlueprints;

    public IReadOnlyDictionary<ItemBlueprintId, ItemBlueprint> ItemBlueprintsById => Data.ItemBlueprintsById;

    public IEnumerable<LootBox> LootBoxes => Data.LootBoxes;

    public IEnumerable<StackableItem> StackableItems => Data.StackableItems;

    public IReadOnlyCollection<CurrencyDescription> Currencies => Data.Currencies;

    public IReadOnlyDictionary<PushNotificationDescriptionId, PushNotificationDescription> PushNotificationMessages =>
        Data.PushNotificationMessages;

    public IReadOnlyCollection<NewsItemDescription> News => Data.News;

    /// <summary>
    /// Taken as the wrapped data holds them, not worked out anew from the blueprints.
    /// </summary>
    public CatalogProgressions Progressions => Data.Progressions;

    /// <summary>
    /// Argument checks are left to the wrapped data, as in the other lookups below.
    /// </summary>
    public Option<ItemBlueprint> FindItemBlueprint(ItemBlueprintId id) => Data.FindItemBlueprint(id);

    public IReadOnlyList<ItemBlueprint> FindItemBlueprints(Tag tag) => Data.FindItemBlueprints(tag);

    public Option<LootBox> FindLootBox(LootBoxId id) => Data.FindLootBox(id);

    public Option<StackableItem> FindStackableItem(StackableItemId id) => Data.FindStackableItem(id);
}
