namespace Tharn.Meta;

/// <summary>Reads what the next level of a creature costs. An amount and its currency come together or not at all.</summary>
internal static class TharnUpgradePrices
{
    public static Validated<Option<Price>> GetUpgradePrice(ItemBlueprint level, Currency shardCurrency) =>
        Read(level, "price", "currency", currency => GetUpgradePriceCurrency(level, currency, shardCurrency));

    public static Validated<Option<Price>> GetUpgradePriceFixed(ItemBlueprint level, Currency shardCurrency) =>
        Read(level, "price_fixed", "currency", currency => GetUpgradePriceCurrency(level, currency, shardCurrency));

    public static Validated<Option<Price>> GetUpgradeShardsPriceFixed(ItemBlueprint level) =>
        Read(level, "shards_price_fixed", "shard_currency", Validated.Success);

    /// <summary>A creature's upgrades cost the game's currencies or its own shards, which a placeholder may name.</summary>
    private static Validated<Currency> GetUpgradePriceCurrency(ItemBlueprint level, Currency currency, Currency shardCurrency) =>
        currency == TharnCurrency.ShardPlaceholder || currency == shardCurrency ? Validated.Success(shardCurrency)
        : TharnCurrency.All.Contains(currency) ? Validated.Success(currency)
        : Validated.Fail<Currency>(
            "attr/upgrade/(price_fixed|currency)",
            $"Configuration inconsistency was found. Unexpected currency '{currency}'. Tharn blueprint id is '{level.Id}'.");

    private static Validated<Option<Price>> Read(
        ItemBlueprint level, string amountName, string currencyName, Func<Currency, Validated<Currency>> resolve) =>
        Validated.From(
            Validate.ShouldHasOptIntAttr(level, $"upgrade/{amountName}"),
            Validate.ShouldHasOptStringAttr(level, $"upgrade/{currencyName}"),
            (amount, currency) => (Amount: amount, Currency: currency)).FlatMap(found =>
            found.Amount.IsExists != found.Currency.IsExists
                ? Validated.Fail<Option<Price>>(
                    $"attr/upgrade/({amountName}|{currencyName})",
                    "Configuration inconsistency was found. Tharn balance blueprint should have or have not both "
                    + $"'upgrade/{amountName}' and 'upgrade/{currencyName}'. Tharn blueprint id is '{level.Id}'.",
                    level)
                : found.Currency.TryGetValue(out var currency)
                    ? resolve(Currency.ValueOf(currency)).Map(resolved => Option.Some(new Price(found.Amount.Value, resolved)))
                    : Validated.Success(Option.None<Price>()));
}
