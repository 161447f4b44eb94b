/*
 * Records purchases and refunds so that each is granted or taken back once, even if the same
 * receipt arrives again. The saving methods tell by the number of changed rows whether this call
 * was the first. When it wasn't, the loading methods give the transaction id stored by the one
 * that was, or throw if the purchase isn't this player's.
 */
using Nexarch.Common;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Infrastructure;
using Nexarch.Serialization;

namespace Nexarch.Persistence.Sql;

/// <summary>
/// Stores purchases, each under the transaction id that grants it. A purchase belongs to the player who brought it first: another player
/// with the same receipt gets nothing.
/// </summary>
internal sealed class SqlPlayerPurchaseRepository(SqlDatabase database) : IPlayerPurchaseRepository
{
    /// <summary>
    /// False if the purchase conflicts with a stored one, whose row and transaction id then stay as
    /// they are. The last two columns belong to a refund and start as null.
    /// </summary>
    public bool TrySavePurchase(IUnitOfWork uow, IPurchase purchase, TransactionId transactionId) => database.Write(
        session => session.Execute(
            "INSERT INTO purchases VALUES ($1, $2, $3, $4, $5, $6, $7, $8, NULL, NULL) ON CONFLICT DO NOTHING",
            purchase.Id.Value,
            uow.PlayerId.Value,
            purchase.Platform.Value,
            purchase.ProductId.Value,
            purchase.OrderId.GetOrElse(null),
            purchase.PurchasedAt.Map(time => (object?)time.Ticks).GetOrElse(null),
            uow.CreatedAt.Ticks,
            transactionId.Value)) > 0;

    /// <summary>
    /// Throws when the purchase belongs to another player, just as when there is none.
    /// </summary>
    public TransactionId LoadPurchaseTransaction(IUnitOfWork uow, PurchaseId purchaseId) =>
        LoadTransactionId(uow, purchaseId, "SELECT transaction_id FROM purchases WHERE purchase_id = $1 AND player_id = $2");

    /// <summary>
    /// The condition on null lets only the first refund through. False can mean a refund stored
    /// earlier, no such purchase, or a purchase of another player.
    /// </summary>
    public bool TrySaveRefund(IUnitOfWork uow, IRefund refund, TransactionId transactionId) => database.Write(session => session.Execute(
        """
        UPDATE purchases SET refund_transaction_id = $3, refunded_at = $4
        WHERE purchase_id = $1 AND player_id = $2 AND refund_transaction_id IS NULL
        """,
        refund.Purchase.Id.Value,
        uow.PlayerId.Value,
        transactionId.Value,
        refund.RefundDate.Ticks)) > 0;

    /// <summary>
    /// A purchase that hasn't been refunded is filtered out in the query, so it ends in the same
    /// exception as an unknown one and no null reaches GetString.
    /// </summary>
    public TransactionId LoadRefundTransaction(IUnitOfWork uow, PurchaseId purchaseId) => LoadTransactionId(
        uow,
        purchaseId,
        "SELECT refund_transaction_id FROM purchases WHERE purchase_id = $1 AND player_id = $2 AND refund_transaction_id IS NOT NULL");

    /// <summary>
    /// The left join finds the purchase even if its granting transaction isn't stored; the
    /// attributes are none then. The refund's transaction id is none until a refund is saved.
    /// </summary>
    public RefundingPurchase GetPlayerPurchase(IUnitOfWork uow, PurchaseId purchaseId) => database.Read(session => session.Find(
        """
        SELECT platform, product_id, order_id, purchased_at, attributes, refund_transaction_id
        FROM purchases LEFT JOIN transactions USING (player_id, transaction_id) WHERE purchase_id = $1 AND player_id = $2
        """,
        row => new RefundingPurchase(
            purchaseId,
            Platform.ValueOf(row.GetString(0)),
            ProductId.ValueOf(row.GetString(1)),
            row.GetOptional(2, row.GetString),
            row.GetOptional(3, row.GetTime),
            row.GetOptional(4, row.GetBytes).Map(Serializer.BundleFromBytes),
            row.GetOptional(5, row.GetString).Map(id => new TransactionId(id))),
        purchaseId.Value,
        uow.PlayerId.Value)).GetOrThrow(() => NotFound(uow, purchaseId));

    private static NexarchException NotFound(IUnitOfWork uow, PurchaseId purchaseId) =>
        new($"The player has no such purchase or refund (player_id={uow.PlayerId},purchase_id={purchaseId})");

    /// <summary>
    /// Both statements passed in must take the purchase as $1 and the player as $2, and give the
    /// transaction id as the first column.
    /// </summary>
    private TransactionId LoadTransactionId(IUnitOfWork uow, PurchaseId purchaseId, string sql) => database
        .Read(session => session.Find(sql, row => new TransactionId(row.GetString(0)), purchaseId.Value, uow.PlayerId.Value))
        .GetOrThrow(() => NotFound(uow, purchaseId));
}
