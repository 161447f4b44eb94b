using Nexarch.Common;
using Nexarch.Domain.Analytics;

namespace Nexarch.Infrastructure.Analytics;

/// <summary>Delivers the analytics that operations gathered.</summary>
public interface IAnalyticsService : IService
{
    void RegisterActions(IEnumerable<IAnalyticsAction> actions);
}

/// <summary>For a backend without analytics.</summary>
public sealed class DummyAnalyticsService : IAnalyticsService
{
    public string Name => nameof(DummyAnalyticsService);

    public void RegisterActions(IEnumerable<IAnalyticsAction> actions)
    {
    }

    public void Start()
    {
    }

    public void Stop()
    {
    }
}
