/*
 * Gathers settings, items, loot boxes, currencies and experiments in mutable collections and turns
 * them into a catalog. The constructors fill it with the least content, with nothing, or with what
 * another catalog holds. The chained methods then change those collections in place and return the
 * same builder, so a later call wins over an earlier one for the same path or id. Raw ends the
 * chain: it packs what is there into one part named "main" under a fresh version, and can be
 * called again after further changes.
 */
namespace Tharn.Meta.Tests;

/// <summary>
/// The least content that validates and can be played, for tests to add to: <c>new TestCatalog().Item("ram",
/// "ability").Set("quests/reqlevel", 3).Build()</c>.
/// </summary>
internal sealed class TestCatalog
{
    /// <summary>
    /// Shared by all builders and raised with Interlocked, so tests that run side by side get
    /// unlike versions; the first catalog gets 1001.
    /// </summary>
    private static int _version = 1000;

    private readonly Dictionary<BundlePath, BundleValue> _settings = new(BundlePathComparer.Instance);
    private readonly Dictionary<ItemBlueprintId, ItemBlueprint> _items = [];
    private readonly List<LootBox> _lootBoxes = [];
    private readonly List<CurrencyDescription> _currencies = [];
    private readonly List<ExperimentDescription> _experiments = [];
    /// <summary>
    /// Raw reads only the push notification messages from here; what the builder can change was
    /// copied into the collections above.
    /// </summary>
    private readonly ICatalogData _rest = CatalogData.Empty;

    /// <param name="playable">Without the least content everything has to be added.</param>
    public TestCatalog(bool playable = true)
    {
        if (playable)
        {
            LeastContent.AddTo(this);
            StoreContent.AddTo(this);
        }
    }

    /// <summary>Another catalog, to change.</summary>
    public TestCatalog(ICatalogData catalog)
    {
        foreach (var (path, value) in catalog.Settings) _settings[path] = value;
        foreach (var (id, item) in catalog.ItemBlueprintsById) _items[id] = item;
        _lootBoxes.AddRange(catalog.LootBoxes);
        _currencies.AddRange(catalog.Currencies);
        _experiments.AddRange(catalog.Experiments);
        _rest = catalog;
    }

    /// <summary>A catalog with a version of its own, since progressions are kept by version.</summary>
    public ICatalog Raw()
    {
        // Settings and items are copied, so a later Set or Item on this builder leaves the
        // finished catalog as it is. The progressions are computed from the same copy.
        var items = new Dictionary<ItemBlueprintId, ItemBlueprint>(_items);
        var data = new CatalogData(
            new ReadonlyBundle(new Dictionary<BundlePath, BundleValue>(_settings, BundlePathComparer.Instance), copyOnWrite: false),
            [],
            _experiments,
            items,
            _lootBoxes,
            [],
            _currencies,
            _rest.PushNotificationMessages,
            [],
            CatalogProgressionsFactory.CreateFrom(items));
        var version = CatalogVersion.ValueOf(Interlocked.Increment(ref _version));
        return Catalog.FromParts([new CatalogPart(CatalogPartId.ValueOf("main"), version, data, deleted: false)]);
    }

    public TestCatalog Set(BundlePath path, BundleValue value)
    {
        _settings[path] = value;
        return this;
    }

    public TestCatalog Unset(BundlePath path)
    {
        // A path that is not set is passed over.
        _settings.Remove(path);
        return this;
    }

    /// <summary>Adds an item, or puts it in the place of the one with its id. Tags stand in one text: "tharn,balance".</summary>
    public TestCatalog Item(string id, string tags, params (BundlePath Path, BundleValue Value)[] attributes) =>
        Item(id, id, tags, [], attributes);

    /// <summary>
    /// Tags "tharn,balance" become two tags and "" becomes none, since empty entries are dropped. A
    /// path given twice in the attributes makes ToDictionary throw.
    /// </summary>
    public TestCatalog Item(string id, string name, string tags, Price[] prices, params (BundlePath Path, BundleValue Value)[] attributes)
    {
        var blueprintId = ItemBlueprintId.ValueOf(id);
        _items[blueprintId] = new ItemBlueprint(
            blueprintId,
            name,
            [.. tags.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(Tag.ValueOf)],
            new ReadonlyBundle(attributes.ToDictionary(one => one.Path, one => one.Value, BundlePathComparer.Instance), copyOnWrite: false),
            new Prices(prices));
        return this;
    }

    /// <summary>Changes or adds attributes of an item that is there.</summary>
    public TestCatalog With(string id, params (BundlePath Path, BundleValue Value)[] attributes)
    {
        // An unknown id throws KeyNotFoundException. Given values win over present ones with the
        // same path; other attributes, name, tags and prices carry over into a new blueprint.
        var item = _items[ItemBlueprintId.ValueOf(id)];
        var changed = item.Attributes.ToDictionary();
        foreach (var (path, value) in attributes) changed[path] = value;

        _items[item.Id] = new ItemBlueprint(item.Id, item.Name, item.Tags, new ReadonlyBundle(changed, copyOnWrite: false), item.Prices);
        return this;
    }

    public TestCatalog Without(params string[] ids)
    {
        foreach (var id in ids) _items.Remove(ItemBlueprintId.ValueOf(id));

        return this;
    }

    public TestCatalog Rename(string id, string newId)
    {
        // Only the id changes: after Rename("ram", "goat") the item is found as "goat" but keeps
        // its name. An item already under the new id is replaced.
        var item = _items[ItemBlueprintId.ValueOf(id)];
        _items.Remove(item.Id);
        var renamed = ItemBlueprintId.ValueOf(newId);
        _items[renamed] = new ItemBlueprint(renamed, item.Name, item.Tags, item.Attributes, item.Prices);
        return this;
    }

    /// <summary>A loot box that always gives all of this.</summary>
    public TestCatalog LootBox(string id, params (string Currency, int Amount)[] money) => LootBox(
        id,
        [.. money.Select(one =>
            new LootBoxThingCurrency(Currency.ValueOf(one.Currency), one.Amount, one.Amount, 1, ReadonlyBundle.Empty))]);

    /// <summary>A loot box that always gives one of each.</summary>
    public TestCatalog LootBox(string id, params ILootBoxThing[] things)
    {
        // A box with this id is replaced. Each thing gets a group of its own with a single entry,
        // so no two things compete for one draw; the group ids are the positions "0", "1" and so
        // on.
        _lootBoxes.RemoveAll(box => box.Id == LootBoxId.ValueOf(id));
        _lootBoxes.Add(new LootBox(LootBoxId.ValueOf(id), [], default, [.. things.Select(
            (thing, index) => new LootBoxGroup(new LootBoxGroupId($"{index}"), 1, [new LootBoxGroup.Entry(thing, 1, 1)]))]));
        return this;
    }

    public TestCatalog Currencies(params string[] names)
    {
        _currencies.AddRange(names.Select(name => new CurrencyDescription(Currency.ValueOf(name), 0, default)));
        return this;
    }

    public TestCatalog Limit(string currency, int mostAtOnce)
    {
        // The currency must have been added before: for an unknown name FindIndex gives -1 and the
        // next line throws.
        var index = _currencies.FindIndex(one => one.Currency.Name == currency);
        _currencies[index] = new CurrencyDescription(_currencies[index].Currency, 0, Option.Some(mostAtOnce));
        return this;
    }

    public TestCatalog Experiment(ExperimentDescription experiment)
    {
        _experiments.Add(experiment);
        return this;
    }
}
