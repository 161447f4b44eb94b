using Nexarch.Domain.Analytics;

namespace Nexarch.Domain.Model.Wallets;

/// <summary>One entry of a wallet: a currency, and where that part of it came from.</summary>
public sealed record CurrencyWithSource(CurrencySource Source, Currency Currency)
{
    public override string ToString() => $"Source={Source},Currency={Currency}";
}

/// <summary>What a payment took from one source.</summary>
public readonly record struct SpentMoney(Currency Currency, CurrencySource Source, int Amount)
{
    public static readonly IReadOnlyCollection<SpentMoney> Empty = [];
}

/// <summary>A player's money. Movements are reported to the given analytics action, if any.</summary>
public interface IWallet
{
    /// <summary>All that there is of a currency.</summary>
    int this[Currency currency] { get; }

    IReadOnlyDictionary<CurrencyWithSource, int> Money { get; }

    void Grant(int amount, Currency currency, CurrencySource source, IResourceMovementAnalyticsAction? resourceMovement);

    void Withdraw(int amount, Currency currency, IResourceMovementAnalyticsAction? resourceMovement);

    void Withdraw(
        int amount,
        Currency currency,
        out IReadOnlyCollection<SpentMoney> spentMoney,
        IResourceMovementAnalyticsAction? resourceMovement);

    void Withdraw(Price price, IResourceMovementAnalyticsAction? resourceMovement);

    void Withdraw(Price price, out IReadOnlyCollection<SpentMoney> spentMoney, IResourceMovementAnalyticsAction? resourceMovement);

    WalletSnapshot CreateSnapshot();
}
