/*
 * Holds a catalog's design data in memory and answers lookups by id and by tag. The constructor
 * does the work: it copies or indexes the sequences it gets and builds the tag index, and nothing
 * in the class changes these tables later. The Find methods then only read them, giving an empty
 * option for an unknown id and an empty list for an unused tag. Blueprints, push messages and news
 * are kept as passed in, so the caller must leave them unchanged; otherwise the tag index no
 * longer matches the blueprints.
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

/// <summary>The contents of a catalog in memory, with the tables that lookups need.</summary>
public sealed class CatalogData : ICatalogData
{
    public static readonly CatalogData Empty = new(
        ReadonlyBundle.Empty,
        [],
        [],
        new Dictionary<ItemBlueprintId, ItemBlueprint>(),
        [],
        [],
        [],
        new Dictionary<PushNotificationDescriptionId, PushNotificationDescription>(),
        [],
        CatalogProgressions.Empty);

    private readonly Dictionary<LootBoxId, LootBox> _lootBoxes;
    private readonly Dictionary<StackableItemId, StackableItem> _stackableItems;
    /// <summary>
    /// Derived from the blueprints and filled by the constructor alone. A blueprint stands in the
    /// list of each of its tags.
    /// </summary>
    private readonly Dictionary<Tag, List<ItemBlueprint>> _itemBlueprintsByTag = [];

    public CatalogData(
        IReadonlyBundle settings,
        IEnumerable<BundlePath> settingsHiddenFromClient,
        IEnumerable<ExperimentDescription> experiments,
        IReadOnlyDictionary<ItemBlueprintId, ItemBlueprint> itemBlueprints,
        IEnumerable<LootBox> lootBoxes,
        IEnumerable<StackableItem> stackableItems,
        IEnumerable<CurrencyDescription> currencies,
        IReadOnlyDictionary<PushNotificationDescriptionId, PushNotificationDescription> pushNotificationMessages,
        IReadOnlyCollection<NewsItemDescription> news,
        CatalogProgressions progressions)
    {
        Settings = Ensure.NotNull(settings, nameof(settings));
        // The spread makes a collection of its own, so a lazy sequence runs once here and not
        // again at each read.
        Experiments = [.. Ensure.NotNull(experiments, nameof(experiments))];
        Currencies = [.. Ensure.NotNull(currencies, nameof(currencies))];
        ItemBlueprintsById = Ensure.NotNull(itemBlueprints, nameof(itemBlueprints));
        // ToDictionary throws on a repeated id. CatalogDataExtensions.Join relies on this: it
        // passes on the loot boxes and stackable items of its parts without looking for duplicates
        // itself.
        _lootBoxes = Ensure.NotNull(lootBoxes, nameof(lootBoxes)).ToDictionary(lootBox => lootBox.Id);
        _stackableItems = Ensure.NotNull(stackableItems, nameof(stackableItems)).ToDictionary(item => item.Id);
        // Copied as given, without removing repeated paths; Join does that before it calls this
        // constructor.
        SettingsHiddenFromClient = [.. settingsHiddenFromClient];
        PushNotificationMessages = pushNotificationMessages;
        News = news;
        Progressions = progressions;
        // If sword has the tags weapon and rare, and axe has weapon, the index becomes weapon:
        // sword, axe and rare: sword, in the order in which the blueprints are enumerated.
        foreach (var blueprint in itemBlueprints.Values)
        {
            foreach (var tag in blueprint.Tags)
            {
                // The first blueprint with a tag creates its list. The assignment inside the call
                // sets tagged as well, so the line below works for new and known tags alike.
                if (!_itemBlueprintsByTag.TryGetValue(tag, out var tagged)) _itemBlueprintsByTag.Add(tag, tagged = []);

                tagged.Add(blueprint);
            }
        }
    }

    public IReadonlyBundle Settings { get; }

    public IReadOnlyCollection<BundlePath> SettingsHiddenFromClient { get; }

    public IReadOnlyCollection<ExperimentDescription> Experiments { get; }

    public IEnumerable<ItemBlueprint> ItemBlueprints => ItemBlueprintsById.Values;

    public IReadOnlyDictionary<ItemBlueprintId, ItemBlueprint> ItemBlueprintsById { get; }

    public IEnumerable<LootBox> LootBoxes => _lootBoxes.Values;

    public IEnumerable<StackableItem> StackableItems => _stackableItems.Values;

    public IReadOnlyCollection<CurrencyDescription> Currencies { get; }

    public IReadOnlyDictionary<PushNotificationDescriptionId, PushNotificationDescription> PushNotificationMessages { get; }

    public IReadOnlyCollection<NewsItemDescription> News { get; }

    public CatalogProgressions Progressions { get; }

    public Option<ItemBlueprint> FindItemBlueprint(ItemBlueprintId id) => ItemBlueprintsById.GetOptional(id);

    /// <summary>
    /// Hands out the index's own list, not a copy, so callers must not cast it back and change it.
    /// </summary>
    public IReadOnlyList<ItemBlueprint> FindItemBlueprints(Tag tag) =>
        _itemBlueprintsByTag.TryGetValue(Ensure.NotNull(tag, nameof(tag)), out var tagged) ? tagged : [];

    public Option<LootBox> FindLootBox(LootBoxId id) => _lootBoxes.GetOptional(Ensure.NotNull(id, nameof(id)));

    public Option<StackableItem> FindStackableItem(StackableItemId id) => _stackableItems.GetOptional(Ensure.NotNull(id, nameof(id)));
}
