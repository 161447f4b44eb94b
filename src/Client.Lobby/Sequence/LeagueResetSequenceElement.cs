using Session.Models;

namespace Client.Lobby;

/// <summary>Tells that a season of the leagues is over, and gets what the player has earned in it.</summary>
public sealed class LeagueResetSequenceElement(ILeagueResetPopup popup, BusySpinner spinner, EarnedRewards rewards) : IPopupSequenceElement
{
    private Task<MetaResponse>? _request;

    public bool TryShow(IApplicationModel applicationModel)
    {
        // What was refused once is asked for again when the player comes back to the lobby.
        if (_request is not null
            || applicationModel.MetaData!.LatestPlayerSnapshot!.Profile.League is not { ResetRatingFlag: true } league)
        {
            return false;
        }
        popup.Show(league.Group.Id.Value, league.Rating.Value);
        return true;
    }

    public void Update(IApplicationModel applicationModel, out bool keepShowing)
    {
        var metaData = applicationModel.MetaData!;
        if (popup.Close.TryGet())
        {
            popup.Hide();
            _request = Ask(metaData);
        }

        keepShowing = popup.IsShown || _request is { IsCompleted: false };
        if (!keepShowing && _request is { Result: { IsSuccess: true } response }) rewards.Add(metaData, response);
    }

    private async Task<MetaResponse> Ask(IMetaData metaData)
    {
        using var wait = spinner.Show();
        return await metaData.ReceiveLeagueResetRewards();
    }
}
