using Session.Models;

namespace Client.Lobby;

/// <summary>Hears what the player has just been shown.</summary>
public interface IRewardShowHandler
{
    void OnEndShow(IApplicationModel applicationModel, RewardCollection rewards);
}

/// <summary>Shows what the player has got in a place of the lobby, one collection after the other.</summary>
public sealed class RewardContainerSequenceElement(IRewardContainer container, RewardPopupUpdater rewards, IRewardShowHandler? handler = null)
    : IPopupSequenceElement
{
    private RewardCollection? _currentReward;

    public bool TryShow(IApplicationModel applicationModel)
    {
        if (rewards.IsShown || !container.Rewards.TryDequeue(out _currentReward)) return false;
        rewards.ShowNewItems(
            _currentReward.Contents, _currentReward.HeaderKey ?? "", _currentReward.SubHeaderKey ?? "", disable3dViewOnClose: false,
            [.. _currentReward.HeaderLocalizationParams]);
        return true;
    }

    public void Update(IApplicationModel applicationModel, out bool keepShowing)
    {
        keepShowing = rewards.IsShown;
        if (!keepShowing) handler?.OnEndShow(applicationModel, _currentReward!);
    }
}
