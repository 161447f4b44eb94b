/*
 * Looks up weapon details in the creature catalog of a connected test player, and draws random
 * elements from lists. The first test waits for the connection before it reads the catalog, then
 * starts the log just before the lookups that must miss. The second needs no service, only a
 * runtime with a seeded random source.
 */
using Client.Content;
using Client.Kit;
using Engine;
using Session.Models;
using Session.Tests;
using Tharn.Sim.Physics.Objects;

namespace Client.Tests.Content;

public sealed class CatalogLookupTests
{
    [Fact]
    public void ADetailIsFoundByItsKindAndALackIsTold()
    {
        using var service = new TestService();
        using var player = new TestPlayer(service.Link);
        player.Until(() => player.Meta.State == MetaState.Connected);
        var (catalog, kind) = (player.Meta.Catalog, WeaponDetailType.Scope);
        // The creature is picked by what it has, so the test needs content with at least one such
        // creature; First throws if there is none.
        var creature = catalog.Tharns.First(one => one.GetWeaponDetailDefault(kind) is not null);
        Assert.Equal((true, 3), (creature.GetWeaponDetailDefault(kind)!.Default, creature.GetWeaponDetailDefault(kind)!.Slot));
        Assert.Same(creature.WeaponSlots.Single(slot => slot.SlotNumber == 3).Details.First(), creature.GetWeaponDetail(kind));
        Assert.True(catalog.IsLegacyChestViewMode());

        using var log = EngineLog.Record();
        Assert.Null(creature.GetWeaponDetailDefault((WeaponDetailType)9));
        Assert.Null(creature.GetWeaponDetail((WeaponDetailType)9));
        Assert.Equal(
            [
                $"There is no default weapon details with type 9 in {creature.InitialBalance.Name}",
                $"There is no weapon details with type 9 in {creature.Name}",
            ],
            log.Errors);
    }

    [Fact]
    public void EveryElementIsDrawnOnceAndThenNone()
    {
        // The seed repeats the same random sequence on every run. With 3000 draws over five
        // elements, about 600 each are expected, within the allowed 500 to 700.
        using var runtime = new Runtime { Random = new Random(1) };
        List<int> left = [1, 2, 3, 4, 5];
        var drawn = Enumerable.Range(0, 5).Select(_ => left.TakeRandomElement()).ToList();
        Assert.Equal([1, 2, 3, 4, 5], drawn.Order());
        // An empty source gives the default of int, 0, instead of throwing.
        Assert.Equal((0, 0, 0), (left.TakeRandomElement(), left.RandomElement(), left.Where(_ => true).RandomElement()));
        // The last one of a sequence comes as often as the first.
        Assert.All(
            Enumerable.Range(0, 3000).Select(_ => drawn.Where(_ => true).RandomElement()).CountBy(one => one),
            pair => Assert.InRange(pair.Value, 500, 700));
    }
}
