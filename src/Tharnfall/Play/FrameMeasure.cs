using Engine;
using Engine.Desktop;

namespace Tharnfall.Play;

/// <summary>Says what a frame of a running fight costs, and which part of it.</summary>
internal static class FrameMeasure
{
    /// <summary>How long a frame lasts for the match while nobody plays in real time.</summary>
    public const double Step = 1 / 30.0;
    private const int WarmUp = 300;

    public static void Run(Runtime runtime, GameWindow window, PlayedGame game, int frames)
    {
        while (!game.IsFighting && !runtime.IsQuitting) runtime.Step(Step);
        for (var frame = 0; frame < WarmUp; frame++) runtime.Step(Step);
        List<double> whole = new(frames), drawing = new(frames), simulation = new(frames);
        var allocated = new List<double>(frames);
        for (var frame = 0; frame < frames; frame++)
        {
            var (started, before) = (runtime.Clock.RealTime, GC.GetAllocatedBytesForCurrentThread());
            runtime.Step(Step);
            allocated.Add(GC.GetAllocatedBytesForCurrentThread() - before);
            whole.Add((runtime.Clock.RealTime - started) * 1000);
            drawing.Add(window.DrawTime);
            simulation.Add(game.SimulationTime);
        }

        Console.WriteLine(
            $"{frames} frames of {runtime.Screen.Width}x{runtime.Screen.Height}: {Middle(whole):0.0} ms, of which simulation {Middle(simulation):0.0}, " +
            $"drawing {Middle(drawing):0.0}; {window.Counts.Triangles} triangles in {window.Counts.Calls} draws; {Middle(allocated):0} bytes in the middle frame, {allocated.Average():0} on average; " +
            $"drawn at {GGXRenderSettings.ResolutionScale:P0} of the size");
    }

    private static double Middle(List<double> values)
    {
        values.Sort();
        return values[values.Count / 2];
    }
}
