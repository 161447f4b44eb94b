using Session.Models;

namespace Client.Lobby;

/// <summary>Delivers what the player has paid for earlier and not got.</summary>
public sealed class StorePendingPurchaseSequenceElement(PurchaseUpdater purchases, RewardPopupUpdater rewards) : IPopupSequenceElement
{
    public bool TryShow(IApplicationModel applicationModel)
    {
        purchases.CheckPendingPurchases();
        return purchases.IsProcessing;
    }

    public void Update(IApplicationModel applicationModel, out bool keepShowing) => keepShowing = purchases.IsProcessing || rewards.IsShown;
}
