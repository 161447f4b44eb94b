using Client.Screens;
using Nexarch.Domain.Model;
using Tharn.Meta.Model;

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
}

public sealed class TharnShardRewardContent : BaseTharnShardRewardContent
{
    public int Value;
}

/// <summary>A random amount.</summary>
public class TharnShardRangeRewardContent : BaseTharnShardRewardContent
{
    public int MinValue;
    public int MaxValue;
}
