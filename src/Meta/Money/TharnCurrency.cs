namespace Tharn.Meta;

/// <summary>The currencies that the rules know by name. Besides them each creature has shards of its own.</summary>
public static class TharnCurrency
{
    public const string ShardSuffix = "_shard";

    public static readonly Currency Soft = Currency.ValueOf("soft");
    public static readonly Currency Hard = Currency.ValueOf("hard");
    public static readonly Currency GachaKey = Currency.ValueOf("gacha_key");

    /// <summary>Stands in catalog prices for a creature's own shard currency.</summary>
    public static readonly Currency ShardPlaceholder = Currency.ValueOf("shard");

    public static readonly IReadOnlyList<Currency> All = [Soft, Hard, GachaKey];
}

/// <summary>Paths that items of many kinds share.</summary>
public static class CommonAttributes
{
    public static readonly BundlePath RarityAttr = "rarity";
}
