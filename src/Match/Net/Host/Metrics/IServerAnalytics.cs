namespace Tharn.Net.Metrics;

/// <summary>Takes the battle events that a match reports.</summary>
public interface IServerAnalytics
{
    /// <summary>Values are whole numbers, fractions, flags or texts.</summary>
    void SendEvent(string eventName, IReadOnlyDictionary<string, object?> parameters, string? userId = "");
}
