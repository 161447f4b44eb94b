using Client.Kit;
using Client.Lobby;
using Client.Samples;
using Client.Texts;
using Engine;
using Tharn.Meta;

namespace Tharnfall.Gallery;

/// <summary>Every look of the creature room's cells and of its action panel, side by side.</summary>
internal sealed class CreatureLooks : ScreenSample
{
    private const string Ramhorn = "creature.horned";

    private static readonly PriceData Soft = new(4200, 84300, CurrencyType.Soft, Rarity.Common, TharnCurrency.Soft);
    private static readonly PriceData Hard = new(950, 1240, CurrencyType.Hard, Rarity.Common, TharnCurrency.Hard);
    private static readonly PriceData Strands = new(
        60, 62, CurrencyType.Shard, Rarity.Common, Nexarch.Domain.Model.Currency.ValueOf("horned_shard"));

    private static readonly Action<ProfileActionPanelWidget>[] Panels =
    [
        static panel => panel.SetLevelUpState(Ramhorn, Soft, null, 62),
        static panel => panel.SetLevelUpState(Ramhorn, Soft with { PaidByBattles = 900 }, null, 62),
        static panel => panel.SetLevelUpState(Ramhorn, Poor(Soft), null, 62),
        static panel => panel.SetRankUpState(Ramhorn, Soft, 62), static panel => panel.SetRankUpState(Ramhorn, Poor(Soft), 62),
        static panel => panel.SetBuyState(Ramhorn, Hard, null, 0, 0), static panel => panel.SetBuyState(Ramhorn, Poor(Hard), null, 0, 0),
        static panel => panel.SetBuyState(Ramhorn, Soft, Poor(Strands), 2, 30),
        static panel => panel.SetBuyState(Ramhorn, Poor(Strands), Poor(Soft), 2, 30),
        static panel => panel.SetBuyState(Ramhorn, Strands, Soft, 2, 62),
        static panel => panel.SetBuyState(Ramhorn, Poor(Strands), null, 2, 30),
        static panel => Confirm(panel, Soft), static panel => Confirm(panel, Poor(Soft)),
        static panel => panel.SetMaxLevelState(Ramhorn, 62),
        static panel => panel.SetLockedState(Ramhorn, 62, "common.notenough.1", "profile.lvl.required", 25),
        static panel => panel.SetUnlockedState(),
    ];

    public override void Show(SampleStage stage)
    {
        var sheet = stage.OpenTemplate<RectTransform>("creaturelooks.prefab").Transform;
        var panel = stage.LoadTemplate("actionpanel.prefab").GetComponent<ProfileActionPanelWidget>()!;
        new CardList<ProfileActionPanelWidget>(panel, sheet.Find("Panels")!).Show(Panels, static (shown, show) => show(shown));

        var (cells, place, db) = (new ProfileCells(stage.Pools, stage.Game.TharnDb), sheet.Find("Cells")!, stage.Game.TharnDb);
        var face = db.GetUi(5)?.TharnIcon;
        Action<TharnWidget>[] creatures =
        [
            cell => cell.SetOwnedState(face, TharnRank.C, 4, false, false),
            cell => cell.SetOwnedState(face, TharnRank.B, 7, true, false, IsEquippedType.EquippedCurrentSlot),
            cell => cell.SetOwnedState(face, TharnRank.S, 10, false, true, IsEquippedType.EquippedOtherSlot),
            cell => cell.SetForSaleState(face, TharnRank.C, Soft),
            cell => cell.SetForSaleState(face, TharnRank.C, Hard), cell => cell.SetForSaleState(face, TharnRank.C, Poor(Hard)),
            cell => cell.SetForSaleState(face, TharnRank.C, Strands), cell => cell.SetForSaleState(face, TharnRank.C, Poor(Strands)),
            cell => cell.SetLockedBySlotState(face, TharnRank.C, 3), cell => cell.SetLockedByPlayerLevelState(face, TharnRank.C, 25),
        ];
        foreach (var show in creatures)
        {
            var cell = cells.TakeTharn();
            cell.Transform.SetParent(place, false);
            show(cell);
        }

        var equipment = SampleInventory.Create(stage.Game.Catalog).DropTeam[0].Content!.Equipment;
        foreach (var item in equipment.WeaponDetailSlots[0].GetInventoryPage()
            .Concat<EquipmentContentViewModel>(equipment.AbilitySlots[1].GetInventoryPage()))
        {
            var cell = cells.TakeItem(item, place);
            if (item.Lock.IsLocked) cell.SetLockedContent(item);
            else cell.SetOwnedContent(item, 0);
            cell.SetSelectionState(item.IsEquipped ? EmptySlotSelectionState.Selected : EmptySlotSelectionState.Default);
        }

        foreach (var state in Enum.GetValues<EmptySlotState>())
        {
            var cell = cells.TakeEmpty(place);
            cell.Initialize(2, EmptySlotType.Default, 18);
            if (state is not (EmptySlotState.PurchaseLock or EmptySlotState.PurchaseLockNotEnoughMoney))
            {
                cell.SetState(state);
                continue;
            }

            cell.HideSlotNumber();
            cell.SetLockedByPurchase(new Nexarch.Domain.Model.Money(TharnCurrency.Hard, 400), state == EmptySlotState.PurchaseLock);
        }
    }

    private static PriceData Poor(PriceData price) => price with { Wallet = price.Price / 2 };

    private static void Confirm(ProfileActionPanelWidget panel, PriceData price)
    {
        panel.SetLevelUpState(Ramhorn, price, null, 62);
        panel.SetConfirmationState(price, null);
    }
}
