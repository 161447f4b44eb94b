namespace Tharn.Meta;

/// <summary>What a request for a match, and a match itself, say about themselves.</summary>
public static class MatchmakingAttributes
{
    /// <summary>With a region's name behind it, the path of its measured ping.</summary>
    public const string RegionPingPrefix = "region_ping_";

    /// <summary>Stands in the place of a region's ping where it did not answer.</summary>
    public const long NoPing = 999_999;

    public static readonly BundlePath WaitTime = "wait_time";
    public static readonly BundlePath Age = "age";
    public static readonly BundlePath GearScore = "gear_score";
    public static readonly BundlePath LeagueRating = "league_rating";
    public static readonly BundlePath WinRate = "win_rate";
    public static readonly BundlePath Map = "map";
    public static readonly BundlePath Region = "region";
    public static readonly BundlePath MapPreference = "map_preference";
    public static readonly BundlePath CatalogVersion = "catalog_version";
    public static readonly BundlePath DisableLocalGames = "disable_local_games";
    public static readonly BundlePath ForceLocalMatch = "force_local_games";

    /// <summary>Of a player: see <see cref="global::Tharn.Meta.SeatKey"/>.</summary>
    public static readonly BundlePath SeatKey = "seat_key";
    public static readonly BundlePath SpawnType = "spawn_type";
}
