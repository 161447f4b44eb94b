using Session.Analytics;
using Session.Preferences;

namespace Session.Tests;

public sealed class AnalyticsTests
{
    [Fact]
    public void AStepOfTheStartCountsOnlyAfterTheOneBeforeIt()
    {
        var told = new List<IReadOnlyDictionary<string, object?>>();
        var analytics = new AnalyticsService((_, parameters) => told.Add(parameters));
        Report(AppLaunchFunnelEvent.Connecting);
        Report(AppLaunchFunnelEvent.ApplicationStart);
        Report(AppLaunchFunnelEvent.MetaProxyResolving, AuthOnStartMode.WithNative);
        Report(AppLaunchFunnelEvent.Connecting);
        Report(AppLaunchFunnelEvent.MetaProxyResolved);

        Assert.Equal(
            [("01-applicationStart", null), ("01.0.1-metaProxyResolving", "WithNative"),
                ("01.0.2-metaProxyResolved", (object?)"WithNative")],
            told.Select(step => ((string)step["step"]!, step["auth_mode_on_start"])));
        Assert.Equal(0L, told[0]["value"]);
        Assert.Single(told.Select(step => step["funnel_id"]).Distinct());

        void Report(AppLaunchFunnelEvent step, AuthOnStartMode mode = default) => analytics.SendAppLaunchFunnelEvent(step, mode);
    }
}
