using System.Globalization;

namespace Tharn.Meta;

/// <summary>Reads the one price of an offer.</summary>
internal static class OfferPriceParser
{
    private const string DollarPriceAttr = "DollarPrice";
    private const string AdPriceAttr = "AdPrice";
    private const string TharnCurrencyAmountAttr = "CurrencyAmount";
    private const string BuyLimitAttr = "BuyLimit";
    private const string PriceKinds = $"{DollarPriceAttr}/{AdPriceAttr}/{TharnCurrencyAmountAttr}";

    public static Validated<OfferPrice> ParsePrice(ItemBlueprint item) => Validated.From(
        Validate.ShouldHasOptIntAttr(item, AdPriceAttr),
        Validate.ShouldHasOptStringAttr(item, DollarPriceAttr),
        ParseTharnCurrencyPrice(item),
        Validate.ShouldHasOptIntAttr(item, BuyLimitAttr),
        (ad, dollar, currency, buyLimit) => (ad, dollar, currency, buyLimit)).FlatMap(price =>
    {
        var kinds = new[] { price.ad.IsExists, price.dollar.IsExists, price.currency.IsExists }.Count(exists => exists);
        return (kinds, price) switch
        {
            ( > 1, _) => Fail(PriceKinds, "Only one price type can be specified."),
            (0, _) => Fail(PriceKinds, "There is no price type"),
            (_, { ad.IsExists: true, buyLimit.IsExists: true }) =>
                Fail($"{PriceKinds}/{BuyLimitAttr}", "Can't be used buyLimit with adPrice"),
            (_, { ad.IsExists: true }) => Validated.Success<OfferPrice>(new AdPrice(0, price.ad.Value)),
            (_, { currency.IsExists: true }) => Validated.Success(price.currency.Value),
            _ => ParseDollarPrice(item, price.dollar.Value),
        };

        Validated<OfferPrice> Fail(string property, string message) => Validated.Fail<OfferPrice>(property, message, item);
    });

    private static Validated<OfferPrice> ParseDollarPrice(ItemBlueprint item, string text)
    {
        var number = text.Trim().Split(' ')[0];
        return number == "" || decimal.TryParse(number, NumberStyles.Currency, CultureInfo.InvariantCulture, out _)
            ? Validated.From(
                Validate.ShouldHasStringAttr(item, OfferBlueprint.SkuAttr),
                PriceDiscount(item),
                OfferDiscount(item),
                (sku, priceDiscount, offerDiscount) => (OfferPrice)new DollarPrice(sku, text, priceDiscount, offerDiscount))
            : Validated.Fail<OfferPrice>(DollarPriceAttr, $"Cannot parse price {number} from '{text}'", item);
    }

    private static Validated<Option<OfferPrice>> ParseTharnCurrencyPrice(ItemBlueprint item) =>
        PriceUtils.ParseTharnCurrencyPrice(item, item.Attributes, TharnCurrencyAmountAttr, "CurrencyName").FlatMap(price => price.IsEmpty
            ? Validated.Success(Option.None<OfferPrice>())
            : Validated.From(
                PriceDiscount(item),
                OfferDiscount(item),
                (priceDiscount, offerDiscount) =>
                    Option.Some<OfferPrice>(new TharnCurrencyPrice(price.Value, priceDiscount, offerDiscount))));

    private static Validated<int> PriceDiscount(ItemBlueprint item) => Validate.ShouldHasIntAttr(item, "PriceDiscountPercent", 0);

    private static Validated<int> OfferDiscount(ItemBlueprint item) => Validate.ShouldHasIntAttr(item, "OfferDiscountPercent", 0);
}
