using Client.Screens;
using Client.VideoAds;
using Session.Models;

namespace Client.Lobby;

/// <summary>
/// What the things that were due have brought. <see cref="NonClassifiedRewardPopupSequenceElement"/> shows it all at once.
/// </summary>
public sealed class EarnedRewards
{
    public List<BaseRewardContent> Contents { get; } = [];

    /// <summary>All that the command has given.</summary>
    public void Add(IMetaData metaData, MetaResponse response) =>
        Contents.AddRange(MetaResponseParser.Parse(metaData, response.Events) ?? []);
}

/// <summary>Shows what the elements behind it have earned the player, and what he could not see elsewhere.</summary>
public sealed class NonClassifiedRewardPopupSequenceElement(
    EarnedRewards rewards, RewardPopupUpdater popup, LeftRewards leftRewards, IVideoAdsProvider videos) : IPopupSequenceElement
{
    public bool TryShow(IApplicationModel applicationModel)
    {
        rewards.Contents.AddRange(leftRewards.Take(applicationModel.MetaData!, videos));
        if (rewards.Contents.Count == 0) return false;
        popup.ShowNewItems(rewards.Contents, RewardCollection.Congratulation, RewardCollection.YourReward, disable3dViewOnClose: true);
        return true;
    }

    public void Update(IApplicationModel applicationModel, out bool keepShowing)
    {
        keepShowing = popup.IsShown;
        if (!keepShowing) rewards.Contents.Clear();
    }
}
