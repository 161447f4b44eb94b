using System.Diagnostics;

namespace VX.NativeServices;

/// <summary>
/// Waits for a service that may have to ask the player: he may think as long as he wants, but the service may not stay silent.
/// </summary>
public static class SheetPatience
{
    private static readonly TimeSpan Look = TimeSpan.FromMilliseconds(50);

    /// <param name="patience">Only the time in which nobody is asked counts.</param>
    public static async Task Await(this ISheet sheet, Task answer, TimeSpan patience)
    {
        var silence = Stopwatch.StartNew();
        while (await Task.WhenAny(answer, Task.Delay(Look)) != answer)
        {
            if (sheet.IsAsking) silence.Restart();
            else if (silence.Elapsed > patience) throw new TimeoutException("A service of the device does not answer.");
        }

        await answer;
    }

    public static async Task<T> Await<T>(this ISheet sheet, Task<T> answer, TimeSpan patience)
    {
        await sheet.Await((Task)answer, patience);
        return await answer;
    }
}
