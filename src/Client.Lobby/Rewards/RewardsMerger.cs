using Client.Screens;

namespace Client.Lobby;

public static class RewardsMerger
{
    /// <summary>Adds up what is the same, and puts all in the order in which rewards are shown.</summary>
    public static List<BaseRewardContent> Merge(IEnumerable<BaseRewardContent> rewards)
    {
        var result = new List<BaseRewardContent>();
        foreach (var reward in rewards)
        {
            if (result.Find(known => known.Equals(reward)) is { } same) same.Merge(reward);
            else result.Add(reward);
        }

        return [.. result.Order()];
    }
}
