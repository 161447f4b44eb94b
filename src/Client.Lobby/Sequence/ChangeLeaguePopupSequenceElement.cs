using Session.Models;
using Session.Preferences;

namespace Client.Lobby;

/// <summary>
/// Celebrates a higher league. Whoever falls back and rises again hears of it only some matches later; a fall is not spoken of.
/// </summary>
public sealed class ChangeLeaguePopupSequenceElement(ILeagueChangePopup popup, IPrefsDataProvider preferences) : IPopupSequenceElement
{
    private IPlayerAccountData Account => preferences.AccountData!;

    public bool TryShow(IApplicationModel applicationModel)
    {
        var metaData = applicationModel.MetaData!;
        var (seen, now, leagues) = (Account.LeagueData, LeagueStanding.Of(metaData), metaData.Catalog.Leagues);
        var group = metaData.LatestPlayerSnapshot!.Profile.League.Group;
        if (seen.LeagueId != group.Id.Value && seen.Rating < group.RatingLeftBound && IsQuietOver(seen, leagues.QuietLeagueChangingCount)
            && seen.LeagueId is not null)
        {
            popup.SetData(group, LeagueChests.Of(metaData, group.Id));
            popup.Show();
        }

        if (seen != now) Account.LeagueData = now;
        return popup.IsShown;
    }

    public void Update(IApplicationModel applicationModel, out bool keepShowing)
    {
        if (popup.Close.TryGet())
        {
            popup.Hide();
            var (leagues, group) = (applicationModel.MetaData!.Catalog.Leagues,
                applicationModel.MetaData.LatestPlayerSnapshot!.Profile.League.Group);
            Account.ChangingLeagueData = new(Account.MatchCount,
                leagues.Groups.GetPreviousGroup(group.Id).Map(previous => previous.Id.Value).GetOrElse(null));
        }

        keepShowing = popup.IsShown;
    }

    private bool IsQuietOver(LeagueData seen, int matches)
    {
        var change = Account.ChangingLeagueData;
        return seen.LeagueId != change.PreviousLeagueId || Account.MatchCount - change.LeagueChangeMatchCount >= matches;
    }
}
