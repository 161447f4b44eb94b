using Client.Screens;
using Nexarch.Domain.Model;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Strands of one creature.</summary>
public abstract class BaseTharnShardRewardContent : BaseRewardContent
{
    public Currency? ShardCurrency;
    public Rarity ShardRarity;

    /// <summary>Null where the catalog has no such creature.</summary>
    public TharnBlueprint? TharnBlueprint;

    /// <summary>The creature's place in the showcase.</summary>
    public int TharnOrder;
    public int TharnDbId;

    /// <summary>How many the player has.</summary>
    public int OwnedCount;

    protected override int KindOrder => 6;

    protected override bool IsSameThing(BaseRewardContent other) => ((BaseTharnShardRewardContent)other).TharnDbId == TharnDbId;

    protected void SetShard(IMetaData metaData, Shard shard)
    {
        (ShardCurrency, ShardRarity, TharnDbId) = (shard.Currency, shard.Rarity, shard.TharnDbId);
        OwnedCount = metaData.LatestPlayerSnapshot?.Wallet[shard.Currency] ?? 0;
        TharnBlueprint = metaData.Catalog.Tharns.FirstOrDefault(tharn => tharn.Id == shard.TharnBlueprintId);
        TharnOrder = TharnBlueprint?.ShowcaseOrder.GetOrElse(int.MaxValue) ?? 0;
    }

    /// <summary>The rarest first, then as in the showcase.</summary>
    protected override int CompareWithinKind(BaseRewardContent other)
    {
        var shards = (BaseTharnShardRewardContent)other;
        return (shards.ShardRarity, TharnOrder).CompareTo((ShardRarity, shards.TharnOrder));
    }
}

public sealed class TharnShardRewardContent : BaseTharnShardRewardContent
{
    public int Value;

    public static TharnShardRewardContent Create(IMetaData metaData, Shard shard, int value)
    {
        var content = new TharnShardRewardContent { Value = value };
        content.SetShard(metaData, shard);
        return content;
    }

    /// <param name="price">What something costs in strands.</param>
    public static TharnShardRewardContent Create(int tharnDbId, PriceData price) => new()
    {
        TharnDbId = tharnDbId, ShardRarity = price.CurrencyRarity, Value = price.Price, OwnedCount = price.Wallet,
        ShardCurrency = price.Currency,
    };

    public override void Merge(BaseRewardContent other)
    {
        if (Equals(other)) Value += ((TharnShardRewardContent)other).Value;
    }
}

/// <summary>A random amount.</summary>
public class TharnShardRangeRewardContent : BaseTharnShardRewardContent
{
    public int MinValue;
    public int MaxValue;

    public static TharnShardRangeRewardContent Create(IMetaData metaData, Shard shard, int minValue, int maxValue)
    {
        var content = new TharnShardRangeRewardContent { MinValue = minValue, MaxValue = maxValue };
        content.SetShard(metaData, shard);
        return content;
    }

    public override void Merge(BaseRewardContent other)
    {
        if (!Equals(other)) return;
        var range = (TharnShardRangeRewardContent)other;
        (MinValue, MaxValue) = (Math.Min(MinValue, range.MinValue), Math.Max(MaxValue, range.MaxValue));
    }
}
