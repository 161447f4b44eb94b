using Client.Battle.States;

namespace Tharnfall.Play;

/// <summary>
/// Counts the frames of a battle in which the main thread allocated. A screen may do so as it opens, and a line of the log is a new text:
/// such frames are counted apart.
/// </summary>
/// <param name="screen">What the player is at; null outside a battle.</param>
/// <param name="loggedLines">How many there have been so far.</param>
public sealed class AllocationTally(Func<BattleState?> screen, Func<int> loggedLines)
{
    private (BattleState? Screen, int Lines, long Bytes) _before;

    /// <summary>All that were looked at.</summary>
    public int Frames { get; private set; }

    /// <summary>Frames that allocated without a reason.</summary>
    public int Allocating { get; private set; }

    /// <summary>What those allocated together.</summary>
    public long Bytes { get; private set; }

    public int OpeningScreens { get; private set; }

    public int Logging { get; private set; }

    public void BeginFrame() => _before = (screen(), loggedLines(), GC.GetAllocatedBytesForCurrentThread());

    public void EndFrame()
    {
        var bytes = GC.GetAllocatedBytesForCurrentThread() - _before.Bytes;
        if (_before.Screen is null) return;
        Frames++;
        if (bytes == 0) return;
        if (screen() != _before.Screen) OpeningScreens++;
        else if (loggedLines() != _before.Lines) Logging++;
        else (Allocating, Bytes) = (Allocating + 1, Bytes + bytes);
    }

    public override string ToString() =>
        $"in {Allocating} of {Frames} frames, {Bytes} bytes in all; besides in {OpeningScreens} that opened a screen and {Logging} that logged";
}
