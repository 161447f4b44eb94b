using System.Text;
using System.Text.Json.Nodes;

namespace Server.Tool;

/// <summary>One figure of the server's telemetry, in both forms that it is served in.</summary>
public interface IMetric
{
    void Serialize(JsonObject metrics);

    /// <summary>One line for each value, for Prometheus.</summary>
    void Serialize(StringBuilder text);
}

internal static class MetricNames
{
    /// <summary>Over how long figures are kept.</summary>
    public const double SecondsInMinute = 60;
    public const long MillisecondsInMinute = 60000;

    public static string ToPrometheus(string name) => name.Replace('-', '_');
}
