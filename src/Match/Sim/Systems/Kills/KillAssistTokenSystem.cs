using Tharn.Common.Logger;
using Tharn.Common.RuleBook;

namespace Tharn.Sim.Systems;

/// <summary>Conquest: tokens for kills, assists and destroyed weak spots of towers.</summary>
public sealed class KillAssistTokenSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        var tokens = gs.RuleBook.Tokens[SingletonUtils.EntityId]!;
        var gameId = gs.RuleBook.Match[SingletonUtils.EntityId]!.GameId;
        foreach (var (victimId, kill) in gs.WorldState.Kill)
        {
            // Whom the environment killed brings nobody anything.
            if (kill.KillerId == 0 || gs.WorldState.AvatarTokens[kill.KillerId] is not { } killer) continue;
            var victim = gs.RuleBook.DropTeamMemberTokens[gs.WorldState.Avatar[victimId]?.SelectedDropTeamMemberId ?? 0];
            if (victim is null) Log.Warning($"Game {gameId}: Victim tharn type is unknown (id: {victimId}), no additional reward.");
            killer.TokenCount += (Perks(gs, kill.KillerId)?.TokenBonusOnKill ?? 0) + (victim?.TokenRewardWhenKilled ?? 0)
                + GetStreakReward(gs, tokens, kill.KillerId);
            RewardAssists(gs, victimId, kill.KillerId, victim);
        }

        foreach (var kill in gs.WorldState.TowerWeakSpotKill.Values)
        {
            if (kill.KillerId == 0 || gs.WorldState.AvatarTokens[kill.KillerId] is not { } killer) continue;
            killer.TokenCount += tokens.TokensPerTowerWeakSpotKill + (Perks(gs, kill.KillerId)?.TokenBonusOnWeakSpotKill ?? 0);
        }
    }

    private static void RewardAssists(GameState gs, uint victimId, uint killerId, DropTeamMemberTokens? victim)
    {
        if (gs.WorldState.AssistList[victimId] is not { } assists) return;
        foreach (var assist in assists)
        {
            if (assist.SourceId == killerId || gs.WorldState.AvatarTokens[assist.SourceId] is not { } helper) continue;
            if (victim is null)
            {
                Log.Warning(
                    $"Game {gs.RuleBook.Match[SingletonUtils.EntityId]!.GameId}: Victim tharn type is unknown (id: {victimId}), "
                    + "no additional assist reward.");
            }

            helper.TokenCount += (Perks(gs, assist.SourceId)?.TokenBonusOnAssist ?? 0) + (victim?.TokenRewardWhenAssisted ?? 0);
        }
    }

    private static DropTeamTokenPerks? Perks(GameState gs, uint avatarId) =>
        gs.WorldState.Avatar[avatarId] is { } avatar ? gs.RuleBook.DropTeamTokenPerks[avatar.SelectedDropTeamMemberId] : null;

    private static uint GetStreakReward(GameState gs, Tokens tokens, uint killerId)
    {
        if (tokens.TokensPerKillStreakSize is { Length: > 0 } rewards)
        {
            var streak = gs.WorldState.AvatarStatistic[killerId]?.CurrentKillStreak ?? 0;
            return rewards[Math.Min(streak, (uint)rewards.Length - 1)];
        }

        Log.Error("Game " + gs.RuleBook.Match[SingletonUtils.EntityId]!.GameId + ": Kill streak rewards are not specified.");
        return 0;
    }
}
