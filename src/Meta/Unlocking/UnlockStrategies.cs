namespace Tharn.Meta;

/// <summary>Reads from a blueprint how a thing of its kind is unlocked.</summary>
public static class UnlockStrategies
{
    public static readonly BundlePath RequiredTharnLevelAttr = "required_tharn_level";

    /// <summary>The strategies of a blueprint, whose attributes may stand under a prefix; none if the thing opens by itself.</summary>
    public static IUnlockStrategy<T>[] Collect<T>(ICatalog catalog, ItemBlueprint blueprint, BundlePath? attributePrefix = null)
        where T : Entity<T>
    {
        var attributes = blueprint.Attributes;
        var strategies = new List<IUnlockStrategy<T>>();
        var requiredPlayerLevel = RequiredPlayerLevel.From(attributes, attributePrefix);
        if (!requiredPlayerLevel.IsEmpty)
            strategies.Add(new PlayerLevelUnlockStrategy<T>(requiredPlayerLevel, Path("unlocked/player_level")));

        var tharnLevel = attributes.GetIntOptional(Path(RequiredTharnLevelAttr));
        if (tharnLevel.IsExists || (tharnLevel = attributes.GetIntOptional(Path("open_tharn_level"))).IsExists)
            strategies.Add(new TharnLevelUnlockStrategy<T>(tharnLevel.Value, Path("unlocked/tharn_level")));

        BundlePath payment = Path("unlocked/payment"), shards = Path("unlocked/shards");
        if (attributes.GetInt(Path("unlock_price_amount"), 0) is > 0 and var amount
            && attributes.GetStringOptional(Path("unlock_price_currency")).TryGetValue(out var currency))
        {
            var price = PriceResolver.Create(
                catalog, blueprint, Option.Some(new Price(amount, Currency.ValueOf(currency))), attributes, Path("unlock_price")).Value;
            strategies.Add(new PaymentUnlockStrategy<T>(price, payment, [payment, shards]));
        }

        if (attributes.GetIntOptional(Path("unlock_shards_amount")).TryGetValue(out var shardsCount))
            strategies.Add(new ShardsUnlockStrategy<T>(shardsCount, shards, [payment, shards]));

        return [.. strategies];

        BundlePath Path(BundlePath key) => attributePrefix is null ? key : attributePrefix + key;
    }

    /// <summary>The name by which a client asks to unlock for money.</summary>
    public static string NameOfPaymentStrategyFor() => typeof(PaymentUnlockStrategy<>).Name;

    /// <summary>The name by which a client asks to unlock for shards.</summary>
    public static string NameOfShardsStrategyFor() => typeof(ShardsUnlockStrategy<>).Name;
}
