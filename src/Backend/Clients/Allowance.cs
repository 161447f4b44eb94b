namespace Backend.Clients;

/// <summary>How much one client may ask: more at times, but no more than this in the long run. Whoever is faster has to wait.</summary>
internal sealed class Allowance
{
    private const double RequestsPerSecond = 20;
    private const double BytesPerSecond = 64 * 1024;

    /// <summary>So many seconds' worth can be saved up.</summary>
    private const double Savings = 10;

    private double _spentUntil = Now;

    private static double Now => Environment.TickCount64 / 1000.0;

    public Task Take(int bytes, CancellationToken cancellation)
    {
        _spentUntil = Math.Max(_spentUntil, Now - Savings) + Math.Max(1 / RequestsPerSecond, bytes / BytesPerSecond);
        var wait = _spentUntil - Now;
        return wait > 0 ? Task.Delay(TimeSpan.FromSeconds(wait), cancellation) : Task.CompletedTask;
    }
}
