using Session.Models;

namespace Client.Lobby;

/// <summary>Hears what the player has just been shown.</summary>
public interface IRewardShowHandler
{
    void OnEndShow(IApplicationModel applicationModel, RewardCollection rewards);
}

/// <summary>Shows what the player has got in a place of the lobby, one collection after the other.</summary>
public sealed class RewardContainerSequenceElement(
    IRewardContainer container, RewardPopupUpdater popup, Place place, IRewardShowHandler? handler = null) : IPopupSequenceElement
{
    private RewardCollection? _currentReward;

    public bool TryShow(IApplicationModel applicationModel)
    {
        if (popup.IsShown || !container.Rewards.TryDequeue(out _currentReward)) return false;
        popup.ShowNewItems(
            _currentReward.Contents, _currentReward.HeaderKey ?? "", _currentReward.SubHeaderKey ?? "",
            disable3dViewOnClose: !place.HasStage,
            [.. _currentReward.HeaderLocalizationParams]);
        return true;
    }

    public void Update(IApplicationModel applicationModel, out bool keepShowing)
    {
        keepShowing = popup.IsShown;
        if (!keepShowing) handler?.OnEndShow(applicationModel, _currentReward!);
    }
}
