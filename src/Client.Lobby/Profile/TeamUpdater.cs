using Client.View;
using Session.Models;

namespace Client.Lobby;

/// <summary>The player's team along the lobby's edge: each slot leads to its creature, and one that is for sale sells itself.</summary>
public sealed class TeamUpdater(
    ILobbyWindow lobby, SlotPurchaseUpdater slotPurchase, StoreUpdater store, PopupSequenceUpdater sequence, IViewStateSetter view,
    BaseViewStateArgs services) : LobbyUpdater
{
    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (slotPurchase.Update(model.MetaData!)) store.ShowAmber("team_slot");
        if (sequence.IsProcessing || !lobby.Slots.SlotSelected.TryGet(out var selected)) return false;
        var slot = model.MetaData!.Inventory.DropTeam[selected.Id.Index];
        if (slot.State == SlotState.Locked)
        {
            slotPurchase.Offer(slot);
            return false;
        }

        view.SetNewState(new ProfileViewState(services, slot.Id));
        return true;
    }

    public override void TakePlayer(IMetaData metaData) => lobby.Slots.FillSlots(metaData.Inventory.DropTeam);
}
