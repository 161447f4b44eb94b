using Session.Models;
using Session.Preferences;
using Tharn.Common.Logger;

namespace Client.Lobby;

/// <summary>Where a player stands in the leagues, as the up bar shows it.</summary>
public static class LeagueStanding
{
    public static LeagueData Of(IMetaData metaData)
    {
        var league = metaData.LatestPlayerSnapshot!.Profile.League;
        var (group, rating) = (league.Group, league.Rating.Value);
        if (!metaData.Catalog.Leagues.Groups.GetNextGroup(group.Id).TryGetValue(out var next))
        {
            Log.Error("Can't find the next league");
            return default;
        }

        // The highest league has no way before it.
        var range = next.RatingLeftBound - group.RatingLeftBound;
        return new LeagueData(rating, range == 0 ? 1 : (rating - group.RatingLeftBound) / (float)range, group.Id.Value);
    }
}
