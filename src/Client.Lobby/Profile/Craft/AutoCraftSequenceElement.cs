using Client.View;
using Session.Models;

namespace Client.Lobby;

/// <summary>Offers to make something of the shards that the player has just been shown.</summary>
public sealed class AutoCraftSequenceElement(AutoCraftUpdater craft, IRewardPopup rewardPopup, BaseViewStateArgs services)
    : IPopupSequenceElement
{
    private int _lastRewardShowCount;

    public bool IsOffer => true;

    public bool TryShow(IApplicationModel applicationModel)
    {
        if (rewardPopup.IsShown || _lastRewardShowCount >= rewardPopup.ShowCount) return false;
        _lastRewardShowCount = rewardPopup.ShowCount;
        var metaData = applicationModel.MetaData!;
        if (services.PrefsDataProvider?.AccountData is not { } account
            || metaData.Shards.PopAutoCraftItem(metaData.Inventory, account.ShardsAutocraftData) is not { } item)
        {
            return false;
        }

        craft.ShowCraftPopup(item, autoCraft: true, null);
        return true;
    }

    public void Update(IApplicationModel applicationModel, out bool keepShowing) => keepShowing = craft.IsBusy;
}
