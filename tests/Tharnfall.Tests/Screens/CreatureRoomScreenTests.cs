using System.Diagnostics;
using System.Numerics;
using Client.Lobby;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;
using Nexarch.Sandbox;
using Tharn.Content;
using Tharn.Meta;

namespace Tharnfall.Tests;

/// <summary>The creature room's window with the game's own content, pressed as a player would.</summary>
public sealed class CreatureRoomScreenTests : IDisposable
{
    private readonly StagedScreens _screens = new();
    private readonly IPlayerInventoryViewModel _player;
    private readonly IProfileWindow _room;
    private readonly ITestOutputHelper _output;

    public CreatureRoomScreenTests(ITestOutputHelper output)
    {
        _output = output;
        _player = SampleInventory.Create(_screens.Stage.Game.Catalog);
        _room = _screens.Stage.Open<IProfileWindow>();
    }

    private TharnSlotViewModel Slot => _player.DropTeam[0];

    public void Dispose()
    {
        Assert.Empty(_screens.Errors);
        _screens.Dispose();
    }

    /// <summary>The first press only shows what it would bring, and the way back leads to the same price.</summary>
    [Fact]
    public void ALevelTakesTwoPresses()
    {
        var panel = _room.TharnDescription.ActionPanel;
        _room.TharnDescription.SetTharnData(Slot.Content!, Slot);

        Press("Level_Up");
        Assert.True(panel.PreviewPurchase.TryGet(out var shown, out var action));
        Assert.Equal((Slot.Content, ProfileAction.LevelUp), (shown, action));
        Assert.False(panel.ConfirmPurchase.TryGet(out _, out _));

        Press("Reject|lvlup");
        Assert.True(panel.CancelPurchase.TryGet(out _, out _));
        Press("Level_Up");
        Press("Confirm|lvlup");
        Assert.False(panel.ConfirmPurchase.TryGet(out _, out _), "A double click has bought what nobody has seen.");
        _screens.Wait(1);
        Press("Confirm|lvlup");
        Assert.True(panel.ConfirmPurchase.TryGet(out _, out _));
    }

    /// <summary>What is paid in money is looked at first, like any other purchase. Who has too little of both sees both prices.</summary>
    [Theory]
    [InlineData("ripsaw", true, "40 / 35")]
    [InlineData("emberjaw", false, "9 / 20", "2000")]
    [InlineData("thrummer", false, "212 / 300", "30 000")]
    public void WhatCostsStrandsIsGrownAndNeedsNoSecondPress(string name, bool isGrown, params string[] prices)
    {
        var panel = _room.TharnDescription.ActionPanel;
        var creature = _player.AllTharnInStore.First(tharn => tharn.BalancePrefix == name);
        _room.TharnDescription.SetTharnData(creature, Slot);
        _screens.Wait(0.1);
        var shown = string.Join(' ', _screens.UiRoot.GetComponentsInChildren<ProfileActionPanelWidget>()
            .SelectMany(static widget => widget.SceneObject.GetComponentsInChildren<Text>()).Select(static text => text.Value));
        Assert.All(prices, price => Assert.Contains(price, shown, StringComparison.Ordinal));

        Press(isGrown ? "DNAButton" : "Buy");

        Assert.Equal(isGrown, panel.Craft.TryGet(out _, out _));
        Assert.Equal(!isGrown, panel.PreviewPurchase.TryGet(out _, out _));
    }

    [Theory]
    [InlineData(60, true)]
    [InlineData(59, false)]
    public void WhoHasTheStrandsGrowsAndWhoLacksOneIsLedToTheMarket(int strands, bool grows)
    {
        var window = _screens.Stage.Open<IAutoCraftWindow>();
        var popup = _screens.UiRoot.GetComponentInChildren<AutoCraftPopUpWidget>(true)!;
        popup.SetPrice("", new PriceData(60, strands, Client.Lobby.CurrencyType.Shard, Rarity.Common, TharnCurrency.Soft));
        foreach (var button in new[] { popup.BuyButton, popup.ToMarketButton }.Where(static one => one.SceneObject.Active)) button.Click();
        Assert.Equal((grows, !grows), (window.BuyButton.TryGet(), window.ToMarketButton.TryGet()));
    }

    /// <summary>It stands at the cell's foot, where other creatures have their chin.</summary>
    [Fact]
    public void APriceHidesNothingOfACreaturesFace()
    {
        var cell = _screens.Stage.Pools.Get<TharnWidget>(UiPoolManager.TharnWidgetSmall, _screens.UiRoot.Transform, true);
        cell.SetForSaleState(null, TharnRank.C, new PriceData(1000, 0, Client.Lobby.CurrencyType.Soft, Rarity.Common, TharnCurrency.Soft));
        _screens.Wait(0.1);

        Assert.True(Find("Portrait").Y >= Find("PriceField").W);

        Vector4 Find(string name) =>
            cell.SceneObject.GetComponentsInChildren<RectTransform>().First(part => part.SceneObject.Name == name).ScreenBounds;
    }

    /// <summary>Items of one screen share a panel: it acts for the one that is shown.</summary>
    [Fact]
    public void APanelActsForWhatWasShownLast()
    {
        var equipment = Slot.Content!.Equipment;
        var (barrel, plate) = (equipment.WeaponDetailSlots[0], equipment.ArmorDetailSlots[0]);
        _room.WeaponDescription.SetData(ForSale(barrel), barrel);
        _room.ArmorDescription.SetData(ForSale(plate), plate);

        Find("Reject|buy").Clicked.Invoke();

        Assert.False(_room.WeaponDescription.ActionPanel.CancelPurchase.TryGet(out _, out _));
        Assert.True(_room.ArmorDescription.ActionPanel.CancelPurchase.TryGet(out _, out _));

        static T ForSale<T>(ContentSlotViewModel<T> slot) where T : EquipmentContentViewModel =>
            slot.GetInventoryPage().Store.First(static item => item.Lock.LockReason == LockReason.LockedByPurchase);
    }

    /// <summary>The question of a price takes the team's row away, and with it what a hint says of a creature there.</summary>
    [Fact]
    public void AHintLeavesWithTheRowThatItPointsAt()
    {
        _room.Slots.FillSlots(_player.DropTeam);
        _room.Slots.SelectSlot(1, false, true);
        _room.ShowTharnProfileTutorialFlag(new TutorialFlag(new FlagData { Type = TutorialFlagType.TharnLevelUp }), null);
        var words = _screens.UiRoot.GetComponentsInChildren<SlotsWidget>().Single().TutorialTooltip!;
        Assert.True(words.ActiveInHierarchy);

        _room.SetConfirmation(true, true);
        Assert.False(words.ActiveInHierarchy);

        _room.SetConfirmation(false, true);
        Assert.True(words.ActiveInHierarchy);
    }

    /// <summary>Behind the slots beside it nothing would lead on.</summary>
    [Theory]
    [InlineData(TutorialFlagType.WeaponDetailPurchase, "weapon2")]
    [InlineData(TutorialFlagType.ArmorDetailPurchase, "armor2")]
    public void AHintPointsAtTheSlotThatItMeansAlone(TutorialFlagType type, string place)
    {
        var hint = new TutorialFlag(new FlagData { Type = type });
        (hint.MetaSettings.TharnContentId, hint.MetaSettings.EquipmentSlotIndex) = (Slot.Content!.Id, 1);
        _room.TharnDescription.SetTharnData(Slot.Content, Slot);
        _room.ShowTharnProfileTutorialFlag(hint, Slot.Content.Id);
        _screens.Wait(0.1);
        var frame = Assert.Single(_screens.UiRoot.GetComponentsInChildren<TutorialButtonWidget>()).Rect!.ScreenBounds;
        var framed = _screens.UiRoot.GetComponentsInChildren<EntitySlotWidget>().Where(cell =>
            cell.Rect!.ScreenBounds is var bounds && bounds.X < frame.Z && bounds.Z > frame.X && bounds.Y < frame.W && bounds.W > frame.Y);
        Assert.Equal([place], framed.Select(static cell => cell.Transform.Parent!.Name));
    }

    /// <summary>Rows are whole, a press tells of the thing, and a new filling leaves no cell behind.</summary>
    [Fact]
    public void TheGridShowsWhatFitsTheSlot()
    {
        var page = Slot.GetInventoryPage();
        _room.Inventory.FillInventory(page);
        _room.Inventory.FillInventory(page);
        var cells = _screens.UiRoot.GetComponentsInChildren<EntitySlotWidget>();
        Assert.Equal(3, cells.Count(static cell => cell.IsBought));
        Assert.Equal(0, cells.Count(static cell => !cell.IsBought) % 3);
        Assert.Equal(page.Count(), cells.Count(static cell => cell is TharnWidget));

        _room.Inventory.SelectItem(page.Bag[1].Id);
        Assert.Single(cells, static cell => cell.IsSelected);
        cells.First(static cell => cell.IsSelected).SelectionButton.Clicked.Invoke();
        Assert.True(_room.Inventory.ItemSelected.TryGet(out var pressed));
        Assert.Equal(page.Bag[1], pressed);
    }

    /// <summary>Cells come from a pool, and the next player's data take the place of the last.</summary>
    [Fact]
    public void AHundredVisitsOfACollectorLeaveNothingBehind()
    {
        const int creatures = 60, modules = 400;
        var catalog = _screens.Stage.Game.Catalog;
        var (tharns, weapons, armors) = (catalog.Tharns.ToList(), catalog.WeaponDetails.ToList(), catalog.ArmorDetails.ToList());
        var builder = BotBuilder.With(catalog);
        for (var index = 0; index < creatures; index++) builder.InstallTharn(tharns[index % tharns.Count].Id, 1);
        var inventory = builder.Create().Inventory;
        for (var index = 0; index < modules / 2; index++)
        {
            inventory.GrantWeaponDetail(weapons[index % weapons.Count]);
            inventory.GrantArmorDetail(armors[index % armors.Count]);
        }

        var (data, collector, seen) = (builder.CreateSnapshot("Kestrel"), new PlayerInventoryViewModel(), new List<WeakReference>());
        for (var warmUp = 0; warmUp < 3; warmUp++) Visit();
        var cells = CountCells();
        var clock = Stopwatch.StartNew();
        for (var visit = 0; visit < 100; visit++) Visit();
        _output.WriteLine($"{clock.Elapsed.TotalMilliseconds / 100:0.0} ms for a visit");

        Assert.Equal(creatures, collector.AllTharnInBag.Count);
        Assert.Equal(cells, CountCells());
        GC.Collect();
        Assert.InRange(seen.Count(static player => player.IsAlive), 1, 2);

        void Visit()
        {
            var player = new TharnPlayerSnapshot(data, PlayerDataVersion.Initial, catalog);
            seen.Add(new WeakReference(player));
            collector.Update(player, catalog);
            var slot = collector.DropTeam[0];
            _room.Slots.FillSlots(collector.DropTeam);
            _room.Inventory.FillInventory(slot.GetInventoryPage());
            _room.TharnDescription.SetTharnData(slot.Content!, slot);
            var barrel = slot.Content!.Equipment.WeaponDetailSlots[0];
            _room.Inventory.FillInventory(barrel.GetInventoryPage());
            _room.Inventory.FillInventory(slot.GetInventoryPage());
        }

        int CountCells() => _screens.UiRoot.GetComponentsInChildren<EntitySlotWidget>(true).Count;
    }

    private void Press(string name)
    {
        var button = Find(name);
        Assert.True(button.IsActiveAndEnabled, name + " is not to be seen.");
        button.Clicked.Invoke();
    }

    private Button Find(string name) => _screens.UiRoot.GetComponentsInChildren<Button>(true).First(button => button.Name == name);
}
