using System.Numerics;
using Client.Kit;
using Client.Samples;
using Engine;
using Nexarch.Domain.Model.Items;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The creature room as a player finds it who has three creatures and the money for more.</summary>
public class CreatureRoomSample : ScreenSample
{
    public override string? CreatureScene => "stage-bruiser";

    public override void Show(SampleStage stage)
    {
        var player = CreatePlayer(stage.Game.Catalog);
        var room = stage.Open<IProfileWindow>();
        var bar = stage.Open<IMetaUpBarWindow>();
        bar.SetLobbyState(false);
        bar.SetCurrency(SampleInventory.Scutes, SampleInventory.Amber);
        bar.SetKeyCurrency(false, 288);
        Fill(bar, room, player.DropTeam, stage.Game.Catalog);
    }

    protected virtual IPlayerInventoryViewModel CreatePlayer(ITharnCatalog catalog) => SampleInventory.Create(catalog);

    protected virtual void Fill(IMetaUpBarWindow bar, IProfileWindow room, IReadOnlyList<TharnSlotViewModel> team, ITharnCatalog catalog)
    {
        bar.SetWindowName("upbar.dropteam");
        ShowCreature(room, team, team[0], team[0].Content!);
    }

    protected static void ShowCreature(
        IProfileWindow room, IReadOnlyList<TharnSlotViewModel> team, TharnSlotViewModel slot, TharnViewModel tharn)
    {
        room.Slots.FillSlots(team);
        room.Slots.SelectSlot(slot.Id.Index, false, true);
        room.Inventory.SetTharnHeader(slot);
        room.Inventory.FillInventory(slot.GetInventoryPage());
        room.Inventory.SelectItem(tharn.Id);
        room.TharnStats.SetTharnData(tharn);
        room.Buttons.SetTharnData(tharn, slot);
        room.TharnDescription.SetTharnData(tharn, slot);
        room.PromoVideoView.SetData("https://example.com/film");
    }
}

/// <summary>The same for somebody who has more than anybody else.</summary>
public sealed class CrowdedCreatureRoomSample : CreatureRoomSample
{
    protected override IPlayerInventoryViewModel CreatePlayer(ITharnCatalog catalog) => SampleInventory.CreateCrowded(catalog);
}

/// <summary>He looks through all of it: after a second the grid goes to its end and back, again and again.</summary>
public sealed class ScrollingCreatureRoomSample : CreatureRoomSample
{
    /// <summary>Seconds for one way.</summary>
    private const double Way = 2.5;

    public override int? NewCreature => 1;

    public override void Show(SampleStage stage)
    {
        base.Show(stage);
        var (grid, started) = (stage.Find<SmartScrollWidget>("View"), Runtime.Current.Clock.UnscaledTime + 1);
        stage.EachFrame(() =>
        {
            var way = Math.Max(Runtime.Current.Clock.UnscaledTime - started, 0) / Way % 2;
            grid.NormalizedPosition = new Vector2(0, (float)Math.Abs(1 - way));
        });
    }

    protected override IPlayerInventoryViewModel CreatePlayer(ITharnCatalog catalog) => SampleInventory.CreateCrowded(catalog);
}

/// <summary>The player looks at what the next level brings.</summary>
public sealed class CreatureUpgradeSample : CreatureRoomSample
{
    public override void Show(SampleStage stage)
    {
        base.Show(stage);
        stage.FindButton("Level_Up").Clicked.Invoke();
    }

    protected override void Fill(IMetaUpBarWindow bar, IProfileWindow room, IReadOnlyList<TharnSlotViewModel> team, ITharnCatalog catalog)
    {
        base.Fill(bar, room, team, catalog);
        bar.SetWindowName("upbar.lvlup");
        room.SetConfirmation(true, true);
        room.TharnDescription.PreviewPurchase(team[0].Content!, ProfileAction.LevelUp);
        room.TharnDescription.SetConfirmation(team[0].Content!);
        room.TharnStats.SetConfirmation(true, true);
        room.PromoVideoView.Hide();
    }
}

/// <summary>
/// A creature that is for sale, for a slot that has another one. The player has too few of its strands, but money enough.
/// </summary>
public sealed class CreatureForSaleSample : CreatureRoomSample
{
    public override string? CreatureScene => "stage-emberjaw";

    protected override void Fill(IMetaUpBarWindow bar, IProfileWindow room, IReadOnlyList<TharnSlotViewModel> team, ITharnCatalog catalog)
    {
        bar.SetWindowName("upbar.dropteam");
        ShowCreature(room, team, team[2],
            team[2].GetInventoryPage().Store.First(static tharn => tharn is { ShardsOwnedAmount: > 0, CanPurchaseWithMoney: true }));
    }
}

/// <summary>A barrel, compared with the fitted one.</summary>
public class CreatureEquipmentSample : CreatureRoomSample
{
    public override string? CreatureScene => "stage-weapon";

    protected override void Fill(IMetaUpBarWindow bar, IProfileWindow room, IReadOnlyList<TharnSlotViewModel> team, ITharnCatalog catalog)
    {
        var slots = team[0].Content!.Equipment.WeaponDetailSlots;
        var page = slots[0].GetInventoryPage();
        var barrel = page.Last();
        bar.SetWindowName("parts.weapon.tharn_partname", team[0].Content!.DbId);
        room.ChangeContent(false, true);
        room.Slots.SetMode(slots.Count);
        room.Slots.FillSlots(slots);
        room.Slots.SelectSlot(0, false, true);
        room.Inventory.SetWeaponsHeader(slots[0].Id.Number);
        room.Inventory.FillInventory(page);
        room.Inventory.SelectItem(barrel.Id);
        room.Buttons.SetWeaponDetailData(barrel, slots[0]);
        room.WeaponDescription.Show();
        room.WeaponDescription.SetData(barrel, slots[0]);
    }
}

/// <summary>The same for somebody who has every barrel, and many of each.</summary>
public sealed class CrowdedCreatureEquipmentSample : CreatureEquipmentSample
{
    protected override IPlayerInventoryViewModel CreatePlayer(ITharnCatalog catalog) => SampleInventory.CreateCrowded(catalog);
}

/// <summary>What a creature can do, beside what it could learn.</summary>
public sealed class CreatureAbilitiesSample : CreatureRoomSample
{
    public override string? CreatureScene => "stage-ability";

    protected override void Fill(IMetaUpBarWindow bar, IProfileWindow room, IReadOnlyList<TharnSlotViewModel> team, ITharnCatalog catalog)
    {
        var slots = team[0].Content!.Equipment.AbilitySlots;
        var (tharn, ability) = (team[0].Content!.DbId, slots[0].Content!);
        bar.SetWindowName("upbar.skill", tharn);
        room.ChangeContent(false, true);
        room.Slots.SetMode(slots.Count);
        room.Slots.FillSlots(slots);
        room.Slots.SelectSlot(0, false, true);
        room.Inventory.SetAbilitiesHeader(slots[0].Id.Number, tharn, isNative: true);
        room.Inventory.FillInventory(slots[0].GetInventoryPage());
        room.Inventory.SelectItem(ability.Id);
        room.Buttons.SetAbilityData(ability, slots[0]);
        room.AbilityDescription.Show();
        room.AbilityDescription.SetData(ability, slots[0]);
    }
}

/// <summary>All there is to know of a creature.</summary>
public sealed class CreatureStorySample : CreatureRoomSample
{
    public override string? CreatureScene => "stage-story";

    protected override void Fill(IMetaUpBarWindow bar, IProfileWindow room, IReadOnlyList<TharnSlotViewModel> team, ITharnCatalog catalog)
    {
        var tharn = team[0].Content!;
        bar.SetWindowName("factions.tharninfo.title", tharn.DbId);
        room.ChangeContent(false, false);
        room.TharnDescription.Close();
        room.SetConfirmation(true, true);
        room.TharnFullInfoView.SetView(tharn, catalog.GetTharnBlueprint(ItemBlueprintId.ValueOf(tharn.BlueprintId)).Progression);
        room.TharnFullInfoView.Show();
        room.PromoVideoView.SetData("https://example.com/film");
    }
}

/// <summary>There are strands enough to grow a creature.</summary>
public sealed class CraftSample : CreatureRoomSample
{
    public override void Show(SampleStage stage)
    {
        var player = SampleInventory.Create(stage.Game.Catalog);
        var craft = stage.Make<IAutoCraftWindow>();
        player.AllTharnInStore.First(static tharn => tharn.CanCraftWithShards).FillCraftPanel(craft);
        craft.Show(stage.Make<Client.Screens.ICommonTooltipPopup>());
    }
}
