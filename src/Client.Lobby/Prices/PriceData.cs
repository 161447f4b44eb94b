using Client.Texts;
using Nexarch.Common;
using Nexarch.Domain.Model;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Client.Lobby;

public enum CurrencyType
{
    Unknown = 0,
    Soft = 1,
    Hard = 2,
    Shard = 3,
}

/// <summary>What a player may pay instead for what he lacks.</summary>
public readonly record struct PriceConversionData(Currency SubstituteCurrency, int SubstitutePrice);

/// <summary>A price beside what the player had of its currency when it was made.</summary>
/// <param name="CurrencyRarity">Of shards; common for money.</param>
public readonly record struct PriceData(int Price, int Wallet, CurrencyType CurrencyType, Rarity CurrencyRarity, Currency Currency)
{
    public PriceData(Price price, int wallet, CurrencyType type, Rarity currencyRarity)
        : this(price.Amount, wallet, type, currencyRarity, price.Currency)
    {
    }

    public bool IsAffordable => Wallet >= Price;

    public int MissingFunds => IsAffordable ? 0 : Price - Wallet;

    /// <summary>What battles have already paid of it.</summary>
    public int PaidByBattles { get; init; }

    /// <summary>Only where the player can cover what he lacks of the soft currency with the hard one.</summary>
    public PriceConversionData? PriceConversion { get; init; }

    /// <summary>Null for a price in anything but the two currencies.</summary>
    public static PriceData? FromMoney(TharnWallet wallet, Price price)
    {
        if (price.Currency is null) return null;
        if (price.Currency == TharnCurrency.Hard) return new PriceData(price, wallet.Hard, CurrencyType.Hard, Rarity.Common);
        if (price.Currency != TharnCurrency.Soft)
        {
            Log.Error("Currency is not supported: " + price.Currency.Name);
            return null;
        }

        var data = new PriceData(price, wallet.Soft, CurrencyType.Soft, Rarity.Common);
        return data with { PriceConversion = FindConversion(wallet, data.MissingFunds) };
    }

    public static PriceData? FromMoney(TharnWallet wallet, Option<Price> moneyPrice) =>
        moneyPrice.TryGetValue(out var price) ? FromMoney(wallet, price) : null;

    /// <summary>What the player has beside what it costs, as in "34 / 60".</summary>
    public string ToProgress() => $"{NumericFormatExtension.Format(Wallet)} / {NumericFormatExtension.Format(Price)}";

    public static PriceData FromShards(TharnWallet wallet, int price, Currency shardCurrency, Rarity shardRarity) =>
        new(price, wallet[shardCurrency], CurrencyType.Shard, shardRarity, shardCurrency);

    private static PriceConversionData? FindConversion(TharnWallet wallet, int missing) =>
        missing > 0 && wallet.Converter.CanConvert(TharnCurrency.Hard, TharnCurrency.Soft, missing)
            ? new(TharnCurrency.Hard, wallet.Converter.GetRequiredSourceCurrency(TharnCurrency.Hard, TharnCurrency.Soft, missing).Value)
            : null;
}
