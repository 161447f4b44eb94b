/*
 * Holds the fixed set of achievements and finds them by their stored name. Each static field runs
 * the private constructor, which enters the new instance into TypesByName, the table that TryParse
 * reads. One name leads to one instance, so types can be compared by reference, as
 * DirezIrorodedGameSummary does with PlaceInTeam.
 */
namespace Tharn.Meta.GameResults;

using global::System.Diagnostics.CodeAnalysis;

/// <summary>The class of an achievement's medal.</summary>
public enum AchievementKind
{
    /// <summary>
    /// Sorting upwards puts the best medal first. The default value of the enum is Mvp, not None.
    /// </summary>
    Mvp = 0,
    Gold = 1,
    Silver = 2,
    Copper = 3,
    None = 4,
}

/// <summary>What a player can achieve in a match, under the name by which results are stored.</summary>
public sealed class AchievementType
{
    // Before the types, which enter themselves.
    private static readonly Dictionary<string, AchievementType> TypesByName = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// A changed name would make results stored under the old one unknown, and the summary leaves
    /// those out.
    /// </summary>
    public static readonly AchievementType Mvp = new("mvp", AchievementKind.Mvp);
    public static readonly AchievementType WinTeam = new("win", AchievementKind.None);
    public static readonly AchievementType Participation = new("participation", AchievementKind.None);
    public static readonly AchievementType BestInTeam = new("best_in_team", AchievementKind.Gold);
    /// <summary>
    /// The summary reads this type's number without a fallback, whereas a missing number of another
    /// type counts as 0.
    /// </summary>
    public static readonly AchievementType PlaceInTeam = new("place_in_team", AchievementKind.None, "place_index");
    public static readonly AchievementType TopKillStreaks = new("top_kill_streak", AchievementKind.Gold, "kill_streak_size");
    public static readonly AchievementType TopKills = new("top_kills", AchievementKind.Silver, "kills_count");
    public static readonly AchievementType TopDamage = new("top_damage", AchievementKind.Silver, "damage_count");
    public static readonly AchievementType TopTowerDestroyer = new("top_tower_destroyer", AchievementKind.Silver, "towers_count");
    public static readonly AchievementType TopTowerDamage = new("top_tower_damage", AchievementKind.Silver, "tower_damage");
    public static readonly AchievementType TopAssists = new("top_assists", AchievementKind.Copper, "assist_count");
    /// <summary>
    /// Shares its key with TopTowerDestroyer. That causes no clash, because a number is read below
    /// the path of its own result.
    /// </summary>
    public static readonly AchievementType TopTowersCaptured = new("top_towers_captured", AchievementKind.Copper, "towers_count");
    public static readonly AchievementType LeastDeath = new("least_death", AchievementKind.Copper, "deaths_count");
    public static readonly AchievementType TopTokens = new("top_tokens", AchievementKind.Copper, "tokens_count");

    private readonly string _value;

    private AchievementType(string value, AchievementKind kind, string? dataKey = null)
    {
        (_value, Kind, DataKey) = (value, kind, dataKey);
        // Add throws on a name that is already there, even if only the case differs, and the class
        // then fails to initialise.
        TypesByName.Add(value, this);
    }

    public AchievementKind Kind { get; }

    /// <summary>Where a result holds the number that was reached; null for types without one.</summary>
    public string? DataKey { get; }

    /// <summary>
    /// Case does not matter, so "MVP" finds Mvp. A null text would throw, so callers replace it
    /// first.
    /// </summary>
    public static bool TryParse(string text, [NotNullWhen(true)] out AchievementType? type) => TypesByName.TryGetValue(text, out type);

    public override string ToString() => _value;
}
