using System.Globalization;

namespace Tharn.Meta;

/// <summary>How opponents are found for the players of one league or gear-score group, and how long it may take.</summary>
public sealed record MatchingConfig(
    Option<long> MaxPing,
    double MaxDistanceSoft,
    double MaxDistanceHard,
    bool BalancedNewGames,
    TimeSpan HardMatchTime,
    TimeSpan BotMatchTime,
    WinRate DefaultWinRate,
    double WinRateMatchmakingVectorK,
    int BotOnlyMatches,
    int LocalMatches,
    IReadOnlyList<double> DropTeamSlotK,
    double DropTeamK,
    TimeSpan BadPingWaitTime,
    TimeSpan UnreachablePingWaitTime,
    double LeagueRatingK,
    Option<int> LeagueBotsOnlyMatches)
{
    public static readonly TimeSpan DefaultHardMatchTime = TimeSpan.FromSeconds(10);
    public static readonly TimeSpan DefaultBotMatchTime = TimeSpan.FromSeconds(15);
    public static readonly TimeSpan DefaultBadPingTime = TimeSpan.FromSeconds(7);
    public static readonly TimeSpan DefaultUnreachablePingTime = TimeSpan.FromSeconds(13);
    public const double DefaultMaxSoftDistance = 1_000_000;
    public const double DefaultMaxHardDistance = 1_000_001;

    public static readonly BundlePath MaxPingPath = "mm/max_ping";
    public static readonly BundlePath MaxDistanceSoftPath = "mm/max_distance_soft";
    public static readonly BundlePath MaxDistanceHardPath = "mm/max_distance_hard";
    public static readonly BundlePath BalancedNewGamesPath = "mm/balanced_new_games";
    public static readonly BundlePath HardMatchTimePath = "mm/hard_match_time";
    public static readonly BundlePath BotMatchTimePath = "mm/bot_match_time";
    public static readonly BundlePath BadPingTimePath = "mm/bad_ping_time";
    public static readonly BundlePath UnreachablePingTimePath = "mm/Unreachable_ping_time";
    public static readonly BundlePath DropTeamSlotKPath = "mm/drop_team_slot_k";
    public static readonly BundlePath DropTeamKPath = "mm/drop_team_k";
    public static readonly BundlePath DefaultWinRatePath = "win_rate/default";
    public static readonly BundlePath WinRateMatchmakingVectorKPath = "win_rate/matchmaking_vector_k";
    public static readonly BundlePath BotOnlyMatchesPath = "bot_only_matches";
    public static readonly BundlePath LocalMatchesPath = "local_matches";
    public static readonly BundlePath LeagueRatingKPath = "mm/league_rating_k";
    public static readonly BundlePath LeagueBotsOnlyMatchesPath = "mm/league_bots_only_matches_rating";

    internal bool CountsSlotsAlike { get; } = DropTeamSlotK.All(weight => weight == 1);

    /// <summary>A few values are the same for everybody: they stand in the catalog's settings, the others with the group.</summary>
    public static MatchingConfig Create(IReadonlyBundle globalSettings, IReadonlyBundle bundle)
    {
        return new MatchingConfig(
            globalSettings.GetLongOptional(MaxPingPath),
            bundle.GetDouble(MaxDistanceSoftPath, DefaultMaxSoftDistance),
            bundle.GetDouble(MaxDistanceHardPath, DefaultMaxHardDistance),
            bundle.GetBoolWithConversion(BalancedNewGamesPath, false),
            Time(HardMatchTimePath, DefaultHardMatchTime),
            Time(BotMatchTimePath, DefaultBotMatchTime),
            bundle.GetDouble(DefaultWinRatePath, 0.5),
            bundle.GetDouble(WinRateMatchmakingVectorKPath, 0),
            globalSettings.GetInt(BotOnlyMatchesPath, 0),
            globalSettings.GetInt(LocalMatchesPath, 0),
            SlotCoefficients(bundle),
            bundle.GetDouble(DropTeamKPath, 1),
            Time(BadPingTimePath, DefaultBadPingTime),
            Time(UnreachablePingTimePath, DefaultUnreachablePingTime),
            bundle.GetDouble(LeagueRatingKPath, 0),
            globalSettings.GetIntOptional(LeagueBotsOnlyMatchesPath));

        // A plain number is a count of seconds.
        TimeSpan Time(BundlePath path, TimeSpan defaultValue) => bundle.GetOptional(path).TryGetValue(out var value)
            ? value.UnderlyingType == typeof(long) ? TimeSpan.FromSeconds(value.AsInt()) : value.AsTimeSpanWithConversion()
            : defaultValue;
    }

    private static double[] SlotCoefficients(IReadonlyBundle bundle)
    {
        double[] coefficients = [1, 1, 1, 1, 1];
        if (bundle.GetStringOptional(DropTeamSlotKPath).TryGetValue(out var text))
        {
            foreach (var (index, part) in text.Split(',').Take(coefficients.Length).Index())
                coefficients[index] = double.Parse(part.Trim(), CultureInfo.InvariantCulture);
        }

        return coefficients;
    }
}

/// <summary>The part of his games that a player won: 0.5 is half of them.</summary>
public readonly record struct WinRate(double Value)
{
    public static implicit operator WinRate(double value) => new(value);
}
