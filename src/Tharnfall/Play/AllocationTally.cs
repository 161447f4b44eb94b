using Client.Battle;

namespace Tharnfall.Play;

/// <summary>
/// Counts the frames of a battle in which the main thread allocated. Between two lives screens open and are filled, and a line of the log
/// is a new text: such frames are counted apart.
/// </summary>
/// <param name="screen">What the player is at; null outside a battle, where nothing is counted.</param>
/// <param name="loggedLines">How many there have been so far.</param>
public sealed class AllocationTally(Func<BattleState?> screen, Func<int> loggedLines)
{
    private (BattleState? Screen, int Lines, long Bytes) _before;
    private int _logging;
    private int _screenFrames;
    private int _allocatingScreenFrames;

    public int FightFrames { get; private set; }

    /// <summary>Frames of the fight that allocated and logged nothing.</summary>
    public int Allocating { get; private set; }

    /// <summary>What those allocated together.</summary>
    public long Bytes { get; private set; }

    public void BeginFrame() => _before = (screen(), loggedLines(), GC.GetAllocatedBytesForCurrentThread());

    public void EndFrame()
    {
        var bytes = GC.GetAllocatedBytesForCurrentThread() - _before.Bytes;
        if (_before.Screen is null) return;
        if (_before.Screen != BattleState.Battle || screen() != BattleState.Battle)
        {
            _screenFrames++;
            if (bytes > 0) _allocatingScreenFrames++;
            return;
        }

        FightFrames++;
        if (bytes == 0) return;
        if (loggedLines() != _before.Lines) _logging++;
        else (Allocating, Bytes) = (Allocating + 1, Bytes + bytes);
    }

    public override string ToString() =>
        $"in {Allocating} of {FightFrames} frames of the fight, {Bytes} bytes in all; counted apart: {_logging} that wrote to the log, "
        + $"{_allocatingScreenFrames} of {_screenFrames} on the screens between two lives";
}
