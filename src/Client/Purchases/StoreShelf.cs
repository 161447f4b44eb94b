/*
 * Turns a SKU into a NativeProduct with the catalog's price and a localized title. Find searches
 * products, offers, premium blueprints and battle pass seasons in that order and gives the first
 * match to Create, which returns null unless the price is an amount and a currency parted by one
 * space. The player snapshot is read at each call, so nothing is found before there is one.
 */
using System.Globalization;
using Client.Content;
using Client.Texts;
using Session.Models;
using Tharn.Meta;
using VX.IAP;

namespace Client.Purchases;

/// <summary>Stocks a store on this machine with what the catalog sells, at the catalog's own prices.</summary>
public sealed class StoreShelf(IMetaData metaData, IStoreDb storeDb)
{
    /// <summary>
    /// Turns a price into whole millionths: 4.99 becomes 4990000. The cast to long cuts off
    /// anything finer.
    /// </summary>
    private const decimal Millionth = 1_000_000;

    /// <summary>Null for what is not sold: it has no name here, or no price.</summary>
    public NativeProduct? Find(string sku)
    {
        if (sku.Length == 0 || metaData.LatestPlayerSnapshot?.Shop is not { } shop) return null;
        if (shop.Products.FirstOrDefault(one => one.Sku == sku) is { } product)
        {
            // The id is looked up among the bank products first, then among the gacha keys. If
            // neither has it, the SKU serves as the title.
            var settings = storeDb.GetBankProductSettings(product.BankDbId) ?? storeDb.GetBankGachaKeysSettings(product.BankDbId);
            return Create(sku, product.DollarPrice, settings?.LocalizationKey);
        }

        if (shop.Offers.FirstOrDefault(one => one.Price is DollarPrice price && price.Sku == sku) is { } offer)
            return Create(sku, ((DollarPrice)offer.Price).DollarPriceString, storeDb.GetOfferSettings(offer.OfferDbId)?.Header);
        if (shop.PremiumBlueprints.FirstOrDefault(one => one.Sku == sku) is { } premium)
            return Create(sku, premium.DollarPrice, "postcombat.source.premium");
        return shop.BattlepassSeasons.FirstOrDefault(one => one.Sku == sku) is { } season
            ? Create(sku, season.DollarPrice, "battlepass.header")
            : null;
    }

    /// <param name="price">Such as "4.99 USD".</param>
    private static NativeProduct? Create(string sku, string price, string? title) =>
        price.Split(' ') is [var amount, var currency] && decimal.TryParse(amount, CultureInfo.InvariantCulture, out var number)
            ? new NativeProduct
            {
                Sku = sku, Price = PaidPrices.Write(number, currency), Amount = (long)(number * Millionth), Currency = currency,
                Title = title is null ? sku : LocalizationWrapper.Localize(title),
            }
            : null;
}
