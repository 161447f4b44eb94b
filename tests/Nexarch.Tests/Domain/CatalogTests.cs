/*
 * Builds catalogs from parts and checks what the merge keeps, what it refuses and how progressions
 * are found. Parts are joined in order, the highest version becomes the catalog's, and an entry
 * that occurs in two parts is an error. Progressions are derived from blueprint ids alone, by
 * their '_base' and numbered endings.
 */
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;

namespace Nexarch.Tests.Domain;

public class CatalogTests
{
    [Fact]
    public void PartsMakeOneCatalogOfTheNewestVersion()
    {
        var catalog = Catalog.FromParts(
        [
            TestCatalog.Part("a", 5, TestCatalog.Data(Settings("x"), ["x"], [Blueprint("sword", "weapon")])),
            TestCatalog.Part("b", 9, TestCatalog.Data(Settings("y"), ["x"], [Blueprint("axe", "weapon"), Blueprint("boot")])),
            TestCatalog.Part("c", 7, TestCatalog.Data()),
        ]);
        // The highest of 5, 9 and 7, wherever its part stands in the list.
        Assert.Equal(9, catalog.Version.Value);
        Assert.Equal(["sword", "axe"], catalog.FindItemBlueprints("Weapon").Select(blueprint => blueprint.Id.Value));
        Assert.Equal(2, catalog.Settings.Count());
        // Both parts hide 'x', and it is listed once. Unlike settings and blueprints, a repeated
        // hidden path is no conflict.
        Assert.Single(catalog.SettingsHiddenFromClient);
        Assert.Equal(
            "Could not find loot box (catalog_version=9,loot_box_id=none)",
            Assert.Throws<CatalogException>(() => catalog.GetLootBox(LootBoxId.ValueOf("none"))).Message);
        Assert.Same(Catalog.Empty, Catalog.FromParts([]));
    }

    [Fact]
    public void AnEntryBelongsToOnePart()
    {
        ICatalogData[] twice =
            [TestCatalog.Data(Settings("x")), TestCatalog.Data(blueprints: [Blueprint("sword")]), TestCatalog.Instance.Data];
        Assert.All(twice, data => Assert.Throws<ArgumentException>(
            () => Catalog.FromParts([TestCatalog.Part("a", 1, data), TestCatalog.Part("b", 1, data)])));
    }

    [Fact]
    public void LevelsFollowTheirBaseWithoutGaps()
    {
        // Only armor qualifies: it stops at level 2 because armor_3 is missing, so armor_4 is left
        // out. Boot has no base, hat has no level 1, and an id with '_base' twice yields nothing.
        string[] ids = ["armor_base", "armor_1", "armor_2", "armor_4", "boot_1", "hat_base", "hat_2", "a_base_b_base", "a_base_b_1"];
        var blueprints = ids.Select(id => Blueprint(id)).ToDictionary(blueprint => blueprint.Id);
        var armor = Assert.Single(CatalogProgressionsFactory.CreateFrom(blueprints));
        Assert.Equal(("armor", 2), (armor.Name, armor.Levels.Count));
        // Asked for by name, a progression may do without a base, which is then empty.
        var boot = CatalogProgressionsFactory.CreateLevelsOnlyProgression("boot", blueprints).Value;
        Assert.True(boot.Base.IsEmpty);
        Assert.True(new CatalogProgressions([armor]).FindProgression("ARMOR").IsExists);
    }

    private static IReadonlyBundle Settings(BundlePath path) => new DetachedBundle { [path] = 1 }.ToReadonly();

    private static ItemBlueprint Blueprint(string id, params Tag[] tags) =>
        new(ItemBlueprintId.ValueOf(id), id, tags, ReadonlyBundle.Empty, Prices.Empty);
}
