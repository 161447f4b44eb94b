/*
 * Copies the engine's clock into volatile static fields on update, so that other threads can read
 * them without touching the clock; both are 0 before the first update.
 */
using VX.Common.Engine;

namespace VX.Logs.Engine;

/// <summary>Frame and time of the engine, readable from any thread.</summary>
public sealed class EngineTimeSingletoneBehavior : SingletonBehavior<EngineTimeSingletoneBehavior>
{
    private static volatile int _frameCount;
    private static volatile float _realTimeSinceStartup;

    public static int FrameCount => _frameCount;

    public static float RealTimeSinceStartup => _realTimeSinceStartup;

    protected override void OnUpdate()
    {
        _frameCount = Clock.Frame;
        _realTimeSinceStartup = (float)Clock.RealTime;
    }
}
