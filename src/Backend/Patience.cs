using Nexarch.Common.Logging;

namespace Backend;

/// <summary>
/// Asks a grain again after a failure on the way, such as the death of the process that it lived in. Requests carry their transaction's id,
/// so none is carried out twice.
/// </summary>
internal static class Patience
{
    /// <summary>Clients and match servers wait for half a minute.</summary>
    private static readonly TimeSpan Limit = TimeSpan.FromSeconds(20);

    private static readonly ILog Log = LastingLog.Of(typeof(Patience));

    public static async Task<T> Repeat<T>(Func<Task<T>> ask)
    {
        var started = Environment.TickCount64;
        while (true)
        {
            try
            {
                return await ask();
            }
            catch (Exception error) when (
                error is TimeoutException or OrleansException && Environment.TickCount64 - started < Limit.TotalMilliseconds)
            {
                Log.Debug($"Asking again: {error.Message}");
                await Task.Delay(TimeSpan.FromMilliseconds(100));
            }
        }
    }

    public static Task Repeat(Func<Task> ask) => Repeat(async () =>
    {
        await ask();
        return true;
    });
}
