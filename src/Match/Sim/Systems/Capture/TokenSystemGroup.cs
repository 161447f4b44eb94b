using Tharn.Common.RuleBook;
using AvatarVolatile = Tharn.Common.WorldState.AvatarVolatile;
using CaptureTower = Tharn.Common.WorldState.CaptureTower;

namespace Tharn.Sim.Systems;

/// <summary>Conquest: where the tokens come from, and what that makes of the prices.</summary>
public sealed class TokenSystemGroup : ExecutableSystemGroup
{
    public TokenSystemGroup() : base("TokenSystemGroup")
    {
        Add(new AmbientTokenSystem());
        Add(new CapturePointTokenSystem());
        Add(new KillAssistTokenSystem());
        Add(new SpawnPriceSystem());
    }
}

/// <summary>Tokens for joining and for waiting.</summary>
public sealed class AmbientTokenSystem : ExecutableSystem
{
    private const float DebugTokens = 20000;

    public override void Execute(GameState gs)
    {
        var match = gs.WorldState.Match[SingletonUtils.EntityId]!;
        var rules = gs.RuleBook.Tokens[SingletonUtils.EntityId]!;
        var isPayday = gs.Time >= match.TokenAddingTick;
        foreach (var (avatarId, avatar) in gs.WorldState.Avatar)
        {
            if (gs.WorldState.AvatarTokens[avatarId] is not { } tokens) continue;
            if (avatar.GameJoinTick == gs.Time)
                tokens.TokenCount = DebugRuntimeValues.AddTokensAtGameStart ? DebugTokens : tokens.TokenCount + GetJoinGrant(gs, rules);
            else if (isPayday) tokens.TokenCount += rules.TokensPerInterval;
        }

        if (isPayday) match.TokenAddingTick += rules.TokenAddingInterval;
    }

    private static uint GetJoinGrant(GameState gs, Tokens rules)
    {
        var grant = 0u;
        if (rules.TokensOnGameJoinTime is not { } times || rules.TokensOnGameJoinValue is not { } values) return grant;
        for (var i = 0; i < Math.Min(times.Length, values.Length) && gs.Time >= times[i]; i++) grant = values[i];
        return grant;
    }
}

/// <summary>Tokens for capturing, holding and destroying towers, and for holding out in the fight for one.</summary>
public sealed class CapturePointTokenSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        var rules = gs.RuleBook.Tokens[SingletonUtils.EntityId]!;
        foreach (var kill in gs.WorldState.TowerKill.Values)
        {
            if (gs.WorldState.AvatarTokens[kill.KillerId] is { } killer) killer.TokenCount += rules.TokensPerTowerKill;
        }

        foreach (var (pointId, point) in gs.WorldState.CaptureTower) AwardCapture(gs, rules, pointId, point);
        foreach (var (playerId, player) in gs.WorldState.AvatarVolatile) SetContestFlag(gs, rules, playerId, player);
        foreach (var (pointId, point) in gs.WorldState.CaptureTower)
        {
            if (point.OwnerChangedTick == gs.Time) AwardContest(gs, rules, pointId, point);
        }
    }

    private static void AwardCapture(GameState gs, Tokens rules, uint pointId, CaptureTower point)
    {
        var owner = gs.WorldState.TeamRef[pointId]!.TeamId;
        if (owner == 0) return;
        foreach (var (playerId, player) in gs.WorldState.AvatarVolatile)
        {
            if (gs.WorldState.TeamRef[playerId]!.TeamId != owner) continue;
            var tokens = gs.WorldState.AvatarTokens[playerId]!;
            if (point.OwnerChangedTick != gs.Time) tokens.TokenCount += rules.TokensPerCapturedPointPerTick;
            else if (player.StandingAtPointId == pointId) tokens.TokenCount += rules.TokensPerPointCapture;
        }
    }

    private static void SetContestFlag(GameState gs, Tokens rules, uint playerId, AvatarVolatile player)
    {
        if (player.ContestStartTick < 0 || player.ContestStartTick + rules.TokensForTowerContestTicks != gs.Time) return;
        if (gs.WorldState.TokensForContestTowerFlags[player.StandingAtPointId] is not { } flags) return;
        foreach (var flag in flags)
        {
            if (flag.PlayerId == playerId) return;
        }

        flags.Add().PlayerId = playerId;
    }

    private static void AwardContest(GameState gs, Tokens rules, uint pointId, CaptureTower point)
    {
        var flags = gs.WorldState.TokensForContestTowerFlags[pointId]!;
        var owner = gs.WorldState.TeamRef[pointId]!.TeamId;
        for (var i = flags.Count - 1; i >= 0; i--)
        {
            var playerId = flags.CmpAt(i).PlayerId;
            if (point.State == CapturePointState.Captured && gs.WorldState.TeamRef[playerId]?.TeamId == owner
                && gs.WorldState.AvatarTokens[playerId] is { } tokens)
            {
                tokens.TokenCount += rules.TokensForTowerContest;
            }

            flags.DeleteAt(i);
        }
    }
}
