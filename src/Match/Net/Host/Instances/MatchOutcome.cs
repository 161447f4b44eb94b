using System.Text.Json;
using System.Text.Json.Serialization;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net;

/// <summary>How a match went, as every process that took part reports it.</summary>
/// <param name="Winner">0 for nobody, else the first or the second team.</param>
/// <param name="Score">Of the first and the second team.</param>
/// <param name="Ticks">Until the end, however much later somebody reads it.</param>
public sealed record MatchOutcome(int Winner, string Reason, float[] Score, uint Kills, uint Captures, int Ticks)
{
    private static readonly JsonSerializerOptions Layout = new()
    {
        WriteIndented = true, PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
    };

    public double Seconds { get; init; }

    /// <summary>Processor time of the ticks, where the match ran in this process.</summary>
    public double? TickMeanMs { get; init; }

    public double? TickMaxMs { get; init; }

    public int Errors { get; init; }

    public static MatchOutcome Read(GameState gs)
    {
        var world = gs.WorldState;
        var match = world.Match[SingletonUtils.EntityId]!;
        uint kills = 0, captures = 0;
        foreach (var statistic in world.AvatarStatistic.Values)
        {
            kills += statistic.Kills;
            captures += statistic.CapturedTowers;
        }

        var score = new float[world.TeamScore.Count];
        for (var i = 0; i < score.Length; i++) score[i] = world.TeamScore.CmpAt(i).Score;
        return new MatchOutcome(
            world.TeamScore.Ids.IndexOf(match.WinnerTeamId) + 1, match.EndReason.ToString(), score, kills, captures, CountTicks(gs));
    }

    private static int CountTicks(GameState gs) => SingletonUtils.MatchEnded(gs)
        ? gs.WorldState.Match[SingletonUtils.EntityId]!.StateTimeout - gs.RuleBook.Match[SingletonUtils.EntityId]!.PostCombatDurationTicks
        : gs.Time;

    public void Write(string path) => File.WriteAllText(path, JsonSerializer.Serialize(this, Layout) + "\n");
}
