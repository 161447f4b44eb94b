/*
 * Lets callers hand over spent money, or a single outcome, where ITharnAnalytics takes a sequence
 * of resources; each overload converts its input and forwards the rest unchanged.
 */
namespace Tharn.Meta;

/// <summary>Reports what a wallet says that it spent.</summary>
public static class TharnAnalyticsCompanion
{
    /// <summary>
    /// The spread copies at once, so a lazy sequence is read here and not again while tracking.
    /// </summary>
    public static IReadOnlyList<Resource> AsResource(this IEnumerable<SpentMoney> spent) => [.. spent.Select(money => (Resource)money)];

    public static void TrackOutcome(
        this ITharnAnalytics analytics,
        IEnumerable<SpentMoney> spent,
        Action<TharnAnalyticsAction>? properties = null,
        TharnAnalyticsTransaction? transaction = null) =>
        analytics.TrackOutcome(spent.AsResource(), properties, transaction);

    /// <summary>
    /// Wraps the outcome in a list of one, which makes two actions in all.
    /// </summary>
    public static void TrackExchange(
        this ITharnAnalytics analytics,
        Resource outcome,
        Resource income,
        Action<TharnAnalyticsAction>? properties = null,
        TharnAnalyticsTransaction? transaction = null) =>
        analytics.TrackExchange([outcome], income, properties, transaction);
}
