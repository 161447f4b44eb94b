using System.Text.Json;
using VelCheats.Log;
using VX.Logs.Engine;

namespace Tharn.Common.Logger;

/// <summary>Asks the game server now and then who damaged whom, and keeps the latest ticks for the developer tools.</summary>
public sealed class GameServerDamageLogProvider : ILogProvider
{
    /// <summary>Seconds between two questions.</summary>
    public const float UpdatePeriod = 2;

    private const int TickSize = 1000;

    private readonly SortedList<int, List<LogEntry>> _sortedLogs = [];
    private readonly Func<double> _realTime;
    private readonly Action<Action<string>> _download;
    private double _nextPoll;
    private int _processedTick;

    public GameServerDamageLogProvider()
        : this(() => Environment.TickCount64 / 1000.0, Log.DownloadGameServerDamageLog)
    {
    }

    public GameServerDamageLogProvider(Func<double> realTime, Action<Action<string>> download)
    {
        _realTime = realTime;
        _download = download;
    }

    public event Action? Changed;

    /// <summary>Whether <see cref="Update"/> asks; the first question goes out at once.</summary>
    public bool Active
    {
        get;
        set
        {
            field = value;
            _nextPoll = 0;
        }
    }

    /// <summary>A new game starts from its first tick; none ends the questions.</summary>
    public string? GameId
    {
        get;
        set
        {
            field = value;
            _processedTick = 0;
            Active &= !string.IsNullOrEmpty(value);
        }
    }

    /// <summary>The local player, whose own damage stands out.</summary>
    public string? PlayerId { get; set; }

    public IReadOnlyList<LogEntry> LogEntries => _sortedLogs.Values.SelectMany(entries => entries).ToList();

    public void Clear()
    {
        _sortedLogs.Clear();
        Changed?.Invoke();
    }

    public void Terminate()
    {
    }

    public void Update()
    {
        var now = _realTime();
        if (Active && now >= _nextPoll)
        {
            _nextPoll = now + UpdatePeriod;
            _download(Read);
        }
    }

    private void Read(string response)
    {
        try
        {
            var added = Parse(response);
            foreach (var (tick, entry) in added)
            {
                if (!_sortedLogs.TryGetValue(tick, out var entries)) _sortedLogs.Add(tick, entries = []);

                entries.Add(entry);
                _processedTick = Math.Max(_processedTick, tick);
            }

            while (_sortedLogs.Count > TickSize) _sortedLogs.RemoveAt(0);

            if (added.Count > 0) Changed?.Invoke();
        }
        catch (Exception exception)
        {
            Log.Error("Can't parse response for damage logs: " + exception.Message);
        }
    }

    private List<(int Tick, LogEntry Entry)> Parse(string response)
    {
        using var document = JsonDocument.Parse(response);
        var added = new List<(int, LogEntry)>();
        if (!document.RootElement.TryGetProperty("Damages", out var damages) || damages.ValueKind != JsonValueKind.Array) return added;

        foreach (var damage in damages.EnumerateArray())
        {
            var tick = int.Parse(Text("Tick"));
            if (tick > _processedTick)
            {
                var type = Text("PlayerId") == PlayerId ? EngineLogType.Error : EngineLogType.Warning;
                var message = $"{tick}: From = {Text("From")}; To = {Text("To")}; Amount = {Text("Amount")}; HitCount = {Text("HitCount")}";
                added.Add((tick, new LogEntry(type, message, null)));
            }

            string Text(string name) => damage.GetProperty(name).ToString();
        }

        return added;
    }
}
