using Client.Screens;
using Client.VideoAds;
using Session.Models;

namespace Client.Lobby;

/// <summary>
/// What the player could not see to its end because the place changed without him, as when his squad goes into battle: jokers that still
/// lay closed before him, and all that came too late to be shown there. The lobby shows it. One for a client.
/// </summary>
public sealed class LeftRewards
{
    private readonly HashSet<int> _jokers = [];
    private readonly List<BaseRewardContent> _unseen = [];

    /// <param name="wereSeen">Only the jokers among them still have something to tell.</param>
    public void Add(IReadOnlyList<BaseRewardContent> rewards, bool wereSeen)
    {
        _jokers.UnionWith(rewards.OfType<JokerRewardContent>().Select(static joker => joker.ItemId));
        if (!wereSeen) _unseen.AddRange(rewards.Where(static reward => reward is not JokerRewardContent));
    }

    /// <summary>With those jokers that can still be opened. It gives them once.</summary>
    public IReadOnlyList<BaseRewardContent> Take(IMetaData metaData, IVideoAdsProvider videos)
    {
        if (_jokers.Count + _unseen.Count == 0) return [];
        List<BaseRewardContent> left =
        [
            .. _unseen,
            .. from joker in metaData.LatestPlayerSnapshot!.Jokers
               where _jokers.Contains(joker.Id.Value) && videos.IsAvailable && !joker.IsVideoAdLimitReached(metaData.MetaServerTime)
               select JokerRewardContent.Create(joker),
        ];
        _jokers.Clear();
        _unseen.Clear();
        return left;
    }
}
