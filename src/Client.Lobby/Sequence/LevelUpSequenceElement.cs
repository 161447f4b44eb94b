using Client.Screens;
using Session.Models;

namespace Client.Lobby;

/// <summary>Brings the player to the account level that he has reached, and shows it.</summary>
public sealed class LevelUpSequenceElement(IPlayerLevelUpPopup popup, BusySpinner spinner, EarnedRewards rewards) : IPopupSequenceElement
{
    private Task? _request;
    private bool _hasFailed;

    public bool TryShow(IApplicationModel applicationModel)
    {
        var metaData = applicationModel.MetaData!;
        // What was refused once is asked for again when the player comes back to the lobby.
        if (_hasFailed || !metaData.LatestPlayerSnapshot!.Profile.Progression.TryGetValue(out var progression)
            || progression.CurrentLevel == progression.ActualLevel)
        {
            return false;
        }

        _request = Actualize(metaData, progression.CurrentLevel, progression.ActualLevel);
        return true;
    }

    public void Update(IApplicationModel applicationModel, out bool keepShowing)
    {
        if (popup.Close.TryGet()) popup.Hide();
        keepShowing = popup.IsShown || _request is { IsCompleted: false };
    }

    private async Task Actualize(IMetaData metaData, int before, int level)
    {
        // Until there is an answer, so that an error is not met again in every frame.
        _hasFailed = true;
        var (experiments, unlocked) = (metaData.LatestPlayerSnapshot!.Experiments, new List<BaseRewardContent>());
        // One battle may lead over several levels.
        for (var reached = before + 1; reached <= level; reached++)
            unlocked.AddRange(RewardsHelper.CollectRewardsOnPlayerLevelUp(metaData, experiments, reached));
        // The player has reached it already. Until the answer comes from afar, the lobby would stand there bright.
        popup.SetLevel(level);
        popup.Show();
        using var wait = spinner.Show();
        var response = await metaData.ActualizeCurrentLevel();
        _hasFailed = !response.IsSuccess;
        if (_hasFailed)
        {
            popup.Hide();
            return;
        }

        rewards.Add(metaData, response);
        rewards.Contents.AddRange(unlocked);
    }
}
