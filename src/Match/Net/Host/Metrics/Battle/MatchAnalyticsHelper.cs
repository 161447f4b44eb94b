using Tharn.Common.RuleBook;
using Tharn.Meta;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net.Metrics;

/// <summary>Reads from a match what analytics tell of its teams. A team is its entity in the world state.</summary>
public static class MatchAnalyticsHelper
{
    private const int TicksPerInterval = 60 * GameState.Hz;

    public static int ToSeconds(int ticks) => (int)(ticks * GameState.TickDurationSec);

    /// <summary>The minute of combat that runs, from 1; 0 while there is none.</summary>
    public static int GetCurrentIntervalIndex(GameState gs) => gs.WorldState.Match[SingletonUtils.EntityId]!.StateId == MatchState.Combat
        ? (int)MathF.Ceiling(
            (gs.Time - gs.RuleBook.Match[SingletonUtils.EntityId]!.MaxCombatPreparationDurationTicks) / (float)TicksPerInterval)
        : 0;

    public static int GetTeamScore(uint team, GameState gs) => (int)MathF.Floor(gs.WorldState.TeamScore[team]?.Score ?? 0);

    public static string GetTeamBeacons(uint team, GameState gs)
    {
        var tags = new List<char>();
        foreach (var (_, tower) in gs.WorldState.CaptureTower)
        {
            // While somebody takes a tower it already has his team.
            if (tower.State != CapturePointState.Captured || tower.CaptureTeamId != team) continue;
            if (gs.RuleBook.CaptureTower[tower.RulebookId] is { } rules) tags.Add((char)rules.Tag);
        }

        return string.Join('_', tags);
    }

    public static int GetTeamBotsCount(uint team, GameState gs)
    {
        var count = 0;
        foreach (var (id, client) in gs.WorldState.Client)
        {
            if (client.IsBotOwner && gs.WorldState.TeamRef[id]?.TeamId == team) count++;
        }

        return count;
    }

    public static string GetTeamTharnAlive(uint team, GameState gs) => GetTharnAlive(gs, other => other == team);

    public static string GetOtherTeamTharnAlive(uint team, GameState gs) => GetTharnAlive(gs, other => other != team);

    public static int GetTeamLivesRemaining(uint team, GameState gs)
    {
        var lives = 0;
        foreach (var (id, _) in gs.WorldState.Avatar)
        {
            if (gs.WorldState.TeamRef[id]?.TeamId != team || gs.WorldState.LifeSpawnDataList[id] is not { } creatures) continue;
            foreach (var creature in creatures) lives += creature.LifeCount;
        }

        return lives;
    }

    public static GameFinishReason GetGameFinishReason(GameState gs) =>
        gs.WorldState.Match[SingletonUtils.EntityId] is { StateId: >= MatchState.PostCombat } match
            ? MatchEx.ToGameFinishReason(match.EndReason)
            : GameFinishReason.Unknown;

    /// <summary>Before the end, by the score.</summary>
    public static TeamMatchResult GetMatchResultForTeam(uint team, GameState gs)
    {
        if (gs.WorldState.Match[SingletonUtils.EntityId] is not { } match) return TeamMatchResult.Error;
        if (match.StateId >= MatchState.PostCombat)
        {
            return match.WinnerTeamId == 0
                ? TeamMatchResult.Drawn
                : match.WinnerTeamId == team ? TeamMatchResult.Win : TeamMatchResult.Loss;
        }
        var score = GetTeamScore(team, gs);
        foreach (var (id, other) in gs.WorldState.TeamScore)
        {
            if (id == team) continue;
            return other.Score < score ? TeamMatchResult.Win : other.Score > score ? TeamMatchResult.Loss : TeamMatchResult.Drawn;
        }

        return TeamMatchResult.Error;
    }

    public static string Describe(DropTeamMember member) => $"{member.TharnBalancePrefix}_{member.Level}";

    private static string GetTharnAlive(GameState gs, Func<uint, bool> isTeam)
    {
        var alive = new List<string>();
        foreach (var (id, avatar) in gs.WorldState.Avatar)
        {
            if (gs.WorldState.Dead[id] is null && gs.WorldState.TeamRef[id] is { } team && isTeam(team.TeamId)
                && gs.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId] is { } member)
            {
                alive.Add(Describe(member));
            }
        }

        return string.Join('|', alive);
    }
}
