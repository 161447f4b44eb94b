using System.Globalization;
using System.Text;
using System.Text.Json.Nodes;
using Tharn.Common.Logger;
using Tharn.Startup;

namespace Server.Tool;

/// <summary>A figure of which only the newest value counts.</summary>
public sealed class IntLastCounter(string name) : IMetric
{
    private readonly string _prometheusName = MetricNames.ToPrometheus(name) + "_last ";

    public int Value { get; set; }

    public void Serialize(JsonObject metrics) => metrics[name + ".last"] = Value;

    public void Serialize(StringBuilder text) => text.Append(_prometheusName).Append(Value).Append('\n');
}

/// <summary>How often something happened in the last minute. Any thread may count.</summary>
public sealed class CapacitorCounter(string name) : IMetric, IEventCounter
{
    private readonly string _prometheusName = MetricNames.ToPrometheus(name) + "_1min ";
    private readonly Queue<double> _times = new();

    /// <summary>As of the last call of <see cref="Add"/> or <see cref="Prepare"/>.</summary>
    public int Count
    {
        get
        {
            lock (_times) return _times.Count;
        }
    }

    /// <summary>Since the start.</summary>
    public int Total { get; private set; }

    /// <param name="time">Seconds.</param>
    public void Add(double time)
    {
        lock (_times)
        {
            Total++;
            _times.Enqueue(time);
            CleanUp(time);
        }
    }

    public void Prepare(double time)
    {
        lock (_times) CleanUp(time);
    }

    public void Serialize(JsonObject metrics) => metrics[name + ".1min"] = Count;

    public void Serialize(StringBuilder text) => text.Append(_prometheusName).Append(Count).Append('\n');

    private void CleanUp(double time)
    {
        while (_times.TryPeek(out var oldest) && time - oldest > MetricNames.SecondsInMinute) _times.Dequeue();
    }
}

/// <summary>The share of the last minute in which the server was busy.</summary>
public sealed class UtilizationCounter(string name) : IMetric
{
    private readonly string _prometheusName = MetricNames.ToPrometheus(name) + "_1min ";
    private readonly Queue<(long From, long To)> _ticks = new();
    private long _ticksLength;

    public double Value { get; private set; }

    /// <summary>A busy stretch, in milliseconds.</summary>
    public void Add(long from, long to)
    {
        _ticks.Enqueue((from, to));
        _ticksLength += to - from;
        while (to - _ticks.Peek().To > MetricNames.MillisecondsInMinute)
        {
            var (oldFrom, oldTo) = _ticks.Dequeue();
            _ticksLength -= oldTo - oldFrom;
        }

        // The first frame may be over within the millisecond in which it began.
        var fullLength = to - _ticks.Peek().From;
        Value = fullLength > 0 ? (double)_ticksLength / fullLength : 0;
    }

    public void Serialize(JsonObject metrics) => metrics[name + ".1min"] = Value;

    public void Serialize(StringBuilder text) =>
        text.Append(_prometheusName).Append(Value.ToString("F5", CultureInfo.InvariantCulture)).Append('\n');
}

/// <summary>A word about this server, for the JSON form alone.</summary>
public sealed class StringMetric(string name) : IMetric
{
    public string Value { get; set; } = "";

    public void Serialize(JsonObject metrics) => metrics[name] = Value;

    public void Serialize(StringBuilder text)
    {
    }
}

/// <summary>Which build runs, as the labels of a line for Prometheus.</summary>
public sealed class BuildInfoMetric(string name) : IMetric
{
    private string _commit = "";
    private string _branch = "";
    private string _version = "";
    private string _teamcityBuild = "";

    public void Set(BuildInfoProvider buildInfo, string version) =>
        (_commit, _branch, _version, _teamcityBuild) = (buildInfo.Commit, buildInfo.BranchName, version, buildInfo.BuildId);

    public void Serialize(JsonObject metrics)
    {
    }

    public void Serialize(StringBuilder text) => text.Append(CultureInfo.InvariantCulture,
        $"{name}{{commit=\"{Escape(_commit)}\", branch=\"{Escape(_branch)}\", version=\"{Escape(_version)}\", "
        + $"teamcity_build=\"{Escape(_teamcityBuild)}\"}} 1\n");

    /// <summary>One wrong sign would cost Prometheus all figures.</summary>
    private static string Escape(string label) => label.Replace("\\", "\\\\").Replace("\"", "\\\"").Replace("\n", "\\n");
}
