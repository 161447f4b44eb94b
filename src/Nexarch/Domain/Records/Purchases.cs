using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Players;
using Nexarch.Infrastructure;

namespace Nexarch.Domain.Model.Purchases
{
    /// <summary>One purchase in a store.</summary>
    public interface IPurchase
    {
        PurchaseId Id { get; }

        Platform Platform { get; }

        ProductId ProductId { get; }

        Option<string> OrderId { get; }

        Option<DateTime> PurchasedAt { get; }
    }

    /// <summary>A purchase whose money the store gave back.</summary>
    public interface IRefund
    {
        IPurchase Purchase { get; }

        DateTime RefundDate { get; }

        /// <summary>What the transaction that granted the purchase noted for this case.</summary>
        IReadonlyBundle PurchaseTransactionAttributes { get; }
    }

    /// <summary>A refund as its handler gets it.</summary>
    public sealed class Refund(IPurchase purchaseToRefund, IReadonlyBundle purchaseAttributes, DateTime refundDate) : IRefund
    {
        public IPurchase Purchase { get; } = purchaseToRefund;

        public DateTime RefundDate { get; } = refundDate;

        public IReadonlyBundle PurchaseTransactionAttributes { get; } = purchaseAttributes;
    }

    /// <summary>The backend did not accept the receipt of a purchase.</summary>
    public class PurchaseVerificationException : Exception
    {
        public PurchaseVerificationException()
        {
        }

        public PurchaseVerificationException(string message)
            : base(message)
        {
        }

        public PurchaseVerificationException(string message, Exception? innerException)
            : base(message, innerException)
        {
        }
    }
}

namespace Nexarch.Persistence
{
    using Nexarch.Domain.Model.Purchases;

    /// <summary>A purchase with the transactions that granted it and took it back.</summary>
    public sealed record StoredPurchase(
        PurchaseId Id,
        Platform Platform,
        ProductId ProductId,
        Option<string> OrderId,
        Option<DateTime> PurchasedAt,
        Option<StoredTransaction> Transaction,
        Option<StoredTransaction> RefundTransaction) : IPurchase;

    /// <summary>What a player has paid for and not got: the catalog did not know it when he came for it.</summary>
    /// <param name="StoredAt">When he came first.</param>
    public sealed record UndeliveredPurchase(
        PlayerId PlayerId, PurchaseId Id, Platform Platform, ProductId ProductId, Option<string> OrderId, DateTime StoredAt);

    /// <summary>A purchase that is about to be refunded, or was already if the refund has a transaction.</summary>
    public sealed record RefundingPurchase(
        PurchaseId Id,
        Platform Platform,
        ProductId ProductId,
        Option<string> OrderId,
        Option<DateTime> PurchasedAt,
        Option<IReadonlyBundle> PurchaseTransactionAttributes,
        Option<TransactionId> RefundTransactionId) : IPurchase;
}
