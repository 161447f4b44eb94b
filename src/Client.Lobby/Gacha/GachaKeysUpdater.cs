using Client.Purchases;
using Client.Screens;
using Session.Models;

namespace Client.Lobby;

/// <summary>Sells keys where containers are opened. Where nothing is sold for money it tells what else brings some.</summary>
public sealed class GachaKeysUpdater(
    IGachaKeysPopup popup, PurchaseUpdater purchases, ICommonDialog dialog, IPaymentFunnel? funnel = null)
    : LobbyUpdater
{
    /// <summary>Those that it shows. Null when it opens.</summary>
    private IReadOnlyList<BankProductData>? _bankProducts;

    public void Show(string from)
    {
        if (purchases.BankProducts.Count == 0)
        {
            dialog.SetData("gacha.keys", "common.button.ok", "gacha.hint");
            dialog.Show();
            return;
        }

        funnel?.SendOpenEvent(from, "meta_black_market");
        funnel?.SendTabShowEvent("keys");
        _bankProducts = null;
        purchases.CheckPendingPurchases();
        popup.Show();
    }

    public override void Enter(IApplicationModel model) => purchases.Delivered += popup.Hide;

    public override void Exit() => purchases.Delivered -= popup.Hide;

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (!popup.IsShown) return false;
        if (popup.Close.TryGet() && !purchases.IsProcessing)
        {
            funnel?.SendCloseEvent("keys");
            popup.Hide();
        }

        if (popup.Purchase.TryGet(out var product)) purchases.Buy(product.Id, product.Sku, product.DbId, product.Price);
        return false;
    }

    public override void Show(IMetaData metaData)
    {
        if (!popup.IsShown) return;
        popup.SetKeysCurrency(metaData.LatestPlayerSnapshot!.Wallet.GachaKey);
        if (_bankProducts == purchases.BankProducts || purchases.IsProcessing) return;
        _bankProducts = purchases.BankProducts;
        popup.InitializeProducts(
            _bankProducts, metaData.LatestPlayerSnapshot.Gacha.Select(line => line.NextSpin.Price.Amount).DefaultIfEmpty(1).Min());
    }
}
