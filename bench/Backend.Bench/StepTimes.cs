using System.Globalization;
using System.Text.RegularExpressions;
using Nexarch.Common.Logging;

/// <summary>Adds up what the engine logs of its operations: how long their longest steps took.</summary>
internal sealed partial class StepTimes : ILogFactory
{
    private readonly Dictionary<string, double> _times = [];
    private int _operations;

    public ILog Create(string name) => name.EndsWith("EngineCore", StringComparison.Ordinal) ? new Recorder(this) : NullLog.Instance;

    /// <summary>Off once they are told: writing them down takes time too.</summary>
    public bool IsOn { get; set; } = true;

    public void Clear()
    {
        lock (_times)
        {
            _times.Clear();
            _operations = 0;
        }
    }

    public void Report()
    {
        lock (_times)
        {
            foreach (var (step, time) in _times.OrderByDescending(entry => entry.Value).Take(10))
                Console.WriteLine($"{1000 * time / _operations,8:0} µs {step}");
        }
    }

    /// <summary>Each line names the steps that took most of its operation.</summary>
    private void Add(string lifecycle)
    {
        lock (_times)
        {
            _operations++;
            foreach (Match step in Step().Matches(lifecycle[(lifecycle.LastIndexOf(':') + 1)..]))
            {
                var name = step.Groups["name"].Value;
                _times[name] = _times.GetValueOrDefault(name) + double.Parse(step.Groups["time"].Value, CultureInfo.InvariantCulture);
            }
        }
    }

    [GeneratedRegex(@"(?<name>\w+) (?<time>[\d.]+) ms")]
    private static partial Regex Step();

    private sealed class Recorder(StepTimes times) : ILog
    {
        public bool IsDebugEnabled => times.IsOn;

        public bool IsInfoEnabled => false;

        public void Debug(string message) => times.Add(message);

        public void Info(string message)
        {
        }

        public void Warn(string message) => times.Add(message);

        public void Error(string message) => Console.Error.WriteLine(message);

        public void Error(string message, Exception exception) => Console.Error.WriteLine($"{message} {exception}");
    }
}
