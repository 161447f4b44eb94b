namespace Tharn.Meta;

/// <summary>Amounts of the well-known currencies, to and from lists of money.</summary>
public static class MoneyUtils
{
    public static int Soft(this IReadOnlyCollection<Money> money) => money.AmountOf(TharnCurrency.Soft);

    public static int Hard(this IReadOnlyCollection<Money> money) => money.AmountOf(TharnCurrency.Hard);

    public static int GachaKey(this IReadOnlyCollection<Money> money) => money.AmountOf(TharnCurrency.GachaKey);

    public static IReadOnlyCollection<Money> From(int soft, int hard, int gachaKeys) =>
    [
        .. new[] { new Money(TharnCurrency.Soft, soft), new Money(TharnCurrency.Hard, hard), new Money(TharnCurrency.GachaKey, gachaKeys) }
            .Where(money => money.Amount > 0),
    ];

    /// <summary>No more than an amount can be: a price of 2147483647 says that nobody is to pay it.</summary>
    public static int Add(int one, int other) => (int)Math.Min(int.MaxValue, (long)one + other);

    private static int AmountOf(this IEnumerable<Money> money, Currency currency) =>
        money.FirstOrDefault(one => one.Currency == currency)?.Amount ?? 0;
}
