using System.Globalization;
using Nexarch.Common.Logging;

/// <summary>Adds up what the engine logs of its operations: how long each step took until the next one began.</summary>
internal sealed class StepTimes : ILogFactory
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

    private void Add(string lifecycle)
    {
        var steps = lifecycle.Split('\n').Skip(1).Select(line => line.Trim().Split("ms ")).Where(parts => parts.Length == 2)
            .Select(parts => (Step: parts[1].Trim(), At: double.Parse(parts[0], CultureInfo.InvariantCulture))).ToList();
        lock (_times)
        {
            _operations++;
            for (var i = 0; i + 1 < steps.Count; i++)
                _times[steps[i].Step] = _times.GetValueOrDefault(steps[i].Step) + steps[i + 1].At - steps[i].At;
        }
    }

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
