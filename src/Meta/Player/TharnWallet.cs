using System.Collections;

namespace Tharn.Meta;

/// <summary>A player's money, with one total for each currency wherever it came from.</summary>
public sealed class TharnWallet(ITharnCatalog catalog, WalletUnion wallet) : IEnumerable<Money>
{
    public TharnWallet(ITharnCatalog catalog, WalletSnapshot wallet)
        : this(catalog, new WalletUnion(wallet))
    {
    }

    public TharnWallet(ITharnCatalog catalog, Wallet wallet)
        : this(catalog, new WalletUnion(wallet))
    {
    }

    public IWallet Raw => wallet;

    public CurrencyConverter Converter { get; } = new(catalog, wallet);

    public int Soft => this[TharnCurrency.Soft];

    public int Hard => this[TharnCurrency.Hard];

    public int GachaKey => this[TharnCurrency.GachaKey];

    public int this[Currency currency] => wallet[currency];

    public bool CanAfford(TharnMoney price) => Soft >= price.Soft && Hard >= price.Hard;

    public bool CanAfford(Price price) => this[price.Currency] >= price.Amount;

    /// <summary>What all the money of one currency gives in another; nothing where there is no rate.</summary>
    public int HowManyCanReceiveFromConvert(Currency from, Currency to) =>
        Converter.GetReceiveTargetCurrency(from, to, this[from]).GetOrElse(0);

    public void Withdraw(int amount, Currency currency, out IReadOnlyCollection<SpentMoney> spent) =>
        wallet.Withdraw(amount, currency, out spent, null);

    public void Withdraw(Price price, out IReadOnlyCollection<SpentMoney> spent) => Withdraw(price.Amount, price.Currency, out spent);

    public void Withdraw(Price price, ITharnAnalytics analytics, TharnAnalyticsTransaction? transaction) =>
        Withdraw(price.Amount, price.Currency, analytics, transaction);

    public void Withdraw(int amount, Currency currency, ITharnAnalytics analytics, TharnAnalyticsTransaction? transaction)
    {
        Withdraw(amount, currency, out var spent);
        analytics.TrackOutcome(spent, null, transaction);
    }

    /// <summary>A wallet refuses a grant that is larger.</summary>
    public int GetMostAtOnce(Currency currency) => catalog.Raw.Currencies.Where(description => description.Currency == currency)
        .SelectMany(description => description.Limit).DefaultIfEmpty(int.MaxValue).Min();

    public void Grant(int amount, Currency currency, CurrencySource source) => wallet.Grant(amount, currency, source, null);

    public void Grant(Money money, CurrencySource source) => Grant(money.Amount, money.Currency, source);

    public IEnumerator<Money> GetEnumerator() =>
        wallet.Money.Keys.Select(entry => entry.Currency).Distinct().Select(currency => new Money(currency, this[currency]))
        .GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
