/*
 * Checks the money rules: conversion rates, the order in which kinds of money are spent, and the
 * reading of prices from attributes. Catalogs are made with playable set to false and hold only
 * what a test adds. Conversion goes from hard to soft alone; the way back has no rate and throws
 * as a source.
 */
namespace Tharn.Meta.Tests;

public sealed class CurrencyTests
{
    [Fact]
    public void RatesHoldOneWay()
    {
        var settings = CurrencySettings.From(new TestCatalog(playable: false).Currencies("soft", "Hard")
            .Set("currency/rate/hard_to_soft", 100).Raw());
        Assert.Equal(100, settings.GetRateFor(TharnCurrency.Hard, TharnCurrency.Soft).Value);
        Assert.True(settings.GetRateFor(TharnCurrency.Soft, TharnCurrency.Hard).IsEmpty);
        Assert.Equal("hard_to_soft(101)", TharnCurrencySource.Conversion(TharnCurrency.Hard, TharnCurrency.Soft).ToString());
        Assert.Equal(
            "Unexpected conversion from soft to hard.",
            Assert.Throws<TharnException>(() => TharnCurrencySource.Conversion(TharnCurrency.Soft, TharnCurrency.Hard)).Message);
    }

    [Fact]
    public void PaidMoneyIsSpentFirst()
    {
        // Listed from last spent to first, so the expected order is the reverse: paid, converted,
        // free, unknown.
        CurrencySource[] sources = [CurrencySource.Unknown, CurrencySource.Free, TharnCurrencySource.HardToSoftConversion,
            CurrencySource.Paid];
        Assert.Equal(sources.Reverse(), sources.Order(TharnCurrencySource.WithdrawOrder));
    }

    [Fact]
    public void HalfAPriceIsAnError()
    {
        var item = new TestCatalog(playable: false).Item("thing", "", ("amount", 50), ("in", "hard")).Raw().ItemBlueprints.Single();
        Assert.Equal(new Price(50, TharnCurrency.Hard), Parse("amount", "in").Value.Value);
        Assert.Equal("Price attributes should be both set or unset but only one was found: 'in'",
            Parse("none", "in").Errors.Single().ErrorMessage);

        // A price needs amount and currency together. With "none" for the amount, only "in" is
        // found, and the error names it.
        Validated<Option<Price>> Parse(BundlePath amount, BundlePath currency) =>
            PriceUtils.ParseTharnCurrencyPrice(item, item.Attributes, amount, currency);
    }
}
