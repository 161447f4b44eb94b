using Nexarch.Domain.Analytics;

namespace Tharn.Meta;

/// <summary>Something that analytics was told; properties may be added until the operation ends.</summary>
public sealed class TharnAnalyticsAction(IAnalyticsAction action)
{
    public AnalyticsActionCustomProperties Properties => action.Properties;

    /// <summary>Tells which creature it is about.</summary>
    public TharnAnalyticsAction Attach(Tharn tharn)
    {
        Properties
            .Set("tharn_name", tharn.BalancePrefix.Value.ToLowerInvariant())
            .Set("tharn_level", tharn.Level)
            .Set("tharn_rank", tharn.Grade)
            .Set("tharn_size", tharn.Size.ToString());
        return this;
    }
}
