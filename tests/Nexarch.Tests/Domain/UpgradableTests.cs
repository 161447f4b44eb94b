using Nexarch.Common;
using Nexarch.Common.Validation;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Items;
using Nexarch.Infrastructure.Ephemeral;
using Nexarch.Recipes;

namespace Nexarch.Tests.Domain;

public class UpgradableTests
{
    private readonly ICatalog _catalog = TestCatalog.Of(
        TestCatalog.Blueprint("sword"),
        TestCatalog.Blueprint("blade_base", new DetachedBundle { ["power"] = 1, ["weight"] = 5 }),
        TestCatalog.Blueprint("blade_1"),
        TestCatalog.Blueprint("blade_2", new DetachedBundle { ["power"] = 2 }),
        TestCatalog.Blueprint("club_1"));

    private int _made;

    [Fact]
    public void ProgressionsAreMadeOnceAndBadOnesNotKept()
    {
        Assert.Equal(["1", "2"], Create("blade", fail: true).Errors.Select(error => error.ErrorMessage));
        var blade = Create("blade", fail: false).Value;
        Assert.Equal((1, 2, 4), (blade.FirstLevel, blade.LastLevel, _made));
        Assert.Same(blade, Create("BLADE", fail: true).Value);
        Assert.Equal((2, 5), (blade[2].Attributes["power"].AsInt(), blade[2].Attributes["weight"].AsInt()));
        Assert.True(blade.FindBalanceFor(0).IsEmpty);
        Assert.Equal(
            "Balance entry of UpgradableBalanceEntry for level 3 is not defined.", Assert.Throws<NexarchException>(() => blade[3]).Message);
        Assert.Equal("Items progression with name 'Axe' does not exists.", Assert.Single(Create("Axe", fail: false).Errors).ErrorMessage);
        Assert.True(Create("club", fail: false).Value[1].BaseBalanceBlueprint.IsEmpty);
    }

    [Fact]
    public void AnItemKeepsItsLevelAndProgression()
    {
        var player = EphemeralPlayer.Create(_catalog, InventorySnapshot.Empty);
        ItemUnion item = ItemUnion.Wrap(player.Inventory.GrantItem(TestCatalog.Sword, checkBlueprint: true));
        var trait = Trait(item, "hero");
        Assert.Throws<NexarchException>(() => trait.Balance);
        trait.InitBackbone("blade", 1);
        trait.Level++;
        Assert.Equal(2, Trait(item, "hero").Balance.Level);
        Assert.Throws<NexarchException>(() => trait.InitBackbone("blade", 1));
        Assert.Equal(
            "Exist item type does not correspond to specified item type (item_id=ItemId(1),exist_item_type=hero,specified_item_type=pet)",
            Assert.Throws<NexarchException>(() => Trait(item, "pet")).Message);

        trait.Level = 9;
        Assert.Throws<NexarchException>(() => trait.Balance);
        Assert.Equal(9, Trait(player.Inventory.CreateSnapshot().Items.Single(), "pet").Level);
    }

    private UpgradableTrait<UpgradableBalanceEntry> Trait(ItemUnion item, string type) =>
        new(_catalog, item, (level, @base, balance) => new UpgradableBalanceEntry(level, @base, balance), type);

    private Validated<UpgradableProgression<UpgradableBalanceEntry>> Create(string name, bool fail) =>
        UpgradableProgression<UpgradableBalanceEntry>.CreateVerified(_catalog, name, blueprint => blueprint, (level, @base, balance) =>
        {
            _made++;
            return fail
                ? Validated.Fail<UpgradableBalanceEntry>("level", level.ToString())
                : Validated.Success(new UpgradableBalanceEntry(level, @base, balance));
        });
}
