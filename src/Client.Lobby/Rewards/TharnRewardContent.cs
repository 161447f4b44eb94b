using Client.Screens;
using Client.Texts;

namespace Client.Lobby;

/// <summary>A whole creature. An id of a part that it does not have is the largest number there is.</summary>
public class TharnRewardContent : BaseRewardContent, IItemRewardContent
{
    public string BlueprintId { get; set; } = "";

    public int ItemId { get; set; }

    public bool IsTharnBought;

    /// <summary>The player gets the right to buy it.</summary>
    public bool IsBuyUnlock;

    /// <summary>What the creature's records in the catalog begin with.</summary>
    public string TharnMetaId = "";
    public int TharnDbId;
    public int ArmorDbId = int.MaxValue;
    public int ScopeDbId = int.MaxValue;
    public int AmmoDbId = int.MaxValue;
    public int BarrelDbId = int.MaxValue;
    public int AbilityDbId = int.MaxValue;
    public int Size;
    public int Level;
    public int MaxLevel;

    /// <summary>Level, rank and power are those of one level.</summary>
    public bool WithLevel;
    public TharnRank Rank;
    public TharnRank MaxRank;
    public int Power;
    public int Dps;
    public int Health;
    public int FactionHp;
    public int FactionDMG;

    protected override int KindOrder => 3;

    protected override bool IsSameThing(BaseRewardContent other) => ((TharnRewardContent)other).TharnMetaId == TharnMetaId;
}
