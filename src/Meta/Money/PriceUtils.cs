using System.Globalization;

namespace Tharn.Meta;

/// <summary>Reads prices as the catalog writes them.</summary>
public static class PriceUtils
{
    /// <summary>The number of a text such as "4.99 USD"; nothing where there is none.</summary>
    public static Option<decimal> ReadDollars(string? text) =>
        decimal.TryParse((text ?? "").Trim().Split(' ')[0], NumberStyles.Currency, CultureInfo.InvariantCulture, out var price)
            ? Option.Some(price)
            : default;

    /// <summary>A price in the game's money, of which two attributes give the amount and the currency.</summary>
    public static Validated<Option<Price>> ParseTharnCurrencyPrice(
        IErrorLocation location, IReadonlyBundle attributes, BundlePath amountPath, BundlePath currencyPath)
    {
        var amount = attributes.GetIntOptional(amountPath);
        var currency = attributes.GetStringOptional(currencyPath).Map(Currency.ValueOf);
        if (amount.IsExists != currency.IsExists)
        {
            var found = amount.IsExists ? amountPath : currencyPath;
            return Validated<Option<Price>>.Fail(
                "price", $"Price attributes should be both set or unset but only one was found: '{found}'", location);
        }

        return Validated<Option<Price>>.Success(amount.Map(number => new Price(number, currency.Value)));
    }
}
