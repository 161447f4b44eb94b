using Client.Content;
using Client.Purchases;
using Client.Screens;
using Nexarch.Domain.Model.Purchases;
using Session.Models;
using Session.Preferences;
using Tharn.Common.Logger;
using Tharn.Meta;
using IPurchase = Client.Purchases.IPurchase;

namespace Client.Lobby;

/// <summary>Buys for real money, whatever screen sells it: from the press to what the player has got or why it failed.</summary>
public sealed class PurchaseUpdater(
    IMetaData metaData, RewardPopupUpdater rewards, ICommonDialog dialog, BusySpinner spinner, INotifyHelper notify, StoreDb storeDb,
    IPurchase? purchase = null, IPaymentFunnel? funnel = null)
    : LobbyUpdater
{
    private static readonly TimeSpan ResumePeriod = TimeSpan.FromMinutes(1);

    private readonly IStoreDb _storeDb = new ScriptableStoreDb(storeDb);
    private readonly List<IPurchaseOperation> _purchaseOperations = [];
    private readonly Queue<IPurchaseOperation> _contentToShow = [];

    /// <summary>Those that an earlier try has left.</summary>
    private readonly HashSet<IPurchaseOperation> _resumed = [];

    /// <summary>What could not be delivered, and the player knows it.</summary>
    private readonly HashSet<string> _told = [];
    private DateTimeOffset _resumesAt;
    private IDisposable? _wait;

    /// <summary>One has brought something: popups that sold it close.</summary>
    public event Action? Delivered;

    /// <summary>Another list some frames after each purchase. None where nothing can be bought for real money.</summary>
    public IReadOnlyList<BankProductData> BankProducts => purchase?.BankProducts ?? [];

    public bool IsProcessing => _purchaseOperations.Count > 0;

    /// <summary>The device's store is not busy with anything, or there is none.</summary>
    public bool IsIdle => !IsProcessing && purchase is null or { State: PurchaseModelState.Idle };

    /// <summary>Does nothing while anything else is being bought.</summary>
    /// <param name="id">The product or offer of the catalog.</param>
    /// <param name="sku">The platform's name for it.</param>
    /// <param name="dbId">Its record in the content database.</param>
    /// <param name="price">For statistics.</param>
    public void Buy(string id, string sku, string dbId, decimal price)
    {
        if (IsProcessing || spinner.IsBusy || purchase is not { State: PurchaseModelState.Idle }) return;
        funnel?.SendTapEvent(id, CountBuys(id), "real", price, 0);
        // First, so that the back key belongs to what the device's store asks.
        _wait ??= spinner.Show();
        _purchaseOperations.Add(purchase.Buy(id, sku, dbId));
    }

    /// <summary>Goes on with what is paid for and not delivered. Ask as often as you like: what has failed again gets a rest.</summary>
    public void CheckPendingPurchases()
    {
        if (purchase is null || metaData.MetaServerTime < _resumesAt) return;
        foreach (var found in purchase.CheckPendingPurchases())
        {
            if (_purchaseOperations.Exists(known => known.Sku == found.Sku)) continue;
            _purchaseOperations.Add(found);
            _resumed.Add(found);
        }
    }

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        foreach (var operation in _purchaseOperations.FindAll(one => one.State != PurchaseOperationState.InProgress))
        {
            _purchaseOperations.Remove(operation);
            Finish(operation);
        }

        // As the dialog has promised.
        if (_told.Count > 0 && !IsProcessing && !dialog.IsShown) CheckPendingPurchases();
        if (!IsProcessing)
        {
            _wait?.Dispose();
            _wait = null;
        }
        else
        {
            _wait ??= spinner.Show();
        }

        if (!IsProcessing && !rewards.IsShown && !dialog.IsShown && _contentToShow.TryDequeue(out var bought)) ShowContent(bought);
        return false;
    }

    public override void Exit()
    {
        _wait?.Dispose();
        _purchaseOperations.Clear();
    }

    private void Finish(IPurchaseOperation operation)
    {
        var wasResumed = _resumed.Remove(operation);
        if (operation.State == PurchaseOperationState.Success)
        {
            _told.Remove(operation.Sku);
            Log.Info($"Purchase operation with product id {operation.Id} complete successfully");
            SendResult(operation, "success");
            if (operation.Content is null) return;
            _contentToShow.Enqueue(operation);
            Delivered?.Invoke();
            return;
        }

        // It may have been delivered all the same.
        if (operation.Error == PurchaseError.MetaServerError && !wasResumed)
        {
            CheckPendingPurchases();
            if (_purchaseOperations.Exists(one => one.Sku == operation.Sku)) return;
        }

        if (wasResumed) _resumesAt = metaData.MetaServerTime + ResumePeriod;
        operation.LogFailure();
        SendResult(operation, $"error_{operation.Error}");
        if (operation.Error == PurchaseError.UserCancelled || dialog.IsShown) return;
        // Nothing more will come of a refusal; for the rest the player has a promise.
        if (operation.Error == PurchaseError.Refused) _told.Remove(operation.Sku);
        else if (!_told.Add(operation.Sku) && wasResumed) return;
        var (header, text) = operation.ExplainFailure();
        dialog.SetData(header, "common.button.ok", text);
        dialog.Show();
    }

    private void ShowContent(IPurchaseOperation operation)
    {
        var (content, offer) = (operation.Content!, _storeDb.GetOfferSettings(operation.DbId ?? ""));
        if (content.IsCompensation && offer is not null) CompensationDialog.Show(dialog, offer, content.Content);
        notify.RegisterNewItems(content.Content);
        var dbId = operation.DbId ?? "";
        rewards.ShowNewItems(
            content.Content, "bigwindow.complete",
            _storeDb.GetBankProductSettings(dbId)?.LocalizationKey
                ?? _storeDb.GetBankGachaKeysSettings(dbId)?.LocalizationKey ?? offer?.Header
            ?? (metaData.LatestPlayerSnapshot!.Shop.BattlepassSeasons.Any(season => season.Sku == operation.Sku)
                ? "battlepass.header"
                : "common.your.reward"),
            disable3dViewOnClose: true);
    }

    private void SendResult(IPurchaseOperation operation, string step) => funnel?.SendResultEvent(
        step, operation.Id, operation.Product?.TransactionId ?? "", CountBuys(operation.Id), "real", operation.Product?.Price ?? 0, 0);

    private int CountBuys(string id) => metaData.LatestPlayerSnapshot?.Profile.GetBuyCount(ProductId.ValueOf(id)) ?? 0;
}

/// <summary>Tells that an offer the player could not use any more has brought amber instead.</summary>
internal static class CompensationDialog
{
    public static void Show(ICommonDialog dialog, OfferSettings offer, IEnumerable<BaseRewardContent> rewards)
    {
        var amber = rewards.OfType<CurrencyRewardContent>().Where(reward => reward.Type == TharnCurrency.Hard).Sum(reward => reward.Value);
        dialog.SetData("shop.error.3.button", new LocalizeData("shop.error.3.header"),
            new LocalizeData("shop.error.3.text", "@" + offer.Header, amber));
        dialog.Show();
    }
}

internal static class NewItemsExtension
{
    /// <summary>Marks what the player has got and not looked at yet: a creature, or else the things for one.</summary>
    public static void RegisterNewItems(this INotifyHelper notify, IReadOnlyCollection<BaseRewardContent> rewards)
    {
        if (rewards.OfType<TharnRewardContent>().FirstOrDefault() is { } tharn)
        {
            notify.NewTharnData.AddNewTharn(new ContentId(tharn.ItemId, tharn.TharnMetaId));
            return;
        }

        foreach (var item in rewards.OfType<CommonItemRewardContent>().Where(item => item.ItemId > 0))
            notify.NewEquipmentData.AddEquipItem(new NewEquipmentItemData(item.ItemId, item.OwnerTharnDbId, item.Kind));
    }
}
