namespace Tharn.Net.Metrics;

/// <summary>For servers without a collector of battle events.</summary>
public sealed class SilentAnalytics : IServerAnalytics
{
    public void SendEvent(string eventName, IReadOnlyDictionary<string, object?> parameters, string? userId = "")
    {
    }
}
