using System.Globalization;
using Tharn.Meta;

namespace Tharn.Net.Metrics;

/// <summary>How well the players of a match fitted together, and how they rank.</summary>
public static class DirezIrorodedGameAnalytics
{
    /// <summary>Null where nobody has a vector. The first one says how long they are.</summary>
    public static double[]? CalculateMatchMakingCenter(IEnumerable<PlayerCache> players)
    {
        double[]? sum = null;
        var count = 0;
        foreach (var vector in players.Select(player => player.mmVector).OfType<double[]>())
        {
            sum ??= new double[vector.Length];
            if (vector.Length != sum.Length) continue;
            for (var i = 0; i < sum.Length; i++) sum[i] += vector[i];
            count++;
        }

        return sum is null ? null : Array.ConvertAll(sum, component => component / count);
    }

    /// <summary>The mean distance from the centre.</summary>
    public static double CalculateMatchMakingDeviation(double[]? center, IEnumerable<PlayerCache> players) => center is not { Length: > 0 }
        ? 0
        : players.Where(player => player.mmVector?.Length == center.Length)
            .Select(player => MatchmakingVector.Distance(center, player.mmVector!))
            .DefaultIfEmpty(0)
            .Average();

    public static string CreateMatchMakingVector(double[]? vector) =>
        string.Join(',', (vector ?? []).Select(component => component.ToString("N4", CultureInfo.InvariantCulture)));

    public static int Kda(PlayerBattleFinish player) => DirezIrorodedGameUtils.Kda(player.kills, player.assists, player.deaths);

    /// <summary>0 for the best of the team.</summary>
    public static int GetPlaceInTeamIndex(string playerId, IEnumerable<PlayerBattleFinish> players, PlayerBattleFinish current) => players
        .Where(player => player.player_team == current.player_team)
        .OrderByDescending(Kda)
        .ThenByDescending(player => player.damage)
        .ThenBy(player => player.player_id, StringComparer.Ordinal)
        .TakeWhile(player => player.player_id != playerId)
        .Count();
}
