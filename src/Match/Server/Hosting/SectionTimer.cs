using Engine;
using Tharn.Common.Logger;

namespace Tharn.Server;

/// <summary>Warns of parts of a frame that took too long: they hold up every match of the server.</summary>
internal sealed class SectionTimer(ITime time)
{
    private const long SlowMs = 100;
    private long _start;

    public void Begin() => _start = time.ElapsedMilliseconds;

    /// <summary>Ends a section, where the next begins.</summary>
    public void End(string name)
    {
        var now = time.ElapsedMilliseconds;
        if (now - _start > SlowMs) Log.Warning($"{name} taken {now - _start} milliseconds");
        _start = now;
    }
}
