using Engine;
using Session.Preferences;
using Tharn.Content;

namespace Client.Lobby.Tests;

public sealed class RedDotTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly PlayedMetaData _meta = new(CreatureRoomContent.Create());
    private readonly PrefsDataProvider _prefs;
    private readonly NotifyHelper _news;
    private readonly TharnProfileNotifications _marks;

    public RedDotTests()
    {
        _prefs = Restart();
        _news = new NotifyHelper(_prefs);
        _marks = new TharnProfileNotifications(_news);
    }

    private static ITharnDb Names =>
        new ScriptableTharnDb(new GameDb { Tharn_Db = { Tharns = [new TharnSettings { Id = 1 }, new TharnSettings { Id = 2 }] } },
            new GemsDb());

    private StoredPreferences Disk { get; } = new();

    private TharnViewModel Alpha => _meta.Inventory.AllTharnInBag[0];

    private WeaponDetailSlotViewModel Barrel => Alpha.Equipment.WeaponDetailSlots[0];

    public void Dispose()
    {
        _meta.Dispose();
        _runtime.Dispose();
    }

    /// <summary>On the team's slot, the creature, its slot and the thing itself; looking at the thing takes all four away.</summary>
    [Fact]
    public void ANewModuleIsMarkedAllTheWayUntilItWasSeen()
    {
        _meta.Change(static (player, _) =>
            player.Inventory.GrantWeaponDetail(player.Inventory.FindAllTharn()[0].Blueprint.WeaponSlots[0].Details.Last()));
        var detail = Barrel.GetInventoryPage().Bag.Single(item => !item.IsEquipped);
        Assert.True(_news.NewEquipmentData.AddEquipItem(new(detail.Id.ItemId, Alpha.DbId, EquipmentType.WeaponDetail)));
        Assert.False(_news.NewEquipmentData.AddEquipItem(new(detail.Id.ItemId, Alpha.DbId, EquipmentType.WeaponDetail)));

        Assert.Equal([true, true, true, true], Dots());
        Assert.True(new NotifyHelper(Restart()).NewEquipmentData.ContainsEquip(detail.Id));

        Assert.True(_news.NewEquipmentData.RemoveEquipItem(detail.Id));
        Assert.Equal([false, false, false, false], Dots());
        Assert.False(new NotifyHelper(Restart()).NewEquipmentData.ContainsEquip(detail.Id));

        bool[] Dots() =>
        [
            _marks.GetTharnSlotNotify(_meta.Inventory.DropTeam[0]).Notify,
            _marks.GetTharnInventoryNotify(Alpha, _meta.Inventory.DropTeam[0]).Notify,
            _marks.GetWeaponDetailSlotNotify(Barrel).Notify, _marks.GetWeaponDetailInventoryNotify(detail, Barrel).Notify,
        ];
    }

    /// <summary>The level's news come from the upgrade itself.</summary>
    [Fact]
    public async Task ALevelShinesOnWhatItBringsAndSaysSo()
    {
        var rewards = new RewardContainer(Names, _news);
        _meta.Pay(1000, "soft");
        Assert.True(_marks.GetTharnBuyButtonNotifications(Alpha).Glare);

        await Alpha.UpgradeAsync(_meta, null, rewards);

        var news = rewards.Rewards.Dequeue();
        Assert.Equal(RewardOrigin.TharnUpgrade, news.Origin);
        Assert.IsType<AbilitySlotRewardContent>(news.Contents[0]);
        Assert.IsType<WeaponDetailRewardContent>(news.Contents[1]);
        var barrel = Barrel.GetInventoryPage().Store.Single();
        Assert.True(_marks.GetWeaponDetailSlotNotify(Barrel).Glare);
        Assert.True(_marks.GetItemBuyButtonNotifications(barrel).Glare);

        await barrel.BuyAsync(_meta, null, rewards);
        Assert.Equal(RewardOrigin.WeaponPurchase, rewards.Rewards.Dequeue().Origin);
        _news.NewEquipmentAccessData.RemoveEquipAccess(Alpha.Id, barrel.Id);
        Assert.False(_marks.GetWeaponDetailSlotNotify(Barrel).Glare);
    }

    [Fact]
    public async Task ARefusedPurchaseBringsNoNews()
    {
        var rewards = new RewardContainer(Names, _news);
        await Alpha.UpgradeAsync(_meta, null, rewards);
        Assert.Empty(rewards.Rewards);
    }

    [Fact]
    public void ACreatureWithoutAPlaceIsMarkedWhileThereIsAnEmptyOne()
    {
        _meta.Change(static (player, analytics) =>
        {
            player.DropTeam.UnlockSlot(2);
            player.Inventory.GrantTharn(analytics, player.Inventory.FindAllTharn()[0].TharnBlueprintId, null);
        });
        var (second, free) = (_meta.Inventory.DropTeam[1], (TharnViewModel)_meta.Inventory.AllTharnInBag[1]);

        Assert.True(_marks.GetTharnSlotNotify(second).All);
        Assert.Equal((true, false),
            (_marks.GetTharnEquipButtonNotify(free, second).Notify, _marks.GetTharnEquipButtonNotify(free, second).Glare));
        Assert.False(_marks.GetTharnEquipButtonNotify(Alpha, second).Notify);
    }

    /// <summary>Shards from before the player came are nothing new; what was offered once stands behind what was not.</summary>
    [Fact]
    public async Task GainedShardsOfferWhatCanBeMadeOfThem()
    {
        var (shown, shards) = (_prefs.AccountData!.ShardsAutocraftData, Alpha.BlueprintId + "_shard");
        _meta.Pay(1000, "soft");
        await Alpha.UpgradeAsync(_meta, null, null);
        Assert.Null(_meta.Shards.PopAutoCraftItem(_meta.Inventory, shown));

        _meta.Pay(20, shards);
        Assert.Null(_meta.Shards.PopAutoCraftItem(_meta.Inventory, shown));
        _meta.Pay(10, shards);
        Assert.Equal("roar", _meta.Shards.PopAutoCraftItem(_meta.Inventory, shown)!.Id.ShopId);
        Assert.Null(_meta.Shards.PopAutoCraftItem(_meta.Inventory, shown));
    }

    private PrefsDataProvider Restart()
    {
        var prefs = new PrefsDataProvider(new PrefsStorage(Disk), "1");
        prefs.LoadPlayer("player");
        return prefs;
    }
}
