/*
 * Names the origins of battle pass points and gives each the text that analytics receives.
 */
namespace Tharn.Meta;

/// <summary>Where points of a season come from.</summary>
public enum PointsSource
{
    Farm = 0,
    Buy = 1,
    Rebalance = 2,
    Manual = 3,
    BpMigration = 4,
}

public static class PointsSourceExtensions
{
    /// <summary>
    /// The texts aren't always the member names: Farm becomes "exp". A new member needs a case
    /// here, or it throws.
    /// </summary>
    public static string ToAnalyticsString(this PointsSource source) => source switch
    {
        PointsSource.Farm => "exp",
        PointsSource.Buy => "buy",
        PointsSource.Rebalance => "rebalance",
        PointsSource.Manual => "manual",
        PointsSource.BpMigration => "bp_migration",
        _ => throw new ArgumentOutOfRangeException(nameof(source), source, null),
    };
}
