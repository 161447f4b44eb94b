namespace Tharn.Meta.Model;

using global::Nexarch.Domain.Model;
using global::Nexarch.Domain.Model.Bundles;

/// <summary>The currencies in which matches pay.</summary>
public static class TharnCurrency
{
    public static readonly Currency Soft = Currency.ValueOf("soft");
    public static readonly Currency Hard = Currency.ValueOf("hard");
    public static readonly Currency GachaKey = Currency.ValueOf("gacha_key");

    public static int AmountOf(this IEnumerable<Money> money, Currency currency) =>
        money.Where(part => part.Currency == currency).Sum(part => part.Amount);

    /// <summary>The three of them as a bundle holds them, each under its name; what is less than 1 is left out.</summary>
    internal static Money[] ReadMoney(this IBundleAttributeProvider bundle, string root) =>
    [
        .. new[] { Soft, Hard, GachaKey }
            .Select(currency => new Money(currency, bundle.GetInt($"{root}/{currency.Name}", 0)))
            .Where(money => money.Amount > 0),
    ];
}
