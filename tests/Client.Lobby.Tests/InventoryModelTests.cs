using Session.Models;

namespace Client.Lobby.Tests;

/// <summary>A new player with one alpha; alpha, beta and everything for alpha are for sale.</summary>
public sealed class InventoryModelTests : IDisposable
{
    private readonly PlayedMetaData _meta = new(CreatureRoomContent.Create());

    private TharnViewModel Alpha => _meta.Inventory.AllTharnInBag[0];

    private WeaponDetailSlotViewModel Barrel => Alpha.Equipment.WeaponDetailSlots[0];

    private WeaponDetailViewModel LongBarrel => Barrel.GetInventoryPage().Single(detail => detail.BlueprintId == "long_barrel");

    public void Dispose() => _meta.Dispose();

    [Fact]
    public void WhatThePlayerOwnsIsNamedByItsItemAlone()
    {
        Assert.Equal(new ContentId(7, "alpha"), new ContentId(7));
        Assert.Equal(new ContentId(7, "alpha").GetHashCode(), new ContentId(7).GetHashCode());
        Assert.NotEqual(new ContentId("alpha"), new ContentId("beta"));
        Assert.NotEqual(new ContentId(0, "alpha"), new ContentId(7, "alpha"));
    }

    [Fact]
    public void ACreatureThatIsForSaleTwiceIsThereOnce()
    {
        using var meta = new PlayedMetaData(CreatureRoomContent.Create().Currencies("beta_again_shard").Item(
            "beta_again", "beta", "tharn", [new Price(400, Currency.ValueOf("soft"))],
            ("balance", "beta"), ("tharn_db_id", 2), ("level", 1), ("showcase_order", 3)));
        Assert.Single(meta.Inventory.AllTharnInStore, static tharn => tharn.BalancePrefix == "beta");
    }

    [Fact]
    public void ANewPlayerHasOneCreatureInHisFirstSlot()
    {
        var slots = _meta.Inventory.DropTeam;

        Assert.Equal([1, 2, 3, 4, 5], slots.Select(slot => slot.Id.Number));
        Assert.Equal((SlotState.Full, Alpha), (slots[0].State, slots[0].Content));
        Assert.Equal(slots[0].Id, Alpha.EquippedSlot);
        Assert.All(slots.Skip(2), slot => Assert.Equal(
            (SlotState.Locked, LockReason.LockedBySlotNumber, slot.Id.Number - 1),
            (slot.State, slot.Lock.LockReason, slot.Lock.RequiredSlotNumber)));
    }

    [Fact]
    public async Task ACreatureForSaleSaysWhatItTakes()
    {
        var beta = _meta.Inventory.FindTharn(new ContentId("beta"))!;
        Assert.Equal((LockReason.LockedByPlayerLevel, 2), (beta.Lock.LockReason, beta.Lock.RequiredPlayerLevel));

        _meta.Change(static (player, analytics) => player.Profile.Progression.Value.AddExp(analytics, 100));
        await _meta.ActualizeCurrentLevel();

        Assert.Equal(LockReason.LockedByPurchase, _meta.Inventory.FindTharn(new ContentId("beta"))!.Lock.LockReason);
    }

    /// <summary>
    /// Who has the shards pays with them, and everybody else pays money. Who saves it sees the same price before and after he spends some.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, CurrencyType.Soft, false)]
    [InlineData(39, 1000, 0, CurrencyType.Soft, true)]
    [InlineData(39, 0, 100, CurrencyType.Soft, false)]
    [InlineData(40, 1000, 0, CurrencyType.Shard, true)]
    [InlineData(40, 0, 0, CurrencyType.Shard, true)]
    public async Task BadLuckWithShardsBlocksNobody(int shards, int soft, int hard, CurrencyType paidIn, bool isSold)
    {
        _meta.Change(static (player, analytics) => player.Profile.Progression.Value.AddExp(analytics, 100));
        await _meta.ActualizeCurrentLevel();
        if (shards > 0) _meta.Pay(shards, "beta_showcase_shard");
        if (soft > 0) _meta.Pay(soft, "soft");
        if (hard > 0) _meta.Pay(hard, "hard");
        var beta = _meta.Inventory.FindTharn(new ContentId("beta"))!;

        Assert.Equal((paidIn, isSold), (beta.Lock.UnlockPrice!.Value.CurrencyType, beta.CanPurchase));
        Assert.Equal(paidIn == CurrencyType.Shard, beta.Lock.OtherPrice is { CurrencyType: CurrencyType.Soft });
        Assert.Equal(isSold, (await beta.BuyAsync(_meta, null, null)).IsSuccess);
        Assert.Equal(isSold, _meta.Inventory.AllTharnInBag.Any(static tharn => tharn.BalancePrefix == "beta"));
        Assert.Equal(isSold && paidIn == CurrencyType.Shard ? shards - 40 : shards,
            _meta.LatestPlayerSnapshot!.Wallet[Currency.ValueOf("beta_showcase_shard")]);
    }

    [Fact]
    public async Task ABoughtCreatureMovesFromTheStoreIntoTheSlotThatWasChosen()
    {
        _meta.Pay(1000, "soft");
        _meta.Change(static (player, _) => player.DropTeam.UnlockSlot(2));
        var alphaForSale = _meta.Inventory.DropTeam[1].GetInventoryPage().Store.Single(tharn => tharn.BalancePrefix == "alpha");

        var response = await alphaForSale.BuyAsync(_meta, _meta.Inventory.DropTeam[1].Id, null);

        Assert.True(response.IsSuccess, response.ErrorMessage);
        Assert.Equal(2, _meta.Inventory.AllTharnInBag.Count);
        Assert.Equal((SlotState.Full, "alpha"), (_meta.Inventory.DropTeam[1].State, _meta.Inventory.DropTeam[1].Content!.BalancePrefix));
    }

    [Fact]
    public async Task AModelStaysTheSameObjectAndFollowsItsCreature()
    {
        var alpha = Alpha;
        Assert.Equal((1, ContentState.LevelUp, 50), (alpha.Level, alpha.State, alpha.UpgradePrice!.Value.Price));
        _meta.Pay(1000, "soft");

        await alpha.UpgradeAsync(_meta, null, null);
        Assert.Same(alpha, Alpha);
        Assert.Equal((2, ContentState.RankUp, 70), (alpha.Level, alpha.State, alpha.UpgradePrice!.Value.Price));

        await alpha.UpgradeAsync(_meta, null, null);
        Assert.Same(alpha, Alpha);
        Assert.Equal((3, ContentState.MaxProgression, null), (alpha.Level, alpha.State, alpha.UpgradePrice));
        Assert.Equal((alpha.Stats, alpha.FullPower), (alpha.NextLevelStats, alpha.NextLevelPower));
    }

    [Fact]
    public void ALevelTellsWhatBattlesHavePaidOfIt()
    {
        Assert.Equal((50, 0), (Alpha.UpgradePrice!.Value.Price, Alpha.UpgradePrice!.Value.PaidByBattles));

        _meta.Change(static (player, analytics) => player.DropTeam.FindAllInstalledTharn().First().AddExp(75, analytics));

        Assert.Equal((12, 38), (Alpha.UpgradePrice!.Value.Price, Alpha.UpgradePrice!.Value.PaidByBattles));
    }

    /// <summary>Modules add whole numbers: 5 % of a speed of 10 is nothing.</summary>
    [Fact]
    public async Task AModuleIsBoughtFittedAndChangesTheCreaturesCard()
    {
        Assert.Equal((LockReason.LockedByTharnLevel, 2), (LongBarrel.Lock.LockReason, LongBarrel.Lock.RequiredTharnLevel));
        _meta.Pay(1000, "soft");
        await Alpha.UpgradeAsync(_meta, null, null);
        Assert.Equal((LockReason.LockedByPurchase, 71), (LongBarrel.Lock.LockReason, LongBarrel.Power));

        await LongBarrel.BuyAsync(_meta, null, null);
        Assert.Equal(["long_barrel", "alpha_weapon_1"], Barrel.GetInventoryPage().Bag.Select(detail => detail.BlueprintId));
        Assert.Empty(Barrel.GetInventoryPage().Store);
        Assert.False(LongBarrel.IsEquipped);

        await LongBarrel.InstallAsync(_meta, Barrel.Id);
        Assert.Equal((LongBarrel, Barrel.Id), (Barrel.Content, LongBarrel.EquippedSlot));
        Assert.Equal((11000, 10.0), (Alpha.Stats.HP, Alpha.Stats.Speed));
    }

    [Fact]
    public async Task APartOfWhichThePlayerHasSeveralIsListedOnceAndFitsEachOfHisCreatures()
    {
        _meta.Pay(1000, "soft");
        await _meta.Inventory.AllTharnInStore.Single(static tharn => tharn.BalancePrefix == "alpha").BuyAsync(_meta, null, null);
        for (var index = 0; index < 2; index++) await _meta.Inventory.AllTharnInBag[index].UpgradeAsync(_meta, null, null);
        var barrel = _meta.Catalog.WeaponDetails.Single(static detail => detail.BlueprintId.Value == "long_barrel");
        for (var copy = 0; copy < 3; copy++) _meta.Change((player, _) => player.Inventory.GrantWeaponDetail(barrel));

        foreach (var index in (int[])[0, 1, 1])
        {
            var slot = _meta.Inventory.AllTharnInBag[index].Equipment.WeaponDetailSlots[0];
            Assert.Equal(["long_barrel", "alpha_weapon_1"], slot.GetInventoryPage().Bag.Select(static part => part.BlueprintId));
            await slot.GetInventoryPage().Bag[0].InstallAsync(_meta, slot.Id);
        }

        Assert.All(_meta.Inventory.AllTharnInBag, static tharn =>
            Assert.Equal("long_barrel", tharn.Equipment.WeaponDetailSlots[0].Content!.BlueprintId));
    }

    [Fact]
    public async Task AnAbilityIsMadeOfShardsAndStandsInOneSlotOnly()
    {
        var slot = Alpha.Equipment.AbilitySlots[1];
        Assert.Equal((SlotState.Locked, LockReason.LockedByTharnLevel), (slot.State, slot.Lock.LockReason));
        _meta.Pay(1000, "soft");
        _meta.Pay(30, Alpha.BlueprintId + "_shard");
        await Alpha.UpgradeAsync(_meta, null, null);
        _ = _meta.Inventory;
        var roar = slot.GetInventoryPage().Store.Single();
        Assert.True(roar.CanCraftWithShards);
        Assert.Equal([4.5], roar.Stats);

        var response = await roar.BuyAsync(_meta, slot.Id, null);

        Assert.True(response.IsSuccess, response.ErrorMessage);
        roar = Alpha.Equipment.AbilitySlots[1].Content!;
        Assert.Equal("roar", roar.AbilityType);
        Assert.True(roar.CanBeUnequipped);
        Assert.False(roar.CanEquip(new SlotId(2, 3)));
        Assert.False(Alpha.Equipment.AbilitySlots[0].Content!.CanBeUnequipped);
    }

    [Fact]
    public void APartMayHaveTheNameOfAnAbility()
    {
        var catalog = CreatureRoomContent.Create();
        var attributes = catalog.Raw().GetItemBlueprint(ItemBlueprintId.ValueOf("long_barrel")).Attributes;
        catalog.Item("roar", "Roar", "weapon_detail", [], [.. attributes.Select(one => (one.Key, one.Value))]);
        using var meta = new PlayedMetaData(catalog);
        var equipment = meta.Inventory.AllTharnInBag[0].Equipment;
        Assert.Contains(equipment.WeaponDetailSlots[0].GetInventoryPage(), part => part.BlueprintId == "roar");
        Assert.Contains(equipment.AbilitySlots[1].GetInventoryPage(), ability => ability.AbilityType == "roar");
    }

    /// <summary>Each creature brings one of all that it knows, and the others can use it, too.</summary>
    [Fact]
    public async Task AnAbilityThatSeveralCreaturesKnowIsOfferedOnce()
    {
        var catalog = CreatureRoomContent.Create()
            .Set("initial/tharn", "alpha_initial,beta_showcase").With("alpha_base", ("ability", "ram,dash"))
            .With("beta_base", ("ability", "ram,dash"))
            .Item("dash_base", "Dash", "ability", [], ("ability_db_id", 6), ("ui/rarity", "Base"), ("mm/gearscore", 0.2), ("ui/power", 10),
                ("ui/order", 3), ("ui/desc_stat_01", 0.0), ("ui/desc_stat_02", 0.0), ("ui/desc_stat_03", 0.0),
                ("abilityparameters/CooldownS", 15));
        for (var level = 1; level <= 3; level++) catalog.Item($"dash_{level}", "");
        using var meta = new PlayedMetaData(catalog);
        meta.Pay(1000, "soft");
        await meta.Inventory.DropTeam[0].Content!.UpgradeAsync(meta, null, null);

        await Offered().InstallAsync(meta, new SlotId(1, 2));

        Assert.Equal(new SlotId(1, 2), Offered().EquippedSlot);

        AbilityViewModel Offered() => meta.Inventory.DropTeam[0].Content!.Equipment.AbilitySlots[1].GetInventoryPage().Single();
    }

    [Fact]
    public void ACreatureForSaleBringsItsModulesAlong()
    {
        var alpha = _meta.Inventory.AllTharnInStore.Single(tharn => tharn.BalancePrefix == "alpha");
        var page = alpha.Equipment.WeaponDetailSlots[0].GetInventoryPage();

        Assert.True(page.Bag.Single() is { BlueprintId: "alpha_weapon_1", IsBought: true, Lock.IsUnLocked: true });
        Assert.True(page.Store.Single() is { BlueprintId: "long_barrel", Lock.LockReason: LockReason.LockedByTharnPurchase });
    }

    /// <summary>The money is gone only for what the player has got.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(1000, true)]
    public async Task ARefusedUpgradeCostsNothing(int money, bool isCut)
    {
        _meta.Pay(money + 1, "soft");
        var before = _meta.LatestPlayerSnapshot!.Wallet.Soft;
        _meta.IsCut = isCut;

        var response = await Alpha.UpgradeAsync(_meta, null, null);

        Assert.False(response.IsSuccess);
        _meta.IsCut = false;
        await _meta.GetPlayerSnapshot(true);
        Assert.Equal((1, before), (Alpha.Level, _meta.LatestPlayerSnapshot.Wallet.Soft));
    }
}
