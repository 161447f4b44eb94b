namespace Tharn.Sim.Systems;

/// <summary>Seconds to ticks and back; a tick is 0.05 s.</summary>
public static class TimeUtils
{
    public static int GetTimeInTicks(float timeInS) => Engine.Numbers.ToInt32(timeInS * GameState.Hz);
    public static float GetTimeInSeconds(int finalTick, int currentTick) => (finalTick - currentTick) * GameState.TickDurationSec;
    public static float GetTimeInSeconds(int timeInTicks) => timeInTicks * GameState.TickDurationSec;
    public static float GetValuePerTick(float valuePerS) => valuePerS * GameState.TickDurationSec;
    public static float GetValuePerSquaredTick(float valuePerSquaredS) => valuePerSquaredS * 0.0025f;
    public static float GetProgressPerTick(float progressDurationS) => GameState.TickDurationSec / progressDurationS;
    public static float GetProgress(int currentTick, int endTick, int durationTicks) => 1 - (float)(endTick - currentTick) / durationTicks;
    public static float GetProgress(int remainingTicks, int durationTicks) => 1 - (float)remainingTicks / durationTicks;
}
