using Nexarch.Domain.Model.Players;
using PlayerStatistics = Tharn.Meta.DirezIrorodedGameStatistics.PlayerStatistics;

namespace Tharn.Meta;

/// <summary>What follows from a match's statistics: who won, and who was how good.</summary>
public static class DirezIrorodedGameUtils
{
    public static PlayerGameResult GetPlayerGameResult(string? winnerTeam, PlayerStatistics player) =>
        string.IsNullOrWhiteSpace(winnerTeam) ? PlayerGameResult.Draw
        : player.Team == winnerTeam ? PlayerGameResult.Win
        : PlayerGameResult.Loose;

    /// <summary>0 for the best of the team.</summary>
    public static int GetPlaceInTeamIndex(PlayerId playerId, DirezIrorodedGameStatistics statistics, PlayerStatistics currentPlayer) =>
        BestFirst(statistics.Players!.Where(player => player.Team == currentPlayer.Team))
            .TakeWhile(player => new PlayerId(player.PlayerId!) != playerId)
            .Count();

    /// <summary>By their score, then by the damage that they did to creatures.</summary>
    public static IEnumerable<PlayerStatistics> BestFirst(IEnumerable<PlayerStatistics> players) => players
        .OrderByDescending(Kda)
        .ThenByDescending(player => player.DamageToTharn)
        .ThenBy(player => player.PlayerId, StringComparer.Ordinal);

    public static int Kda(PlayerStatistics statistics) => Kda(statistics.KillsCount, statistics.AssistsCount, statistics.DeathsCount);

    /// <summary>What rounding does to the steps is part of the score.</summary>
    public static int Kda(int kills, int assists, int deaths)
    {
        var score = assists * 0.5;
        score += kills;
        score += deaths * -0.01;
        return (int)(score * 100.0);
    }
}
