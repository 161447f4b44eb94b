namespace Tharn.Meta;

/// <summary>How many units of one currency are given for a unit of another; pairs without a rate can't be exchanged.</summary>
public sealed class CurrencySettings(IReadOnlyDictionary<(Currency From, Currency To), double> rates)
{
    private readonly IReadOnlyDictionary<(Currency From, Currency To), double> _rates = Ensure.NotNull(rates, nameof(rates));

    public static CurrencySettings From(ICatalog catalog)
    {
        var rates = new Dictionary<(Currency, Currency), double>();
        foreach (var from in catalog.Currencies)
        {
            foreach (var to in catalog.Currencies.Where(to => to.Currency != from.Currency))
            {
                catalog.Settings.GetDoubleOptional($"currency/rate/{from.Currency.Name}_to_{to.Currency.Name}")
                    .Just(rate => rates[(from.Currency, to.Currency)] = rate);
            }
        }

        return new CurrencySettings(rates);
    }

    public Option<double> GetRateFor(Currency from, Currency to) => _rates.GetOptional((from, to));
}

/// <summary>What an exchange costs and gives, both rounded up. What no wallet can hold can't be exchanged.</summary>
public sealed class CurrencyConverter(ITharnCatalog catalog, WalletUnion wallet)
{
    public Option<int> GetRequiredSourceCurrency(Currency from, Currency to, int toAmount) =>
        RateFor(from, to).FlatMap(rate => Whole(toAmount / rate));

    public Option<int> GetReceiveTargetCurrency(Currency from, Currency to, int fromAmount) =>
        RateFor(from, to).FlatMap(rate => Whole(rate * fromAmount));

    public bool CanConvert(Currency from, Currency to, int toAmount) =>
        GetRequiredSourceCurrency(from, to, toAmount).TryGetValue(out var required) && wallet[from] >= required;

    private Option<double> RateFor(Currency from, Currency to) => catalog.Currency.GetRateFor(from, to).Filter(rate => rate > 0);

    private static Option<int> Whole(double amount) =>
        Math.Ceiling(amount) is var whole and <= int.MaxValue and >= int.MinValue ? Option.Some((int)whole) : default;
}

/// <summary>Tells whether the game knows a currency that catalog data names.</summary>
public sealed class CurrenciesCollection(ShardsCollection shardsCollection)
{
    public bool IsWellKnownCurrency(Currency currency) =>
        TharnCurrency.All.Contains(currency) || shardsCollection.FindBy(currency).IsExists;
}
