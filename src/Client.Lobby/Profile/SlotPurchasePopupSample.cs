using Client.Samples;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The fifth slot, for somebody who can pay it.</summary>
public sealed class SlotPurchasePopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage) => stage.Make<ISlotPurchasePopup>().Show(new SampleSlot(money: 28460));
}

/// <summary>The same for somebody who has pressed the price and hears what is lacking.</summary>
public sealed class SlotPurchasePoorSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        stage.Make<ISlotPurchasePopup>().Show(new SampleSlot(money: 120));
        stage.FindButton("Buy").Clicked.Invoke();
    }
}

/// <summary>A made-up slot that is for sale.</summary>
internal sealed class SampleSlot : ContentSlotViewModel
{
    public SampleSlot(int money) : base(4)
    {
        Id = new SlotId(4, 5);
        Lock = new LockInfo(LockReason.LockedByPurchase)
        {
            UnlockPrice = new PriceData(
                2400, money, CurrencyType.Hard, Rarity.Common, TharnCurrency.Hard)
        };
    }

    public override string ButtonTapId => "Tharn_Slot";

    public override int Power => 0;

    public override bool HasItemsToEquip => false;

    public override bool HasItemsToBuy => false;

    public override bool HasItemsToCraft => false;

    public override void FillView(IInventorySlotPanel panel)
    {
    }
}
