/*
 * Keeps a player's money as one amount for each pair of source and currency. Grant and Withdraw
 * check their input against the catalog or the balance, hand a MoneyReceived or MoneySpent to Pass
 * and then tell analytics. Play turns such an event into a change of the dictionary, and nothing
 * else changes it after construction. WalletEventsPlayer builds the same wallet on a null context,
 * so that stored events can be replayed by the same code.
 */
using Nexarch.Common;
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Events;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Domain.Model.Wallets;

/// <summary>The live wallet of an operation.</summary>
public sealed class Wallet : EventsPlayerEntity<WalletSnapshot>, IWallet
{
    public static readonly EventPath WalletPath = new("wallet");

    /// <summary>
    /// An entry that is spent down stays here with 0, as Change never removes one.
    /// </summary>
    private readonly Dictionary<CurrencyWithSource, int> _money;

    /// <summary>
    /// Copied, so that events change this wallet and not the snapshot it was made from.
    /// </summary>
    private Wallet(IOperationContext context, EventPath path, WalletSnapshot snapshot)
        : base(context, path) => _money = new Dictionary<CurrencyWithSource, int>(snapshot.Money);

    public int this[Currency currency] => GetAmountOf(currency);

    /// <summary>
    /// A new copy at each call: what a caller holds doesn't follow later events.
    /// </summary>
    public IReadOnlyDictionary<CurrencyWithSource, int> Money => new Dictionary<CurrencyWithSource, int>(_money);

    public static Wallet Empty(IOperationContext context, EventPath parentPath) => Restore(context, parentPath, WalletSnapshot.Empty);

    public static Wallet Restore(IOperationContext context, EventPath parentPath, WalletSnapshot snapshot) =>
        new(context, parentPath.CombineWith(WalletPath), snapshot);

    public int GetAmountOf(Currency currency)
    {
        var amount = 0;
        foreach (var (kind, held) in _money)
        {
            // Amounts that fit one by one may not fit as a sum; checked throws then, where a
            // wrapped sum would look like a debt.
            if (kind.Currency == currency) amount = checked(amount + held);
        }

        return amount;
    }

    /// <summary>
    /// Records compare by value, so a key made on the spot finds the stored entry.
    /// </summary>
    public int GetAmountOf(CurrencySource source, Currency currency) =>
        _money.GetValueOrDefault(new CurrencyWithSource(source, currency));

    public void Grant(int amount, Currency currency, CurrencySource source, IResourceMovementAnalyticsAction? resourceMovement)
    {
        // Zero leaves before the other checks and makes no event; a currency that starts with
        // nothing relies on it.
        if (amount == 0) return;

        EnsureNotNegative(amount);
        Ensure.NotNull(currency, nameof(currency));
        Ensure.NotNull(source, nameof(source));
        foreach (var description in Context.Catalog.Currencies)
        {
            // Only a listed currency that has a limit is bounded. The limit is held against the
            // amount asked for, before it is cut to what fits.
            if (description.Currency == currency && description.Limit.TryGetValue(out var limit))
            {
                Ensure.That(
                    amount <= limit, nameof(amount), $"Can't grant amount of currency {currency} bigger than limit {limit}.");
            }
        }

        Ensure.That(source != CurrencySource.Unknown, nameof(source), "Can't grant currency from Unknown source.");

        // A full wallet takes what fits: refused, a reward would take everything with it that the same operation brings.
        amount = (int)Math.Min(amount, int.MaxValue - (long)GetAmountOf(currency));
        // With int.MaxValue - 10 held, a grant of 25 has become 10; with a full wallet it is 0,
        // and neither an event nor analytics hears of it.
        if (amount == 0) return;

        Pass(new MoneyReceived(source, currency, amount));
        resourceMovement?.TrackIncome(amount, currency, source);
    }

    public void Withdraw(int amount, Currency currency, IResourceMovementAnalyticsAction? resourceMovement) =>
        Withdraw(amount, currency, out _, resourceMovement);

    public void Withdraw(Price price, IResourceMovementAnalyticsAction? resourceMovement) =>
        Withdraw(price.Amount, price.Currency, out _, resourceMovement);

    public void Withdraw(
        Price price, out IReadOnlyCollection<SpentMoney> spentMoney, IResourceMovementAnalyticsAction? resourceMovement) =>
        Withdraw(price.Amount, price.Currency, out spentMoney, resourceMovement);

    public void Withdraw(
        int amount,
        Currency currency,
        out IReadOnlyCollection<SpentMoney> spentMoney,
        IResourceMovementAnalyticsAction? resourceMovement)
    {
        spentMoney = SpentMoney.Empty;
        if (amount == 0) return;

        EnsureNotNegative(amount);
        Ensure.NotNull(currency, nameof(currency));
        var actual = GetAmountOf(currency);
        // The sum over all sources is checked before the first event, so a refused payment leaves
        // the wallet as it was.
        if (actual < amount) throw new NotEnoughtFunds(amount, actual, currency);

        var remaining = amount;
        var parts = new List<SpentMoney>();
        // The sources are listed before anything is spent, so changes to the dictionary don't
        // disturb the loop. Under CurrencySourcePriority.Default, 40 out of 30 Paid and 50 Free
        // takes 30 Paid, then 10 Free.
        var sources = _money.Keys.Where(entry => entry.Currency == currency)
            .Select(entry => entry.Source)
            .Order(Context.CurrencySourceWithdrawPriority)
            .ToList();
        foreach (var source in sources)
        {
            var taken = Math.Min(GetAmountOf(source, currency), remaining);
            // Entries that were emptied earlier are still listed; they get no event.
            if (taken != 0)
            {
                Pass(new MoneySpent(source, currency, taken));
                parts.Add(new SpentMoney(currency, source, taken));
                remaining -= taken;
            }

            if (remaining == 0) break;
        }

        spentMoney = parts;
        foreach (var part in parts) resourceMovement?.TrackOutcome(part.Amount, part.Currency, part.Source);

        // Guards the rule that the parts add up to the amount, which the check of the sum above
        // should already ensure.
        if (remaining != 0)
        {
            throw new NexarchException(
                $"Error on handle withdraw operation. Player have negative balance after withdraw operation {-remaining}");
        }
    }

    /// <summary>
    /// Checks neither limits nor balance: an event tells what was already decided, and must replay
    /// whatever the catalog says by now.
    /// </summary>
    public override void Play(IEvent @event)
    {
        switch (@event)
        {
            case MoneyReceived received:
                Change(received.Source, received.Currency, received.Amount);
                break;
            case MoneySpent spent:
                Change(spent.Source, spent.Currency, -spent.Amount);
                break;
            default:
                throw EventsPlayerExtensions.Unexpected(@event);
        }
    }

    public override WalletSnapshot CreateSnapshot() => new(_money);

    /// <summary>
    /// A missing entry counts as 0, so the first grant from a source creates it.
    /// </summary>
    private void Change(CurrencySource source, Currency currency, int difference) =>
        _money[new CurrencyWithSource(source, currency)] = GetAmountOf(source, currency) + difference;

    /// <summary>A negative withdrawal would be a gift, and a negative grant a fine.</summary>
    private static void EnsureNotNegative(int amount) =>
        Ensure.That(amount >= 0, nameof(amount), $"An amount of money can't be negative: {amount}.");
}

/// <summary>Restores a wallet that only replays events.</summary>
public static class WalletEventsPlayer
{
    public static IEventsPlayerEntity<WalletSnapshot> Restore(EventPath parentPath, WalletSnapshot snapshot) =>
        Wallet.Restore(NullOperationContext.Instance, parentPath, snapshot);
}
