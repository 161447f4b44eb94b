using Microsoft.Extensions.Hosting;
using Nexarch.Common.Logging;

namespace Backend.Tasks;

/// <summary>Every process calls the grain of due tasks once a second, so that it always lives somewhere.</summary>
internal sealed class DueTasksClock(IGrainFactory grains) : BackgroundService
{
    private static readonly ILog Log = LogManager.Create<DueTasksClock>();

    protected override async Task ExecuteAsync(CancellationToken stoppingToken)
    {
        using var timer = new PeriodicTimer(TimeSpan.FromSeconds(1));
        while (await timer.WaitForNextTickAsync(stoppingToken))
        {
            try
            {
                await grains.GetGrain<IDueTasksGrain>(0).RunDue();
            }
            catch (Exception error) when (!stoppingToken.IsCancellationRequested)
            {
                Log.Warn($"Due tasks wait: {error.Message}");
            }
        }
    }
}
