using Session.Models;

namespace Client.Lobby;

/// <summary>Sells the team's further slots, wherever one for sale can be pressed.</summary>
public sealed class SlotPurchaseUpdater(ISlotPurchasePopup popup, IRewardContainer rewards, BusySpinner spinner, Refusals refusals)
{
    /// <summary>Tells the player that nothing was bought.</summary>
    public Action<MetaResponse> Refused { get; set; } = response => refusals.Tell(response);

    /// <summary>Offers a slot that is for sale; anything else does nothing.</summary>
    public void Offer(ContentSlotViewModel slot)
    {
        if (slot.Lock.LockReason == LockReason.LockedByPurchase && !popup.IsShown) popup.Show(slot);
    }

    /// <summary>Call it in each frame.</summary>
    /// <returns>True when the player wants to get more money.</returns>
    public bool Update(IMetaData metaData)
    {
        if (popup.Close.TryGet())
        {
            popup.Hide();
        }
        else if (popup.Purchase.TryGet(out var slot))
        {
            spinner.Run(async () =>
            {
                var response = await metaData.UnlockDropTeamSlot(slot.Id.Number);
                popup.Hide();
                rewards.AddDropTeamSlotReward(response, slot);
                if (!response.IsSuccess) Refused(response);
            });
        }
        else if (popup.ToBank.TryGet())
        {
            popup.Hide();
            return true;
        }

        return false;
    }
}
