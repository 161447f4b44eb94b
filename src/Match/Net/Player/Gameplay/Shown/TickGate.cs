using Tharn.Net.Prediction;

namespace Tharn.Net.Gameplay;

/// <summary>For views that work once for each tick that is shown, however many frames it lasts, or once in a while.</summary>
public struct TickGate
{
    private int _last;

    /// <param name="pause">Ticks from one pass to the next.</param>
    public bool Pass(int tick, int pause = 1)
    {
        // The clock may be corrected by some ticks, which are not shown anew. Farther back goes only the match itself.
        var passed = tick - _last;
        if (passed < pause && passed >= -SimTime.MaxWait) return false;
        _last = tick;
        return true;
    }
}
