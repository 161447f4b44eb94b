using Tharn.Common;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>What stays the same for a whole match: the player's team and the other one, and what they play for.</summary>
internal readonly record struct Contest(uint AllyTeamId, uint EnemyTeamId, int MaxScore, MatchMode Mode)
{
    public static Contest Of(GameState state, uint clientId)
    {
        var allies = state.WorldState.TeamRef[clientId]?.TeamId ?? 0;
        var maxScore = (int)state.RuleBook.Match[SingletonUtils.EntityId]!.MaxScore;
        return new Contest(allies, state.GetEnemyTeamId(allies), maxScore, SingletonUtils.GetMatchMode(state));
    }
}
