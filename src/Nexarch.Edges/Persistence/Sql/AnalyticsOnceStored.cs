using Nexarch.Domain.Analytics;
using Nexarch.Infrastructure.Analytics;

namespace Nexarch.Persistence.Sql;

/// <summary>
/// Hands the analytics of an operation on once the disk has what it changed: one that can't be stored runs again, and would count twice.
/// </summary>
public sealed class AnalyticsOnceStored(IAnalyticsService analytics) : IAnalyticsService
{
    public string Name => analytics.Name;

    public void RegisterActions(IEnumerable<IAnalyticsAction> actions)
    {
        if (Promises.Current is { } promises) promises.Then(() => analytics.RegisterActions(actions));
        else analytics.RegisterActions(actions);
    }

    public void Start() => analytics.Start();

    public void Stop() => analytics.Stop();
}
