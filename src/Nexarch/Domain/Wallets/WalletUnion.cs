/*
 * Lets code work with an IWallet without asking whether the player is stored or live. The
 * constructor that ran settles which it is: a snapshot becomes the left side, a live wallet the
 * right. Reads test IsReadonly and go to Snapshot or Live, while Grant and all forms of Withdraw
 * go through Mutable of the base class.
 */
using Nexarch.Common;
using Nexarch.Domain.Analytics;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Domain.Model.Wallets;

/// <summary>The wallet of a stored or of a live player: read both alike, change only the live one.</summary>
public sealed class WalletUnion : AggregateUnion<WalletSnapshot, IWallet>, IWallet, IWalletProvider
{
    private const string ReadonlyMessage = "Can't mutate readonly wallet.";

    public WalletUnion(IWallet wallet)
        : base(Either<WalletSnapshot, IWallet>.Right(wallet), ReadonlyMessage)
    {
    }

    public WalletUnion(WalletSnapshot wallet)
        : base(Either<WalletSnapshot, IWallet>.Left(wallet), ReadonlyMessage)
    {
    }

    public int this[Currency currency] => IsReadonly ? Snapshot[currency] : Live[currency];

    /// <summary>
    /// The live side hands out a fresh copy, the stored side the snapshot's own dictionary.
    /// </summary>
    public IReadOnlyDictionary<CurrencyWithSource, int> Money => IsReadonly ? Snapshot.Money : Live.Money;

    public void Grant(int amount, Currency currency, CurrencySource source, IResourceMovementAnalyticsAction? resourceMovement) =>
        Mutable.Grant(amount, currency, source, resourceMovement);

    public void Withdraw(int amount, Currency currency, IResourceMovementAnalyticsAction? resourceMovement) =>
        Mutable.Withdraw(amount, currency, resourceMovement);

    public void Withdraw(
        int amount,
        Currency currency,
        out IReadOnlyCollection<SpentMoney> spentMoney,
        IResourceMovementAnalyticsAction? resourceMovement) =>
        Mutable.Withdraw(amount, currency, out spentMoney, resourceMovement);

    public void Withdraw(Price price, IResourceMovementAnalyticsAction? resourceMovement) => Mutable.Withdraw(price, resourceMovement);

    public void Withdraw(
        Price price, out IReadOnlyCollection<SpentMoney> spentMoney, IResourceMovementAnalyticsAction? resourceMovement) =>
        Mutable.Withdraw(price, out spentMoney, resourceMovement);

    /// <summary>
    /// A stored wallet is its own snapshot, so nothing is copied for it.
    /// </summary>
    public WalletSnapshot CreateSnapshot() => IsReadonly ? Snapshot : Live.CreateSnapshot();

    /// <summary>
    /// Returns the union itself, so whoever asks for the wallet still goes through the checks here.
    /// </summary>
    IWallet IWalletProvider.GetRawWallet() => this;
}
