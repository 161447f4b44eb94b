using Client.Purchases;
using Client.Screens;
using Nexarch.Domain.Model.Purchases;
using Session.Models;
using Tharn.Common.Logger;
using IPurchase = Client.Purchases.IPurchase;

namespace Client.Battle;

/// <inheritdoc cref="IPremiumUpdater"/>
public sealed class PremiumUpdater(BattleWindows windows, IPurchase purchase, IPaymentFunnel? funnel = null) : IPremiumUpdater
{
    private const string ScreenName = "post_combat_statistic";

    private readonly ISingleOfferPopup _popup = windows.SingleOfferPopup;
    private readonly List<IPurchaseOperation> _operations = [];
    private string _gameId = "";
    private bool _isMarking;
    private bool _isWaiting;
    private bool _hadPremium;

    public bool ForceUpdate { get; set; }

    public void Initialize(string gameId) => _gameId = gameId;

    public void Update(IApplicationModel applicationModel)
    {
        if (applicationModel.MetaData is not { LatestPlayerSnapshot: not null } metaData) return;
        if (windows.Overlays.PostCombatStatistic.GetPremium.TryGet()) Offer(metaData);
        if (_popup.Close.TryGet()) Close();
        if (_popup.Purchase.TryGet(out var id, out var sku, out var dbId)) Buy(metaData, id, sku, dbId);
        foreach (var operation in _operations.FindAll(one => one.State != PurchaseOperationState.InProgress))
        {
            _operations.Remove(operation);
            Finish(metaData, operation);
            ForceUpdate = true;
        }

        ShowWaiting(_isMarking || _operations.Count > 0);
    }

    public void PostUpdate(IMetaData metaData)
    {
        if (!_popup.IsShown || metaData.LatestPlayerSnapshot is not { } player || !player.Premium.ActingUntil.TryGetValue(out var end)
            || end <= metaData.MetaServerTime)
        {
            return;
        }

        // A purchase may be delivered after its answer was given up: nobody shall pay twice for what he has.
        if (_hadPremium) _popup.UpdatePremiumTimer(end - metaData.MetaServerTime);
        else Close();
    }

    /// <summary>What is still under way is delivered in the lobby.</summary>
    public void OnExit()
    {
        _operations.Clear();
        _gameId = "";
        ShowWaiting(false);
    }

    private void Offer(IMetaData metaData)
    {
        funnel?.SendOpenEvent("premium_banner_postcombat", ScreenName);
        _hadPremium = metaData.LatestPlayerSnapshot!.Premium.IsActing(metaData.MetaServerTime);
        _popup.ShowPremium(
            purchase.FindPremium(metaData.LatestPlayerSnapshot.Shop, inShop: true), _hadPremium, metaData.Catalog.PremiumConfig);
        _popup.Show();
        funnel?.SendTabShowEvent("show_premium_popup");
    }

    private void Close()
    {
        funnel?.SendCloseEvent("premium_popup");
        _popup.Hide();
    }

    /// <summary>The backend has to know first that it is for this match, or the match would not pay more.</summary>
    private async void Buy(IMetaData metaData, string id, string sku, string dbId)
    {
        if (_isMarking || _operations.Count > 0 || purchase.State != PurchaseModelState.Idle || _gameId.Length == 0) return;
        _isMarking = true;
        var isMarked = false;
        try
        {
            isMarked = (await metaData.MarkPremiumPurchaseForGame(_gameId)).IsSuccess;
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }

        _isMarking = false;
        // The results may have closed meanwhile.
        if (_gameId.Length == 0) return;
        if (!isMarked)
        {
            ShowError(("shop.error.1.header", "shop.error.1.text"));
            return;
        }

        funnel?.SendTapEvent(id, CountBuys(metaData, id), "real", GetPriceById(metaData, id), 0);
        _operations.Add(purchase.Buy(id, sku, dbId));
    }

    private void Finish(IMetaData metaData, IPurchaseOperation operation)
    {
        var isBought = operation.State == PurchaseOperationState.Success;
        funnel?.SendResultEvent(
            isBought ? "success" : $"error_{operation.Error}", operation.Id, operation.Product?.TransactionId ?? "",
            CountBuys(metaData, operation.Id), "real",
            operation.Product?.Price ?? 0, 0);
        if (isBought)
        {
            Log.Info($"Purchase operation with product id {operation.Id} complete successfully");
            Close();
            return;
        }

        operation.LogFailure();
        if (operation.Error != PurchaseError.UserCancelled) ShowError(operation.ExplainFailure());
    }

    private void ShowError((string Header, string Text) words)
    {
        if (windows.ErrorPopup.IsShown) return;
        windows.ErrorPopup.SetData(words.Header, "common.button.ok", words.Text);
        windows.ErrorPopup.Show();
    }

    private void ShowWaiting(bool isWaiting)
    {
        if (isWaiting == _isWaiting) return;
        _isWaiting = isWaiting;
        if (isWaiting) windows.TharnSpinnerPopup.Show();
        else windows.TharnSpinnerPopup.Hide();
    }

    private decimal GetPriceById(IMetaData metaData, string id) =>
        purchase.FindPremium(metaData.LatestPlayerSnapshot!.Shop, inShop: true).FirstOrDefault(product => product.Id == id)?.Price ?? 0;

    private static int CountBuys(IMetaData metaData, string id) =>
        metaData.LatestPlayerSnapshot!.Profile.GetBuyCount(ProductId.ValueOf(id));
}
