using Client.View;
using Session.Models;
using Tharn.Common.Logger;

namespace Client.Lobby;

// What costs something, and what has to wait for the backend.

public abstract partial class ProfileSubStateBase<TModel>
{
    private ProfileAction _previewedAction;
    private bool _isPurchased;
    private bool _hasLeft;

    /// <summary>Leads back from the preview; null outside one.</summary>
    private Action? _cancelPreview;

    public void CancelPreview()
    {
        if (_cancelPreview is not { } cancel) return;
        WindowActionsStack.Remove(cancel);
        cancel();
    }

    /// <param name="metaData">Who pays.</param>
    /// <param name="action">What is paid.</param>
    /// <param name="analyticsEvent">Links it with the exchange of money that made it possible.</param>
    protected virtual Task<MetaResponse> Purchase(IMetaData metaData, TModel item, ProfileAction action, string? analyticsEvent) =>
        action == ProfileAction.Buy
            ? item.BuyAsync(metaData, SelectedSlotId, Room.View.Rewards)
            : item.UpgradeAsync(metaData, analyticsEvent, Room.View.Rewards);

    private void HandleActionPanel(IMetaData metaData)
    {
        var panel = ActionPanel;
        var bar = Room.UpBar;
        if (panel.CancelPurchase.TryGet(out _, out _) || bar.Settings || bar.Bank || bar.Inbox || bar.Premium)
        {
            CancelPreview();
        }
        else if (panel.ToBank.TryGet())
        {
            CancelPreview();
            Room.View.ShowStorePopup();
        }
        else if (panel.ToBlackMarket.TryGet())
        {
            Room.View.ShowBlackMarketPopup();
        }
        else if (panel.ConfirmPurchase.TryGet(out var item, out var action))
        {
            Send(() => Purchase(metaData, item, action, null), FinishPurchase);
        }
        else if (panel.ConfirmPurchaseWithConversion.TryGet(out item, out action))
        {
            ConfirmPurchaseWithConversion(metaData, item, action);
        }
        else if (panel.Craft.TryGet(out item, out _))
        {
            Room.View.ShowCraftPopup(item, SelectedSlotId);
        }
        else if (panel.PreviewPurchase.TryGet(out item, out action))
        {
            ShowPreview(metaData, item, action);
        }

        if (panel.NotEnoughMoney.TryGet(out var price)) bar.SetHaveNoMoney((int)price.CurrencyType);
    }

    private void ShowPreview(IMetaData metaData, TModel item, ProfileAction action)
    {
        if (_cancelPreview is not null || action == ProfileAction.None) return;
        (_previewedAction, _isPurchased) = (action, false);
        Room.NameScreen(ScreenName + "_confirmation");
        Window.SetConfirmation(true, GetInventorySlots(metaData).Count > 1);
        Room.UpBar.SetWindowName(action switch
        {
            ProfileAction.RankUp => "upbar.rankup",
            ProfileAction.LevelUp => "upbar.lvlup",
            _ => "upbar.purchase",
        });
        OnShowPreview(metaData, item, action);
        _cancelPreview = () =>
        {
            ClosePreview(metaData);
            OnSelectItem(metaData, item);
        };
        WindowActionsStack.AddAction(_cancelPreview);
    }

    private void ClosePreview(IMetaData metaData)
    {
        if (_cancelPreview is not { } cancel) return;
        WindowActionsStack.Remove(cancel);
        _cancelPreview = null;
        Room.NameScreen(ScreenName);
        Window.SetConfirmation(false, GetInventorySlots(metaData).Count > 1);
        OnClosePreview(_previewedAction, _isPurchased);
    }

    private void ConfirmPurchaseWithConversion(IMetaData metaData, TModel item, ProfileAction action)
    {
        if ((action == ProfileAction.Buy ? item.Lock.UnlockPrice : item.UpgradePrice) is not { PriceConversion: { } conversion } price)
        {
            Log.Error(
                $"Can't convert money because price is missing for {typeof(TModel).Name}. Blueprint: {item.Id.ShopId}. DbId: {item.DbId}. "
                + $"ItemId: {item.Id.ItemId}. Action: {action}.");
            return;
        }

        var analyticsEvent = Guid.NewGuid().ToString("N");
        Send(
            async () =>
            {
                var response = await metaData.ConvertCurrency(
                    conversion.SubstituteCurrency, price.Currency, price.MissingFunds, analyticsEvent);
                return response.IsSuccess ? await Purchase(metaData, item, action, analyticsEvent) : response;
            },
            FinishPurchase);
    }

    private void EquipInSlot(IMetaData metaData, ContentViewModel item) => Send(
        () => item.InstallAsync(metaData, SelectedSlotId),
        () =>
        {
            TrySelectItemById(metaData, item.Id);
            Window.Slots.EquipItemInSlot(SelectedSlotId.Index);
            Window.Inventory.SetItemEquipped(item.Id);
        });

    /// <summary>The new player data close the preview.</summary>
    private void FinishPurchase()
    {
        if (SelectedItemId is { } id) RemoveAccessNotification(id);
        _isPurchased = true;
    }

    /// <summary>Nothing else can be sent until the answer is there.</summary>
    private void Send(Func<Task<MetaResponse>> command, Action? onSuccess = null) => Room.Spinner.Run(async () =>
    {
        var response = await command();
        if (_hasLeft) return;
        if (response.IsSuccess) onSuccess?.Invoke();
        else Room.Refuse(response);
    });
}
