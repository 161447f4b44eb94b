using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Testing;

/// <summary>Waits for what takes its own time. A test that has waited in vain says for what.</summary>
internal static class Waiting
{
    /// <summary>Enough for a machine that is busy with many other tests.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(5);

    /// <param name="step">Brings it nearer; done before each further look.</param>
    /// <param name="awaited">The condition as it is written in the test.</param>
    public static void Until(Func<bool> isDone, Action? step = null, [CallerArgumentExpression(nameof(isDone))] string awaited = "")
    {
        for (var waited = Stopwatch.StartNew(); !isDone(); Thread.Sleep(1))
        {
            Check(waited, awaited);
            step?.Invoke();
        }
    }

    /// <inheritdoc cref="Until"/>
    public static async Task UntilAsync(
        Func<bool> isDone, Action? step = null, [CallerArgumentExpression(nameof(isDone))] string awaited = "")
    {
        for (var waited = Stopwatch.StartNew(); !isDone(); await Task.Delay(2))
        {
            Check(waited, awaited);
            step?.Invoke();
        }
    }

    private static void Check(Stopwatch waited, string awaited) => Assert.True(waited.Elapsed < Patience, $"Waited in vain for {awaited}");
}
