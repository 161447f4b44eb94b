/*
 * Stands in for a platform's store by handing purchases and refunds straight to the game's engine.
 * Buy gives its purchase a fresh id and returns it, and Refund needs that id to name what is taken
 * back.
 */
using Nexarch.Infrastructure;
using Nexarch.Persistence;

namespace Tharn.Meta.Tests;

/// <summary>What reaches the game from a platform's store.</summary>
internal static class Purchases
{
    public static PurchaseId Buy(this TestGame game, PlayerState player, string sku)
    {
        var purchase = new StoredPurchase(
            new PurchaseId(Guid.NewGuid().ToString("N")),
            Platform.ValueOf("android"),
            ProductId.ValueOf(sku),
            default,
            Option.Some(game.UtcNow),
            default,
            default);
        game.Engine.HandlePurchase(player, OperationSource.ClientApi, RequestId.Generate(), purchase, ReadonlyBundle.Empty);
        return purchase.Id;
    }

    public static void Refund(this TestGame game, PlayerState player, PurchaseId purchase)
    {
        // The refund comes a minute later, and the game's clock stays moved.
        game.UtcNow += TimeSpan.FromMinutes(1);
        game.Engine.HandleRefund(player, OperationSource.AdministrationPanel, purchase, game.UtcNow);
    }
}
