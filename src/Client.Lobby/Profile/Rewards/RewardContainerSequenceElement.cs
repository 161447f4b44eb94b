using Client.Screens;
using Session.Models;

namespace Client.Lobby;

/// <summary>Hears what the player has just been shown.</summary>
public interface IRewardShowHandler
{
    void OnEndShow(IApplicationModel applicationModel, RewardCollection rewards);
}

/// <summary>Shows what the player has got in a place of the lobby, one collection after the other.</summary>
public sealed class RewardContainerSequenceElement(
    IRewardContainer container, IRewardPopup popup, ICommonTooltipPopup tooltips, IRewardShowHandler? handler = null) : IPopupSequenceElement
{
    private RewardCollection? _currentReward;

    public bool TryShow(IApplicationModel applicationModel)
    {
        if (popup.IsShown || !container.Rewards.TryDequeue(out _currentReward)) return false;
        if (_currentReward.Contents is [TharnRewardContent { IsBuyUnlock: false } tharn])
        {
            popup.SetTharnReward(tharn.TharnDbId, _currentReward.SubHeaderKey ?? "");
        }
        else
        {
            popup.SetItemRewards(
                _currentReward.Contents, tooltips, _currentReward.HeaderKey ?? "", _currentReward.SubHeaderKey ?? "", true,
                [.. _currentReward.HeaderLocalizationParams]);
        }

        popup.SetCloseButton(fullClose: true);
        popup.Show();
        return true;
    }

    public void Update(IApplicationModel applicationModel, out bool keepShowing)
    {
        if (popup.Close.TryGet()) popup.StartCloseAnimation();
        keepShowing = popup.IsShown && !popup.NeedHideWindow;
        if (keepShowing) return;
        popup.NeedHideWindow = false;
        popup.Hide();
        handler?.OnEndShow(applicationModel, _currentReward!);
    }
}
