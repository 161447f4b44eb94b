namespace Client.Tools;

/// <summary>What one measured item has come to.</summary>
/// <param name="Content">What was measured.</param>
/// <param name="Fps">0 where a benchmark measures no frames.</param>
/// <param name="Frames">Or what else was drawn while it was measured.</param>
/// <param name="Time">Milliseconds, where a benchmark measures how long something takes.</param>
public readonly record struct BenchmarkResult(string Benchmark, string Content, double Fps = 0, int Frames = 0, double Time = 0);

/// <summary>Start values of the benchmarks' settings. Seconds, where nothing else is said.</summary>
public static class BenchmarkDefaults
{
    public const float BenchmarkDuration = 10;
    public const float WarmUpDuration = 2;
    public const float WeaponPerSecond = 30;
    public const int TharnCount = 30;
    public const float FxPerSecond = 100;
    public const float FxKillTimer = 2;
    public const float SceneBenchmarkDuration = 30;
    public const int SceneRenderIterations = 5;
    public const uint ResourceSystemMaxRequestsCount = 20;
}
