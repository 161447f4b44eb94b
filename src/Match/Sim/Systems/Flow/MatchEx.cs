/*
 * Translates enums between the simulation and the services around it with plain switches that keep
 * no state. Values without a counterpart mostly go through Unknown, which logs an error and yields
 * a fallback, so a new enum member does not throw here but needs its own arm.
 */
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Tharn.Sim.Systems;

/// <summary>Says the match's values in the words of matchmaking, results and analytics.</summary>
public static class MatchEx
{
    /// <summary>
    /// Null is the answer for a mode without a spawn type, and unlike the other conversions this
    /// one logs nothing.
    /// </summary>
    public static SpawnType? ToSpawnType(MatchMode mode) => mode switch
    {
        MatchMode.Elimination => SpawnType.Lives,
        MatchMode.Conquest => SpawnType.Tokens,
        _ => null,
    };

    /// <summary>
    /// Reverses ToSpawnType for the two known modes; anything else counts as Conquest.
    /// </summary>
    public static MatchMode ToMatchMode(SpawnType spawnType) => spawnType switch
    {
        SpawnType.Tokens => MatchMode.Conquest,
        SpawnType.Lives => MatchMode.Elimination,
        _ => Unknown($"Unknown spawn type {spawnType}!", MatchMode.Conquest),
    };

    /// <summary>
    /// The texts are written out and differ from the enum names, so renaming a member does not
    /// change them.
    /// </summary>
    public static string ToBattleType(MatchMode mode) => mode switch
    {
        MatchMode.Elimination => "elimination",
        MatchMode.Conquest => "tower_conquest",
        _ => Unknown($"Unknown MatchMode {mode}!", "unknown"),
    };

    public static GameFinishReason ToGameFinishReason(MatchEndReason reason) => reason switch
    {
        MatchEndReason.Timeout => GameFinishReason.Time,
        MatchEndReason.Score => GameFinishReason.Score,
        MatchEndReason.Elimination => GameFinishReason.Kills,
        MatchEndReason.SpawnTimeout => GameFinishReason.SpawnTimeout,
        _ => Unknown($"Unknown MatchEndReason {reason}!", GameFinishReason.Unknown),
    };

    public static GameLeaveReason ToGameLeaveReason(EndType type) => type switch
    {
        EndType.normal or EndType.surrender => GameLeaveReason.Normal,
        EndType.disconnected => GameLeaveReason.Disconnected,
        EndType.leave => GameLeaveReason.Leave,
        _ => Unknown($"Unknown EndType {type}!", GameLeaveReason.Unknown),
    };

    /// <summary>
    /// Returns the fallback so that logging fits into a switch arm, which has to be an expression.
    /// </summary>
    private static T Unknown<T>(string message, T otherwise)
    {
        Log.Error(message);
        return otherwise;
    }
}
