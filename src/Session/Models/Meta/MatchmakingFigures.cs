using System.Globalization;
using Nexarch.Common;
using Tharn.Meta;

namespace Session.Models;

/// <summary>By what the matchmaker compares a player with others.</summary>
/// <param name="MatchmakingRating">The vector's components with commas between them.</param>
public sealed record MatchmakingFigures(
    string MatchmakingRating, double WinRate, double WinrateWeight, double DropTeamScore, string LeagueId, int LeagueRating)
{
    /// <summary>Null while there is no player.</summary>
    public static MatchmakingFigures? Of(IMetaData meta)
    {
        if (meta.LatestPlayerSnapshot is not { } player) return null;
        var gearScore = new GearScore(DropTeamVector.Create(meta.Catalog, player.DropTeam).GearScore);
        var league = player.Profile.League;
        var config = meta.Catalog.MatchingConfig(gearScore, league.Rating);
        var winRate = player.Profile.WinHistory.WinRate.GetOrElse(config.DefaultWinRate);
        var vector = MatchmakingVector.Create(config, gearScore, Option.Some(winRate));
        return new MatchmakingFigures(
            string.Join(",", vector.Components.Select(component => component.ToString(CultureInfo.InvariantCulture))),
            winRate.Value, config.WinRateMatchmakingVectorK, gearScore.Value, league.Group.Id.Value, league.Rating.Value);
    }
}
