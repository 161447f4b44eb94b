namespace Tharn.Meta;

/// <summary>What gives a reward, such as a quest. It may file some parts under other transactions than the reward as a whole.</summary>
public interface IContentSource
{
    /// <summary>For parts of weapons and armours.</summary>
    Option<TharnAnalyticsTransaction> DetailTransaction => default;

    /// <summary>For points of the battle pass.</summary>
    Option<TharnAnalyticsTransaction> PointsTransaction => default;

    /// <summary>Whether points of the battle pass from here were earned or bought.</summary>
    PointsSource PointsSource => PointsSource.Farm;
}
