using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Testing;

/// <summary>Waits for what takes its own time. A test that has waited in vain says for what.</summary>
internal static class Waiting
{
    /// <summary>Enough for a machine that is busy with many other tests.</summary>
    public static readonly TimeSpan Patience = TimeSpan.FromMinutes(5);

    /// <param name="step">Brings it nearer; done before each further look.</param>
    /// <param name="awaited">The condition as it is written in the test.</param>
    /// <param name="describe">Says how far it came, for whoever reads that it was in vain.</param>
    public static void Until(
        Func<bool> isDone, Action? step = null, [CallerArgumentExpression(nameof(isDone))] string awaited = "", Func<string>? describe = null)
    {
        for (var waited = Stopwatch.StartNew(); !isDone(); Thread.Sleep(1))
        {
            Check(waited, awaited, describe);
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

    /// <summary>For what a backend has to be asked, no oftener than players do.</summary>
    /// <inheritdoc cref="Until"/>
    public static async Task UntilAsync(Func<Task<bool>> isDone, [CallerArgumentExpression(nameof(isDone))] string awaited = "")
    {
        for (var waited = Stopwatch.StartNew(); !await isDone(); await Task.Delay(50)) Check(waited, awaited);
    }

    /// <summary>What a task brings.</summary>
    public static async Task<T> For<T>(Task<T> task, [CallerArgumentExpression(nameof(task))] string awaited = "")
    {
        await UntilAsync(() => task.IsCompleted, awaited: awaited);
        return await task;
    }

    private static void Check(Stopwatch waited, string awaited, Func<string>? describe = null) => Assert.True(
        waited.Elapsed < Patience, $"Waited in vain for {awaited}{(describe is null ? "" : $": {describe()}")}");
}
