using Nexarch.Domain.Model.Items;
using Session.Models;

namespace Client.Lobby;

/// <summary>Opens jokers among rewards for videos.</summary>
public sealed class JokersUpdater(IRewardPopup rewardPopup, VideoRewardUpdater videos, Refusals refusals, IMetaData metaData) : LobbyUpdater
{
    private bool _isAdAvailable = true;

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        if (!rewardPopup.IsShown) return false;
        // A network with a single video has none left while that runs.
        if (!videos.IsWatching && _isAdAvailable != videos.IsAvailable)
        {
            _isAdAvailable = videos.IsAvailable;
            if (!_isAdAvailable) rewardPopup.DisposeAllJokers();
        }

        if (rewardPopup.JokerClick.TryGet(out var id, out var placement))
            videos.Watch(placement, () => ReceiveJoker(id), rewardPopup.DisposeAllJokers);
        return false;
    }

    private async Task<bool> ReceiveJoker(int id)
    {
        var response = await metaData.ReceiveJoker(ItemId.ValueOf(id));
        if (!refusals.IsDone(response, isFree: true)) return false;
        if (MetaResponseParser.Parse(metaData, response.Events) is [var reward, ..]) rewardPopup.OpenJoker(id, reward);
        if (metaData.LatestPlayerSnapshot!.Jokers.FirstOrDefault()?.IsVideoAdLimitReached(metaData.MetaServerTime) ?? true)
            rewardPopup.DisposeAllJokers();
        return true;
    }
}
