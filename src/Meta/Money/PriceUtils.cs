namespace Tharn.Meta;

/// <summary>Reads a price that two attributes give: its amount and its currency.</summary>
public static class PriceUtils
{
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
