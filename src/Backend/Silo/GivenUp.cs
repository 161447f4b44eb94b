using System.Diagnostics;
using Nexarch.Common.Logging;

namespace Backend.Silo;

/// <summary>
/// Ends the process once Orleans can't go on, most often since the others have taken its players over. Orleans would write pages about its
/// own calls, and end as if it had crashed.
/// </summary>
internal sealed class GivenUp : IFatalErrorHandler
{
    private static readonly ILog Log = LastingLog.Of<GivenUp>();

    public bool IsUnexpected(Exception exception) => true;

    public void OnFatalException(object? sender, string? context, Exception? exception)
    {
        Log.Info($"Orleans ends: {context} {exception?.Message}");
        Log.Error("The other backends go on without this one, which they could not reach. It ends: start it again");
        // While it hears players, they don't go elsewhere: whatever still wants to end in order has a second.
        _ = Task.Delay(1000).ContinueWith(_ => Process.GetCurrentProcess().Kill(), TaskScheduler.Default);
        Environment.Exit(1);
    }
}
