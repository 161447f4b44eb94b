namespace Backend.Clients;

/// <summary>
/// How much one client may ask and be told: more at times, but no more than this in the long run. Whoever is faster has to wait.
/// </summary>
internal sealed class Allowance
{
    private const double RequestsPerSecond = 20;
    private const double BytesPerSecond = 64 * 1024;

    /// <summary>So many seconds' worth can be saved up.</summary>
    private const double Savings = 10;

    /// <summary>Whoever comes in needs the catalog at once.</summary>
    private const double FirstSavings = 2;

    private readonly Lock _lock = new();
    private double _spentUntil = Now - FirstSavings;

    private static double Now => Environment.TickCount64 / 1000.0;

    /// <summary>Waits until the client may ask that much.</summary>
    public Task Ask(int bytes, CancellationToken cancellation)
    {
        var wait = Spend(Math.Max(1 / RequestsPerSecond, bytes / BytesPerSecond)) - Now;
        return wait > 0 ? Task.Delay(TimeSpan.FromSeconds(wait), cancellation) : Task.CompletedTask;
    }

    /// <summary>The client's next request waits for it.</summary>
    public void Tell(int bytes) => Spend(bytes / BytesPerSecond);

    private double Spend(double seconds)
    {
        lock (_lock)
        {
            return _spentUntil = Math.Max(_spentUntil, Now - Savings) + seconds;
        }
    }
}
