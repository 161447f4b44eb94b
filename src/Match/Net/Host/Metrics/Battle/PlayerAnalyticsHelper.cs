using Tharn.Common.RuleBook;
using Tharn.Meta;
using Tharn.Sim;

namespace Tharn.Net.Metrics;

/// <summary>Reads from a match what analytics tell of one player. A player is his entity in the world state.</summary>
public static class PlayerAnalyticsHelper
{
    /// <param name="timeInBattle">Seconds.</param>
    public static EndType GetGameLeaveReason(uint client, GameState gs, out int timeInBattle)
    {
        timeInBattle = 0;
        if (gs.WorldState.Avatar[client] is not { } avatar) return EndType.unknown;
        var eliminated = gs.WorldState.Eliminated[client];
        var hasLeft = avatar.GameLeaveTick >= 0;
        timeInBattle = MatchAnalyticsHelper.ToSeconds((hasLeft ? avatar.GameLeaveTick : gs.Time) - avatar.GameJoinTick);
        if (!hasLeft) return eliminated is null ? EndType.normal : EndType.surrender;

        // Whoever was once slow to answer is noted as absent since then, and has played on.
        if (eliminated?.EliminationTick <= Math.Max(avatar.GameLeaveTick, avatar.GoodbyeTick)) return EndType.surrender;
        return avatar.GoodbyeTick < 0 ? EndType.disconnected : EndType.leave;
    }

    public static string GetDropTeam(uint client, GameState gs) =>
        string.Join('|', FindDropTeam(client, gs).Select(MatchAnalyticsHelper.Describe));

    public static int GetDropTeamSize(uint client, GameState gs) => FindDropTeam(client, gs).Count;

    public static string GetTharnSpawnPoint(uint client, GameState gs)
    {
        if (gs.WorldState.Avatar[client] is not { } avatar) return "error";
        return gs.WorldState.CaptureTower[avatar.LastSpawnPoint] is { } tower && gs.RuleBook.CaptureTower[tower.RulebookId] is { } rules
            ? $"{(char)rules.Tag}"
            : "default";
    }

    public static TharnFinishReason GetTharnDeathReason(uint client, bool isMatchComplete, GameState gs)
    {
        if (gs.WorldState.Dead[client] is not { } dead) return isMatchComplete ? TharnFinishReason.finish : TharnFinishReason.unknown;
        if (gs.WorldState.Avatar[dead.KillerId] is not null) return TharnFinishReason.death;
        return gs.WorldState.DamageZone[dead.KillerId] is not null ? TharnFinishReason.death_env : TharnFinishReason.unknown;
    }

    private static List<DropTeamMember> FindDropTeam(uint client, GameState gs)
    {
        var members = new List<DropTeamMember>();
        if (gs.WorldState.Avatar[client] is null) return members;
        foreach (var (_, member) in gs.RuleBook.DropTeamMember)
        {
            if (member.AvatarId == client) members.Add(member);
        }

        return members;
    }
}
