using Tharn.Common;

namespace Client.Battle;

/// <summary>How a match has ended for the player's team.</summary>
public enum MatchResult
{
    Victory = 0,
    Defeat = 1,
    Draw = 2,
}

/// <summary>The words for the end of a match.</summary>
internal static class MatchResultExtensions
{
    /// <param name="winTeam">0 where nobody won.</param>
    public static MatchResult Of(uint allyTeam, uint winTeam) =>
        winTeam == 0 ? MatchResult.Draw : winTeam == allyTeam ? MatchResult.Victory : MatchResult.Defeat;

    public static string HeaderKey(this MatchResult result) => result switch
    {
        MatchResult.Victory => "postcombat.win.header",
        MatchResult.Defeat => "postcombat.lose.header",
        _ => "postcombat.draw.header",
    };

    /// <summary>Null where nothing can be said.</summary>
    public static string? DescriptionKey(this MatchResult result, MatchEndReason reason) => (result, reason) switch
    {
        (MatchResult.Draw, _) => "postcombat.draw.text",
        (_, MatchEndReason.Timeout) => "postcombat.timelimit.desc",
        (MatchResult.Defeat, MatchEndReason.Score) => "postcombat.enemy.win.pointslimit",
        (_, MatchEndReason.Score) => "postcombat.pointlimit.desc",
        (MatchResult.Victory, MatchEndReason.Elimination or MatchEndReason.SpawnTimeout) => "postcombat.enemydead.desc",
        (MatchResult.Defeat, MatchEndReason.Elimination or MatchEndReason.SpawnTimeout) => "postcombat.alliesdead.desc",
        _ => null,
    };

    /// <summary>Why each side has won or lost; null where nothing can be said.</summary>
    public static (string Ally, string Enemy)? SideKeys(this MatchResult result, MatchEndReason reason)
    {
        if (result == MatchResult.Draw) return ("postcombat.draw.pointscount", "postcombat.draw.pointscount");
        var (own, other) = result == MatchResult.Victory ? ("win", "lose") : ("lose", "win");
        var why = reason switch
        {
            MatchEndReason.Timeout => "pointscount",
            MatchEndReason.Score => "pointslimit",
            MatchEndReason.Elimination or MatchEndReason.SpawnTimeout => "lives",
            _ => null,
        };
        return why is null ? null : ($"postcombat.allies.{own}.{why}", $"postcombat.enemy.{other}.{why}");
    }
}
