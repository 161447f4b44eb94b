using System.Numerics;
using Engine;

namespace Client.Analytics;

/// <summary>Where players pressed. A cell counts in units of its own size.</summary>
public readonly record struct HeatmapData(Vector2 Position, Vector2 ScreenSize, int Count);

/// <summary>Remembers each press of a finger or of the mouse, while it is enabled.</summary>
public sealed class HeatmapCollector(Runtime runtime)
{
    private const int Capacity = 256;

    private List<HeatmapData> _points = new(Capacity);
    private bool _enabled;

    /// <summary>Raised with each point above <see cref="QueueFillLimit"/>, until somebody takes them.</summary>
    public Action? OnQueueFull { get; set; }

    public int QueueFillLimit { get; init; } = 150;

    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (value == _enabled) return;
            _enabled = value;
            if (value) runtime.Pointers.Pressed += RegisterClick;
            else runtime.Pointers.Pressed -= RegisterClick;
        }
    }

    public void RegisterClick(Vector2 position)
    {
        _points.Add(new HeatmapData(position, runtime.Screen.Size, 1));
        if (_points.Count > QueueFillLimit) OnQueueFull?.Invoke();
    }

    public IReadOnlyList<HeatmapData> ExtractHeatmapData()
    {
        var taken = _points;
        _points = new List<HeatmapData>(Capacity);
        return taken;
    }
}

/// <summary>Sums what a collector has into square cells.</summary>
/// <param name="resolution">Pixels of a cell's side.</param>
public sealed class HeatmapAggregator(HeatmapCollector source, int resolution = 5)
{
    private readonly OrderedDictionary<(int X, int Y), HeatmapData> _cells = [];

    /// <summary>In the order in which the cells were first touched.</summary>
    public IEnumerable<HeatmapData> GetData()
    {
        var scale = 1f / resolution;
        foreach (var point in source.ExtractHeatmapData())
        {
            var position = point.Position * scale;
            var key = ((int)position.X, (int)position.Y);
            _cells[key] = _cells.TryGetValue(key, out var cell)
                ? cell with { Count = cell.Count + 1 }
                : new HeatmapData(position, point.ScreenSize * scale, 1);
        }

        return _cells.Values;
    }

    public void Clear() => _cells.Clear();
}
