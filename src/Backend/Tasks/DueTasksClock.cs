using System.Diagnostics;
using Microsoft.Extensions.Hosting;
using Nexarch.Common.Logging;

namespace Backend.Tasks;

/// <summary>Every process calls the grain of due tasks once a second, so that it always lives somewhere.</summary>
internal sealed class DueTasksClock(IGrainFactory grains) : BackgroundService
{
    private static readonly TimeSpan NoticedJump = TimeSpan.FromSeconds(10);

    /// <summary>A restart of the database, or of another backend, is shorter, and nobody has to do anything about it.</summary>
    private static readonly TimeSpan NoticedDelay = TimeSpan.FromSeconds(5);

    private static readonly ILog Log = LastingLog.Of<DueTasksClock>();

    private long _lastRun = Stopwatch.GetTimestamp();
    private bool _isWaiting;

    protected override async Task ExecuteAsync(CancellationToken stoppingToken)
    {
        using var timer = new PeriodicTimer(TimeSpan.FromSeconds(1));
        var (time, counter) = (DateTime.UtcNow, Stopwatch.GetTimestamp());
        while (await timer.WaitForNextTickAsync(stoppingToken))
        {
            var jump = DateTime.UtcNow - time - Stopwatch.GetElapsedTime(counter);
            (time, counter) = (DateTime.UtcNow, Stopwatch.GetTimestamp());
            if (jump.Duration() > NoticedJump)
            {
                var (direction, length) = (jump > TimeSpan.Zero ? "forward" : "back", TimeSpan.FromSeconds(Math.Round(jump.Duration().TotalSeconds)));
                Log.Warn($"This machine's clock was put {direction} by {length}. Gifts, seasons and premium go by it: let NTP keep it");
            }

            try
            {
                await grains.GetGrain<IDueTasksGrain>(0).RunDue();
                _lastRun = Stopwatch.GetTimestamp();
                NoteWaiting(false, "Due tasks run again");
            }
            catch (Exception error) when (!stoppingToken.IsCancellationRequested)
            {
                if (Stopwatch.GetElapsedTime(_lastRun) > NoticedDelay) NoteWaiting(true, $"Due tasks wait: {error.Message}");
            }
        }
    }

    /// <summary>Once when it begins and once when it is over.</summary>
    private void NoteWaiting(bool isWaiting, string message)
    {
        if (_isWaiting != isWaiting)
        {
            _isWaiting = isWaiting;
            Log.Warn(message);
        }
    }
}
