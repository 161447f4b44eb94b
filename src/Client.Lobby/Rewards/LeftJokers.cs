using Client.Screens;
using Client.VideoAds;
using Session.Models;

namespace Client.Lobby;

/// <summary>
/// Jokers that still lay closed before the player when the place changed without him, as when his squad goes into battle. The lobby shows
/// them once more. One for a client.
/// </summary>
public sealed class LeftJokers
{
    private readonly HashSet<int> _ids = [];

    public void Add(IEnumerable<BaseRewardContent> rewards) =>
        _ids.UnionWith(rewards.OfType<JokerRewardContent>().Select(static joker => joker.ItemId));

    /// <summary>Those that can still be opened. It gives them once.</summary>
    public IReadOnlyList<BaseRewardContent> Take(IMetaData metaData, IVideoAdsProvider videos)
    {
        if (_ids.Count == 0) return [];
        List<BaseRewardContent> left =
        [
            .. from joker in metaData.LatestPlayerSnapshot!.Jokers
               where _ids.Contains(joker.Id.Value) && videos.IsAvailable && !joker.IsVideoAdLimitReached(metaData.MetaServerTime)
               select JokerRewardContent.Create(joker),
        ];
        _ids.Clear();
        return left;
    }
}
