using Client.Purchases;
using Client.Screens;
using Session.Models;

namespace Client.Lobby;

/// <summary>Shows one offer that is new to the player, each time he comes to the lobby.</summary>
public sealed class ShowOfferSequenceElement(
    OffersUpdater offers, PurchaseUpdater purchases, StoreUpdater store, RewardPopupUpdater rewards, ISingleOfferPopup popup,
    BusySpinner spinner, Place place, IProfile3DView? stage = null, IPaymentFunnel? funnel = null)
    : IPopupSequenceElement
{
    private bool _shownOnce;

    public bool IsOffer => true;

    /// <summary>Waits for the stage and the device's store, and while the player looks for something else in the game's.</summary>
    public bool TryShow(IApplicationModel applicationModel)
    {
        if (_shownOnce || !purchases.IsIdle || store.IsOpen || stage is { State: Profile3DState.Unloaded }
            || !offers.TryShowOfferPopup(out var offerId))
        {
            return false;
        }

        _shownOnce = true;
        funnel?.SendOfferShowEvent(offerId, place.StateId);
        return true;
    }

    /// <summary>What was bought there is shown before anything else.</summary>
    public void Update(IApplicationModel applicationModel, out bool keepShowing) =>
        keepShowing = popup.IsShown || spinner.IsBusy || rewards.IsShown;
}
