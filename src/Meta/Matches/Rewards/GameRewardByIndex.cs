/*
 * Looks up a reward by index in one of three arrays, one for each result. CreateFrom turns
 * separate lists of amounts into such arrays and fills their gaps, so that all three come out
 * equally long, as the constructor demands. GetRewardByIndex then picks the array by result and
 * falls back to the default reward past its end.
 */
namespace Tharn.Meta;

/// <summary>Rewards for places or results, from 0 on; a win, a loss and a draw may pay differently for the same place.</summary>
public sealed class GameRewardByIndex
{
    private readonly GameReward[] _win;
    private readonly GameReward[] _loose;
    private readonly GameReward[] _draw;

    public GameRewardByIndex(GameReward defaultReward, GameReward[] win, GameReward[] loose, GameReward[] draw)
    {
        // Count reports the length of the win array for all three, which holds only while they are
        // equal.
        Ensure.That(win.Length == loose.Length && loose.Length == draw.Length, "Rewards for win/loose/draw must have the same length");
        (DefaultReward, _win, _loose, _draw) = (defaultReward, win, loose, draw);
    }

    /// <summary>Paid past the end.</summary>
    public GameReward DefaultReward { get; }

    public int Count => _win.Length;

    public static GameRewardByIndex CreateFrom(
        GameReward defaultReward, GameResultRewards win, GameResultRewards loose, GameResultRewards draw)
    {
        // The longest of all the lists sets the length, so no listed amount is cut off. With soft
        // [100, 50] and hard [5], index 1 pays 50 soft and the default reward's hard amount.
        var length = Math.Max(win.Length, Math.Max(loose.Length, draw.Length));
        return new GameRewardByIndex(defaultReward, Rewards(win), Rewards(loose), Rewards(draw));

        GameReward[] Rewards(GameResultRewards amounts) =>
        [
            .. Enumerable.Range(0, length).Select(index => new GameReward(
                Amount(amounts.Rating, index, defaultReward.RatingImpact.Value),
                Amount(amounts.Soft, index, MoneyUtils.Soft(defaultReward.Money)),
                Amount(amounts.Hard, index, MoneyUtils.Hard(defaultReward.Money)),
                Amount(amounts.GachaKey, index, MoneyUtils.GachaKey(defaultReward.Money)))),
        ];

        static int Amount(int[] amounts, int index, int defaultValue) => index < amounts.Length ? amounts[index] : defaultValue;
    }

    /// <summary>
    /// Whatever is neither a win nor a loss is paid as a draw. An index equal to Count already gets
    /// the default, but a negative one throws, so callers must count from 0.
    /// </summary>
    public GameReward GetRewardByIndex(int index, PlayerGameResult result)
    {
        var rewards = result == PlayerGameResult.Win ? _win : result == PlayerGameResult.Loose ? _loose : _draw;
        return index < rewards.Length ? rewards[index] : DefaultReward;
    }

    /// <summary>The amounts of one result as the catalog lists them: the n-th number is for index n.</summary>
    public sealed record GameResultRewards(int[] Soft, int[] Hard, int[] GachaKey, int[] Rating)
    {
        public int Length => Math.Max(Math.Max(Soft.Length, Hard.Length), Math.Max(GachaKey.Length, Rating.Length));
    }
}
