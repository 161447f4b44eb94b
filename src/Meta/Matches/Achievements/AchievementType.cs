namespace Tharn.Meta;

/// <summary>What a player can achieve in a match, under the name by which results are stored.</summary>
public sealed class AchievementType
{
    // Before the types, which enter themselves.
    private static readonly Dictionary<string, AchievementType> TypesByName = new(StringComparer.OrdinalIgnoreCase);

    public static readonly AchievementType Mvp = new("mvp", 1, AchievementKind.Mvp);
    public static readonly AchievementType WinTeam = new("win", 1, AchievementKind.None);
    public static readonly AchievementType Participation = new("participation", 1, AchievementKind.None);
    public static readonly AchievementType BestInTeam = new("best_in_team", 2, AchievementKind.Gold);
    public static readonly AchievementType PlaceInTeam = new("place_in_team", 2, AchievementKind.None, "place_index");
    public static readonly AchievementType TopKillStreaks = new("top_kill_streak", 3, AchievementKind.Gold, "kill_streak_size");
    public static readonly AchievementType TopKills = new("top_kills", 4, AchievementKind.Silver, "kills_count");
    public static readonly AchievementType TopDamage = new("top_damage", 5, AchievementKind.Silver, "damage_count");
    public static readonly AchievementType TopTowerDestroyer = new("top_tower_destroyer", 6, AchievementKind.Silver, "towers_count");
    public static readonly AchievementType TopTowerDamage = new("top_tower_damage", 7, AchievementKind.Silver, "tower_damage");
    public static readonly AchievementType TopAssists = new("top_assists", 8, AchievementKind.Copper, "assist_count");
    public static readonly AchievementType TopTowersCaptured = new("top_towers_captured", 9, AchievementKind.Copper, "towers_count");
    public static readonly AchievementType LeastDeath = new("least_death", 10, AchievementKind.Copper, "deaths_count");
    public static readonly AchievementType TopTokens = new("top_tokens", 11, AchievementKind.Copper, "tokens_count");

    private readonly string _value;

    private AchievementType(string value, int priority, AchievementKind kind, string? dataKey = null)
    {
        (_value, Priority, Kind, DataKey) = (value, priority, kind, dataKey);
        TypesByName.Add(value, this);
    }

    /// <summary>Lower ones are shown first.</summary>
    public int Priority { get; }

    public AchievementKind Kind { get; }

    /// <summary>Where a result holds the number that was reached; null for types without one.</summary>
    public string? DataKey { get; }

    public static bool TryParse(string text, [NotNullWhen(true)] out AchievementType? type) => TypesByName.TryGetValue(text, out type);

    public override string ToString() => _value;
}
