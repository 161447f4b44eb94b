/*
 * Gathers presses through a collector and an aggregator that share one runtime, and sends each
 * aggregated cell as a "heatmap" event. A batch leaves at two moments: when the window changes,
 * and when the collector calls OnQueueFull. Both go through SendAnalytic, which reads the cells,
 * labels them with the current window name and then clears them.
 */
using Client.View;
using Engine;
using Session.Models;

namespace Client.Analytics;

/// <summary>Reports where players press, one event for each cell, with the name of the screen that they saw.</summary>
public sealed class HeatmapHelper : IHeatmapHelper
{
    private readonly Runtime _runtime;
    private readonly IAnalyticsService _analyticsService;
    private readonly HeatmapCollector _collector;
    private readonly HeatmapAggregator _aggregator;
    private string _windowName = "";

    public HeatmapHelper(Runtime runtime, IAnalyticsService analyticsService)
    {
        (_runtime, _analyticsService) = (runtime, analyticsService);
        _collector = new HeatmapCollector(runtime) { OnQueueFull = SendAnalytic };
        _aggregator = new HeatmapAggregator(_collector);
    }

    public void SetActive(bool active) => _collector.Enabled = active;

    public void ChangeWindow(string windowName)
    {
        if (!_collector.Enabled) return;
        // Must come before the new name is stored: the presses still waiting were made on the old
        // window.
        SendAnalytic();
        _windowName = windowName;
    }

    private void SendAnalytic()
    {
        try
        {
            // The cast keeps the fraction, so 1920 by 1080 gives about 1.78.
            var aspect = _runtime.Screen.Width / (float)_runtime.Screen.Height;
            foreach (var (position, size, count) in _aggregator.GetData())
            {
                _analyticsService.SendEvent("heatmap", new Dictionary<string, object>
                {
                    ["screen"] = _windowName, ["aspect_ratio"] = aspect, ["size"] = $"{Round(size.X)}x{Round(size.Y)}",
                    ["x"] = Round(position.X), ["y"] = Round(position.Y), ["count"] = count,
                });
            }

            // Reached only after the whole batch was handed over; an exception skips it and the
            // cells stay.
            _aggregator.Clear();
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
        }
    }

    private static int Round(float value) => (int)MathF.Round(value);
}
