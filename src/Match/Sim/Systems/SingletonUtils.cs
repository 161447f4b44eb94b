using Tharn.Common.RuleBook;

namespace Tharn.Sim.Systems;

/// <summary>The match-wide rows, which all stand on entity 1 of the world state and of the rule book.</summary>
public static class SingletonUtils
{
    public const uint EntityId = 1;

    public static MatchMode GetMatchMode(GameState gs) => gs.RuleBook.Match[EntityId]!.Mode;

    public static GamePlay GetGamePlaySettings(GameState gs) => gs.RuleBook.GamePlay[EntityId]!;

    public static Score GetScore(GameState gs) => gs.RuleBook.Score[EntityId]!;

    public static bool MatchInProgress(GameState gs) =>
        gs.WorldState.Match.Count > 0 && gs.WorldState.Match[EntityId]!.StateId == MatchState.Combat;

    public static bool MatchEnded(GameState gs) =>
        gs.WorldState.Match.Count > 0 && gs.WorldState.Match[EntityId]!.StateId is MatchState.PostCombat or MatchState.ReadyToDispose;
}
