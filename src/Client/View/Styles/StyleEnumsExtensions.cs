using Client.Texts;
using Tharn.Meta;

namespace Client.View;

/// <summary>The numbers of the looks for ranks and rarities. Creature cards count from 0, reward cells from 1.</summary>
public static class StyleEnumsExtensions
{
    public static int RankToStyle(TharnRank rank) => (int)rank;

    public static int RankToRankRewardStyle(TharnRank rank) => (int)rank + 1;

    public static int RarityToRarityRewardStyle(Rarity rarity) => (int)rarity + 1;
}
