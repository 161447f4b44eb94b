namespace Tharn.Meta.Players;

using global::Nexarch.Domain.Model.Catalogs;

/// <summary>How much experience each level of an account takes.</summary>
/// <param name="expOfLevels">From level 1 on; the last level is never left.</param>
public sealed class PlayerProgression(IReadOnlyList<int> expOfLevels)
{
    public int MaxLevel => expOfLevels.Count;

    public int MaxExp => GetLevelLoExpBound(MaxLevel);

    /// <summary>Null for a catalog without levels.</summary>
    public static PlayerProgression? From(ICatalog catalog)
    {
        int[] levels =
        [
            .. catalog.FindItemBlueprints("player_progression")
                .OrderBy(level => level.Attributes["level"].AsInt()).Select(level => level.Attributes["exp"].AsInt()),
        ];
        return levels.Length == 0 ? null : new PlayerProgression(levels);
    }

    public int GetLevelLoExpBound(int level) => expOfLevels.Take(level - 1).Sum();

    public int GetLevelHiExpBound(int level) => GetLevelLoExpBound(level + 1);
}

/// <summary>Where an account stands between its levels.</summary>
/// <param name="Exp">All that it has ever gained.</param>
public sealed record PlayerLevelProgression(PlayerProgression Progression, int ActualLevel, int Exp);
