using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>
/// Gives players their first rating, keeps it within the catalog's bounds, and begins the leagues anew when the catalog says so.
/// </summary>
internal sealed class InitPlayerLeagueHook : TharnHandlerBase, IBeforeCommandExecuteHook
{
    public void Execute()
    {
        var (config, league) = (Catalog.Leagues, Profile.League);
        if (!league.InitAt.TryGetValue(out var initAt))
        {
            ResetPlayerRating(withPlayerNotification: false);
            return;
        }

        var bounded = config.GetBondedRating(league.Rating);
        if (bounded != league.Rating) league.ResetRating(initAt, bounded, false);

        if (config.ResetRatingAt.TryGetValue(out var resetAt) && resetAt.HasCome(Now) && resetAt >= initAt)
            ResetPlayerRating(withPlayerNotification: true);
    }

    /// <summary>The strength of the drop team tells where a player belongs.</summary>
    private void ResetPlayerRating(bool withPlayerNotification)
    {
        var gearScore = DropTeamVector.Create(Catalog, DropTeam).GearScore;
        Catalog.GearScoreGroups.GetGroup(gearScore).Just(group => Profile.League.ResetRating(
            Now, group.ResolveInitialLeagueRating(Player.Experiments.GetExperimentGroup), withPlayerNotification));
    }
}
