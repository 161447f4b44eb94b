/*
 * Keeps a player's battle counters as attributes of his profile and holds no copy of them, so each
 * read and write goes straight to the profile. Single values have a fixed path; medals get one
 * path each under a common prefix, which GetAchievements searches to list them. The Update methods
 * take the figure of one battle and maintain a best value and a running total together.
 */
namespace Tharn.Meta;

/// <summary>What a player has done in all his battles.</summary>
public sealed class PlayerBattleStatistics(ProfileUnion profile)
{
    /// <summary>
    /// Used both to write medals and to find them again, so a change here would hide those already
    /// stored.
    /// </summary>
    public const string AchievementPrefix = "bs/achievement";

    public static readonly BundlePath GamesCountPath = "games_count";
    public static readonly BundlePath WinGamesCountPath = "win_games_count";
    public static readonly BundlePath MvpCountPath = "bs/mvp";
    public static readonly BundlePath TopDamagePath = "bs/top_damage";
    public static readonly BundlePath TotalDamagePath = "bs/total_damage";
    public static readonly BundlePath TopKillsPath = "bs/top_kills";
    public static readonly BundlePath TotalKillsPath = "bs/total_kills";
    public static readonly BundlePath TopAssistsPath = "bs/top_assists";
    public static readonly BundlePath TotalAssistsPath = "bs/total_assists";
    public static readonly BundlePath TopDeathsPath = "bs/top_deaths";
    public static readonly BundlePath TotalDeathsPath = "bs/total_deaths";

    public int GamesCount { get => Get(GamesCountPath); set => Set(GamesCountPath, value); }

    public int WinGamesCount { get => Get(WinGamesCountPath); set => Set(WinGamesCountPath, value); }

    public int MvpCount { get => Get(MvpCountPath); set => Set(MvpCountPath, value); }

    public int TopDamage { get => Get(TopDamagePath); set => Set(TopDamagePath, value); }

    /// <summary>
    /// A long, unlike the other totals, so it bypasses the int helpers Get and Set.
    /// </summary>
    public long TotalDamage { get => profile.Attributes.GetLong(TotalDamagePath, 0); set => profile.Attributes[TotalDamagePath] = value; }

    public int TopKills { get => Get(TopKillsPath); set => Set(TopKillsPath, value); }

    public int TotalKills { get => Get(TotalKillsPath); set => Set(TotalKillsPath, value); }

    public int TopAssists { get => Get(TopAssistsPath); set => Set(TopAssistsPath, value); }

    public int TotalAssists { get => Get(TotalAssistsPath); set => Set(TotalAssistsPath, value); }

    public int TopDeaths { get => Get(TopDeathsPath); set => Set(TopDeathsPath, value); }

    public int TotalDeaths { get => Get(TotalDeathsPath); set => Set(TotalDeathsPath, value); }

    public static int GetGamesCount(ProfileUnion profile) => GetGamesCount(profile.Attributes);

    /// <summary>
    /// Needs no instance, only attributes; the level progression uses it to turn games already
    /// played into starting experience.
    /// </summary>
    public static int GetGamesCount(IBundleAttributeProvider profileAttributes) => profileAttributes.GetInt(GamesCountPath, 0);

    /// <summary>
    /// Returns the count after the increase.
    /// </summary>
    public int IncGamesCount() => ++GamesCount;

    public int IncWinGamesCount() => ++WinGamesCount;

    public void IncMvpCount() => MvpCount++;

    public void IncAchievementCount(string medalName) => AddAchievements(medalName, 1);

    public void AddAchievements(string medalName, int count)
    {
        BundlePath path = $"{AchievementPrefix}/{medalName}";
        // Adds as long and caps the sum, so a full counter stays at int.MaxValue and does not wrap
        // to a negative number.
        Set(path, (int)Math.Min((long)Get(path) + count, int.MaxValue));
    }

    /// <summary>
    /// Both right-hand values are computed before either is stored. With a top of 100 and a total
    /// of 500, damage of 120 gives 120 and 620, while 80 gives 100 and 580.
    /// </summary>
    public void UpdateDamage(int damage) => (TopDamage, TotalDamage) = (Math.Max(TopDamage, damage), TotalDamage + damage);

    public void UpdateKills(int kills) => (TopKills, TotalKills) = (Math.Max(TopKills, kills), TotalKills + kills);

    public void UpdateAssists(int assists) => (TopAssists, TotalAssists) = (Math.Max(TopAssists, assists), TotalAssists + assists);

    public void UpdateDeaths(int deaths) => (TopDeaths, TotalDeaths) = (Math.Max(TopDeaths, deaths), TotalDeaths + deaths);

    /// <summary>
    /// Cuts off the prefix and its slash, so "bs/achievement/ace" is listed as "ace". The slash in
    /// the filter keeps out paths that merely begin with the same letters.
    /// </summary>
    public IReadOnlyList<Achievement> GetAchievements() =>
    [
        .. profile.Attributes.ToDictionary()
            .Where(entry => entry.Key.Value.StartsWith(AchievementPrefix + "/", StringComparison.Ordinal))
            .Select(entry => new Achievement(entry.Key.Value[(AchievementPrefix.Length + 1)..], entry.Value.AsInt())),
    ];

    /// <summary>
    /// A counter that was never written reads as 0.
    /// </summary>
    private int Get(BundlePath path) => profile.Attributes.GetInt(path, 0);

    private void Set(BundlePath path, int value) => profile.Attributes[path] = value;

    /// <summary>How often a player got a medal; the name is in lower case.</summary>
    public readonly record struct Achievement(string Name, int Count);
}
