using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;
using Nexarch.Domain.Model.News;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.StackableItems;

namespace Nexarch.Tests.Domain;

/// <summary>A small catalog: a sword for 10 gold, gems, gold with a limit of 1000 for each grant, and a chest with some of each.</summary>
internal static class TestCatalog
{
    public static readonly Currency Gold = Currency.ValueOf("gold");
    public static readonly ItemBlueprintId Sword = ItemBlueprintId.ValueOf("sword");
    public static readonly StackableItemId Gem = StackableItemId.ValueOf("gem");
    public static readonly LootBoxId Chest = LootBoxId.ValueOf("chest");

    public static readonly ICatalog Instance = Catalog.FromParts([Part("main", 3, Data(
        blueprints: [new ItemBlueprint(Sword, "Sword", ["weapon"], ReadonlyBundle.Empty, new Prices([new Price(10, Gold)]))],
        lootBoxes:
        [
            new LootBox(Chest, [], Option.Some(new Price(20, Gold)),
            [
                new LootBoxGroup(new LootBoxGroupId("a"), 3,
                [
                    new LootBoxGroup.Entry(new LootBoxThingItem(Sword, 1, 2, 1, ReadonlyBundle.Empty), 1, 2),
                    new LootBoxGroup.Entry(new LootBoxThingStackableItem(Gem, 1, 9, 1, ReadonlyBundle.Empty), 2, 1),
                    new LootBoxGroup.Entry(new LootBoxThingCurrency(Gold, 5, 50, 5, ReadonlyBundle.Empty), 2, 1),
                ]),
            ]),
        ],
        stackableItems: [new StackableItem(Gem, "Gem", ["jewel"], ReadonlyBundle.Empty, Prices.Empty)],
        currencies: [new CurrencyDescription(Gold, 0, Option.Some(1000))]))]);

    private static int _version = 1000;

    /// <summary>A catalog of these blueprints under a version of its own, since progressions are kept by version.</summary>
    public static ICatalog Of(params ItemBlueprint[] blueprints) => Of(Data(blueprints: blueprints));

    public static ICatalog Of(ICatalogData data) => Catalog.FromParts([Part("main", Interlocked.Increment(ref _version), data)]);

    public static ItemBlueprint Blueprint(string id, IMutableBundle? attributes = null, params Tag[] tags) =>
        new(ItemBlueprintId.ValueOf(id), id, tags, attributes?.ToReadonly() ?? ReadonlyBundle.Empty, Prices.Empty);

    public static CatalogPart Part(string id, int version, ICatalogData data) =>
        new(CatalogPartId.ValueOf(id), CatalogVersion.ValueOf(version), data, false);

    public static CatalogData Data(
        IReadonlyBundle? settings = null,
        BundlePath[]? hidden = null,
        ItemBlueprint[]? blueprints = null,
        LootBox[]? lootBoxes = null,
        StackableItem[]? stackableItems = null,
        CurrencyDescription[]? currencies = null,
        ExperimentDescription[]? experiments = null,
        PushNotificationDescription[]? messages = null,
        NewsItemDescription[]? news = null)
    {
        var blueprintsById = (blueprints ?? []).ToDictionary(blueprint => blueprint.Id);
        return new CatalogData(
            settings ?? ReadonlyBundle.Empty,
            hidden ?? [],
            experiments ?? [],
            blueprintsById,
            lootBoxes ?? [],
            stackableItems ?? [],
            currencies ?? [],
            (messages ?? []).ToDictionary(message => message.Id),
            news ?? [],
            CatalogProgressionsFactory.CreateFrom(blueprintsById));
    }
}
