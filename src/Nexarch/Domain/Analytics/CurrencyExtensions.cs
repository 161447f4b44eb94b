/*
 * Maps the catalog's currencies to the names used in reports. GetHardCurrency and GetSoftCurrency
 * go from a type to the catalog's own currency, while IsContextTracked goes the other way, from a
 * currency to its reported name.
 */
using System.Diagnostics.CodeAnalysis;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Catalogs;

namespace Nexarch.Domain.Analytics;

/// <summary>Under which names analytics knows the catalog's currencies.</summary>
public static class CurrencyExtensions
{
    public static readonly Currency HardCurrency = Currency.ValueOf("hard");
    public static readonly Currency SoftCurrency = Currency.ValueOf("soft");

    /// <summary>
    /// The first description of that type in catalog order wins; a catalog without one yields the
    /// fixed currency, so the result is never null.
    /// </summary>
    public static Currency GetHardCurrency(this ICatalogData catalog) => First(catalog, CurrencyType.Hard) ?? HardCurrency;

    public static Currency GetSoftCurrency(this ICatalogData catalog) => First(catalog, CurrencyType.Soft) ?? SoftCurrency;

    /// <summary>Whether balances of the currency are reported, and as what.</summary>
    public static bool IsContextTracked(this CurrencyDescription description, [NotNullWhen(true)] out Currency? trackedCurrency)
    {
        // The first matching case wins, so a Tracked currency equal to "soft" is reported as soft,
        // while a Tracked "wood" keeps its name.
        trackedCurrency =
            description.Type == CurrencyType.Hard || description.Currency == HardCurrency ? HardCurrency
            : description.Type == CurrencyType.Soft || description.Currency == SoftCurrency ? SoftCurrency
            : description.Type == CurrencyType.Tracked ? description.Currency
            : null;
        return trackedCurrency is not null;
    }

    public static bool IsContextTracked(this Currency currency, ICatalogData catalog, [NotNullWhen(true)] out Currency? trackedCurrency)
    {
        // Needed because the call below is skipped when the catalog lacks the currency, which then
        // counts as untracked.
        trackedCurrency = null;
        return catalog.Currencies.FirstOrDefault(description => description.Currency == currency)?.IsContextTracked(out trackedCurrency)
            ?? false;
    }

    private static Currency? First(ICatalogData catalog, CurrencyType type) =>
        catalog.Currencies.FirstOrDefault(description => description.Type == type)?.Currency;
}
