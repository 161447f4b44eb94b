using Client.Screens;
using Session.Models;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>The daily shop: shows the new finds when they come, and sells them.</summary>
public sealed class StoreRandomUpdater(
    IStoreWindow storeWindow, IStoreRandomPopup storeRandomPopup, ICommonTooltipPopup tooltipPopup, RewardPopupUpdater rewards,
    BusySpinner spinner, Refusals refusals, ICommonDialog dialog,
    ITharnDb tharnDb, INotifyHelper notify, IMetaData metaData) : LobbyUpdater
{
    /// <summary>Of the finds that the popup asks about. When others have come, its find is gone.</summary>
    private int _askedGeneration;

    /// <summary>There are finds that the player has not seen.</summary>
    public bool HasNotification { get; private set; }

    private IStoreRandomViewModel Shop => metaData.StoreRandom;

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (storeRandomPopup.Close.TryGet()) storeRandomPopup.Hide();
        if (storeRandomPopup.BuySlot.TryGet(out var number) && metaData.State == MetaState.Connected)
        {
            if (_askedGeneration == Shop.GenerationIndex)
            {
                spinner.Run(() => BuySlot(number));
            }
            else
            {
                storeRandomPopup.Hide();
                dialog.SetData("shop.error.1.header", "common.button.ok", "store.find.gone");
                dialog.Show();
            }
        }

        if (!storeWindow.BuyStoreRandomSlot.TryGet(out var index) || Shop.GetSlotByIndex(index) is not { IsAvailable: true } slot)
            return false;
        if (slot.IsPurchased)
        {
            storeWindow.ShowSmallMessage("randomshop.obtained.hint");
        }
        else
        {
            _askedGeneration = Shop.GenerationIndex;
            storeRandomPopup.Show(slot, tooltipPopup);
        }

        return false;
    }

    public override void Show(IMetaData metaData)
    {
        var shop = Shop;
        shop.Update(metaData);
        HasNotification = notify.StoreRandomNotifications.HasNotification(shop);
        if (!storeWindow.IsShown) return;
        if (HasNotification && storeWindow.SelectedTab == StoreTab.StoreRandom) notify.StoreRandomNotifications.AddStoreRandomShown(shop);
        storeWindow.SetHasStoreRandomNotification(HasNotification);
        storeWindow.UpdateStoreRandomTimer(shop.GetTimeRemaining(metaData.MetaServerTime), shop.IsLastPeriod);
    }

    private async Task BuySlot(int number)
    {
        var bought = Shop.GetSlotByNumber(number)?.Reward;
        var response = await metaData.BuyRandomShopSlot(number);
        storeRandomPopup.Hide();
        if (!refusals.IsDone(response)) return;
        var rewarded = MetaResponseParser.Parse(metaData, response.Events);
        if (bought is CurrencyRewardContent currency)
            rewards.ShowNewItems(rewarded, "bigwindow.complete", currency.GetHeaderLocalizationKey(), disable3dViewOnClose: true);
        else if (bought is TharnShardRewardContent shards && tharnDb.GetUi(shards.TharnDbId) is { } ui)
            rewards.ShowNewItems(rewarded, "bigwindow.complete", "shards.dna.tharn", disable3dViewOnClose: true, "@" + ui.DisplayName);
    }
}
