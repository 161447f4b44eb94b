/*
 * Describes one gained or paid thing as a resource movement lists it. The From overloads reduce
 * prices and money to an amount and a currency, whose name fills both Type and Name. The short
 * constructors set Amount to 1, which From then overwrites.
 */
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.Wallets;

namespace Nexarch.Domain.Analytics;

/// <summary>Something countable that a player gained or paid, in the words of analytics.</summary>
public sealed record Resource(
    string Type, string Name, int Amount, Option<string> Source, Option<ItemId> EquipItemId, Option<string> EquipStats)
{
    public Resource(string type, string name, ItemId equipItemId, string equipStats)
        : this(type, name, 1, default, Option.Some(equipItemId), Option.Some(equipStats))
    {
    }

    public Resource(string type, string name)
        : this(type, name, 1, default, default, default)
    {
    }

    public static Resource From(int amount, Currency currency, CurrencySource source) =>
        From(amount, currency) with { Source = Option.Some(source.Name) };

    public static Resource From(int amount, Currency currency) => new(currency.Name, currency.Name) { Amount = amount };

    public static Resource From(Price price) => From(price.Amount, price.Currency);

    public static Resource From(Money money) => From(money.Amount, money.Currency);

    /// <summary>
    /// Unlike Price and Money, spent money keeps its source, so the same currency paid from two
    /// sources stays distinguishable.
    /// </summary>
    public static Resource From(SpentMoney money) => From(money.Amount, money.Currency, money.Source);
}
