using System.Runtime.CompilerServices;
using Engine;
using Engine.Desktop;

namespace Tharnfall.Play;

/// <summary>Says what a frame of a running fight costs, and which part of it.</summary>
internal sealed class FrameMeasure(Runtime runtime, GameWindow window, PlayedGame game)
{
    /// <summary>How long a frame lasts for the match while nobody plays in real time.</summary>
    public const double Step = 1 / 30.0;
    private const int WarmUp = 300;

    private readonly record struct Frame(double Whole, double Simulation, double Drawing, int Triangles, int Calls, long Bytes);

    /// <summary>Only frames in which the player's creature fights count; the screens between two lives are played through.</summary>
    public void Run(int count)
    {
        var frames = new List<Frame>(count);
        for (var fought = 0; frames.Count < count && !runtime.IsQuitting;)
        {
            if (!game.IsFighting || fought++ < WarmUp) runtime.Step(Step);
            else if (Measure() is var frame && game.IsFighting) frames.Add(frame);
        }

        if (frames.Count > 0) Report(frames);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private Frame Measure()
    {
        var (started, before) = (runtime.Clock.RealTime, GC.GetAllocatedBytesForCurrentThread());
        runtime.Step(Step);
        return new Frame(
            (runtime.Clock.RealTime - started) * 1000, game.SimulationTime, window.DrawTime, window.Counts.Triangles, window.Counts.Calls,
            GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private void Report(List<Frame> frames)
    {
        double Quantile(Func<Frame, double> value, double share = 0.5) => frames.Select(value).Order().ElementAt((int)(frames.Count * share));

        Console.WriteLine($"""
            {frames.Count} frames of {runtime.Screen.Width}x{runtime.Screen.Height}, drawn at {GGXRenderSettings.ResolutionScale:P0} of the size
              middle frame {Quantile(frame => frame.Whole),6:0.0} ms (99 of 100 under {Quantile(frame => frame.Whole, 0.99):0.0})
              simulation   {Quantile(frame => frame.Simulation),6:0.0} ms
              update       {Quantile(frame => frame.Whole - frame.Simulation - frame.Drawing),6:0.0} ms
              drawing      {Quantile(frame => frame.Drawing),6:0.0} ms: {Quantile(frame => frame.Triangles)} triangles in {Quantile(frame => frame.Calls)} draws
              allocations  in {frames.Count(frame => frame.Bytes > 0)} frames, {frames.Sum(frame => frame.Bytes)} bytes in all
              memory       {System.Diagnostics.Process.GetCurrentProcess().PeakWorkingSet64 >> 20} MB at most
            """);
    }
}
