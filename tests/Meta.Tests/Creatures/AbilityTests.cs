/*
 * Tests how creatures get, unlock, install and keep abilities. Most tests grant "alpha_showcase"
 * to a TestPlayer and work on its slots, where the first holds the native "ram" and the second is
 * meant for "roar". The player also records what he is told in Told, which shows whether a
 * repeated call had a second effect. Reading him back through Stored proves that a state survives
 * saving.
 */
namespace Tharn.Meta.Tests;

public sealed class AbilityTests
{
    [Fact]
    public void ANewCreatureHasItsNativeAbilityAndKeepsIt()
    {
        var player = new TestPlayer(Abilities());
        var alpha = player.Grant("alpha_showcase");
        Assert.Equal("ram", alpha.AbilitySlots[0].Ability.Value.Type.Value);
        Assert.Equal("Can't change default ability in a first slot",
            Refusal(() => alpha.AbilitySlots[0].Install(Find(alpha, "roar"), player)));
        // The same ability is refused for another reason here: the second slot is still locked.
        Assert.Equal("Can't install ability to locked slot", Refusal(() => alpha.AbilitySlots[1].Install(Find(alpha, "roar"), player)));

        // A second creature gets its own, and both are what they were when the player is read from the store.
        var beta = player.Grant("beta_showcase");
        // Equal in type, but separate items with ids of their own.
        Assert.NotEqual(alpha.AbilitySlots[0].Ability.Value.Id, beta.AbilitySlots[0].Ability.Value.Id);
        var stored = player.Stored().Inventory.FindAllTharn();
        Assert.Equal(["ram", "ram"], stored.Select(tharn => tharn.AbilitySlots[0].Ability.Value.Type.Value));
    }

    /// <summary>The second slot opens at creature level 2; "roar" costs 30 soft and also needs level 2.</summary>
    [Fact]
    public void SlotsOpenByLevelAndAbilitiesForMoney()
    {
        // 40 soft pays the price of 30 once and leaves 10, too little for a second charge.
        var player = new TestPlayer(Abilities(), ("soft", 40));
        var alpha = player.Grant("alpha_showcase");
        var (slot, roar) = (alpha.AbilitySlots[1], Find(alpha, "roar"));
        // At level 1 neither opens, even though the money for "roar" is there.
        Assert.False(slot.Lock.TryUnlockViaTriggeredStrategies(player.Live, player));
        Assert.False(roar.Lock.TryUnlock(player.Live, player));

        alpha.ForceToLevel(2);
        // The level alone opens the slot. For "roar" it is not enough, because a triggered unlock
        // does not pay; the ability is merely ready.
        Assert.True(slot.Lock.TryUnlockViaTriggeredStrategies(player.Live, player));
        Assert.False(roar.Lock.TryUnlockViaTriggeredStrategies(player.Live, player));
        Assert.True(roar.Lock.IsReadyForUnlock(player.Live));
        // Nothing has been spent so far, and the level reported is required_tharn_level, not the 9
        // of open_tharn_level.
        Assert.Equal((40, 2), (player["soft"], roar.Lock.TharnLevelForUnlock()));

        // Forgets earlier messages, so that the list below holds just what the next four calls
        // cause.
        player.Told.Clear();
        Assert.True(roar.Lock.TryUnlock(player.Live, player));
        // Unlocking again succeeds without paying again, and installing again is silent: 40 - 30 =
        // 10, with one message of each sort.
        Assert.True(roar.Lock.TryUnlock(player.Live, player));
        slot.Install(roar, player);
        slot.Install(roar, player);
        Assert.Equal(10, player["soft"]);
        Assert.Equal(["-30 soft", "+1 roar", "ability_mount: nothing > roar"], player.Told);
        // Unlocked first, so that the refusal comes from "ram" being native and not from a lock.
        Find(alpha, "ram").Lock.Unlock();
        Assert.Equal("Can't install native ability.", Refusal(() => slot.Install(Find(alpha, "ram"), player)));

        // A slot stays open when the level falls; an ability that needs the level does not.
        alpha.ForceToLevel(1);
        Assert.Equal((true, false), (slot.Lock.IsUnlocked, roar.Lock.IsUnlocked));
        // "roar" remains in its slot although it is locked again, also after a round trip through
        // the store.
        Assert.Equal("roar", player.Stored().Inventory.GetTharn(alpha.Id).AbilitySlots[1].Ability.Value.Type.Value);

        slot.Uninstall(player);
        Assert.True(slot.Ability.IsEmpty);
    }

    [Fact]
    public void WhatIsAnnouncedStaysShut()
    {
        // The plain catalog leaves the second slot "coming soon". TryUnlock answers false there,
        // while Unlock throws.
        var player = new TestPlayer(new TestCatalog());
        var slot = player.Grant("alpha_showcase").AbilitySlots[1];
        Assert.False(slot.Lock.TryUnlock(player.Live, player));
        Assert.Equal(
            "Unexpected trying of unlock AbilitySlot in 'Coming Soon' state.", Assert.Throws<TharnException>(slot.Lock.Unlock).Message);
    }

    [Fact]
    public void LookingAtAThingThatNobodyHasYetGrantsNothing()
    {
        var player = new TestPlayer(Abilities());
        var roar = Find(player.Grant("alpha_showcase"), "roar");
        // Counted after the creature is granted, so that a difference can come only from reading
        // the hint.
        var items = player.Live.Inventory.BackedInventory.FindAllItems().Count();
        Assert.False(roar.NewHint.IsViewed);
        Assert.Equal(items, player.Live.Inventory.BackedInventory.FindAllItems().Count());

        // Marking has to leave something to remember: from here on "roar" has an item, and that
        // item leads back to the creature it belongs to.
        roar.NewHint.MarkAsViewed();
        Assert.True(roar.NewHint.IsViewed);
        Assert.True(Ability.Deconstruct(player.Live.Inventory.BackedInventory.GetItemById(roar.Id.Value), out var owner));
        Assert.Equal(roar.Tharn.Id, owner);
    }

    /// <summary>
    /// Gives "roar" both a level and a price, and the second slot a level alone, which is what
    /// separates the two kinds of unlocking above.
    /// </summary>
    private static TestCatalog Abilities()
    {
        var catalog = new TestCatalog()
            .Item("roar_base", "Roar", "ability", [], ("ability_db_id", 5), ("ui/rarity", "Rare"), ("mm/gearscore", 0.2), ("ui/power", 20),
                ("ui/order", 2), ("ui/desc_stat_01", 0.0), ("ui/desc_stat_02", 0.0), ("ui/desc_stat_03", 0.0),
                ("open_tharn_level", 9), ("required_tharn_level", 2), ("unlock_price_amount", 30), ("unlock_price_currency", "soft"))
            .With("alpha_base", ("ability", "ram; roar"))
            .With("alpha_as2", ("coming_soon", false), ("required_tharn_level", 2));
        for (var level = 1; level <= 3; level++) catalog.Item($"roar_{level}", "");

        return catalog;
    }

    /// <summary>
    /// Finds locked abilities too, and throws unless exactly one has the type.
    /// </summary>
    private static Ability Find(Tharn tharn, string type) => tharn.Abilities.Single(ability => ability.Type == new AbilityType(type));

    /// <summary>
    /// Accepts any type of exception, as just the message matters to these tests.
    /// </summary>
    private static string Refusal(Action action) => Assert.ThrowsAny<Exception>(action).Message;
}
