using System.Runtime.CompilerServices;
using Engine;
using Engine.Desktop;

namespace Tharnfall.Play;

/// <summary>Says what a frame of a running fight costs, and which part of it.</summary>
/// <param name="step">Seconds that a frame lasts for the game; null where it keeps real time, as a server wants it.</param>
internal sealed class FrameMeasure(Runtime runtime, GameWindow window, PlayedGame game, ErrorCount log, double? step)
{
    /// <summary>How long a frame lasts for the match while nobody plays in real time.</summary>
    public const double Step = 1 / 30.0;

    private const int WarmUp = 300;

    private readonly List<Frame> _frames = [];
    private readonly AllocationTally _allocations = new(() => game.Battle, () => log.Lines);

    /// <summary>Plays until so many frames were timed: those in which the player's creature fights.</summary>
    public void Run(int count)
    {
        // A picture that shrinks to keep its time would measure nothing.
        window.KeepsFullSize = true;
        for (var fought = 0; _frames.Count < count && !runtime.IsQuitting; fought += game.IsFighting ? 1 : 0)
        {
            if (fought < WarmUp) runtime.Step(step);
            else Measure();
            if (step is null) runtime.WaitForNextFrame();
        }
    }

    public void Report()
    {
        if (_frames.Count == 0) return;
        double Quantile(Func<Frame, double> value, double share = 0.5) =>
            _frames.Select(value).Order().ElementAt((int)(_frames.Count * share));

        var (size, scale) = ($"{runtime.Screen.Width}x{runtime.Screen.Height}", GGXRenderSettings.ResolutionScale);
        var (triangles, calls) = (Quantile(frame => frame.Triangles), Quantile(frame => frame.Calls));
        Console.WriteLine($"""
            {_frames.Count} frames of {size}, drawn at {scale:P0} of the size
              middle frame {Quantile(frame => frame.Whole),6:0.0} ms (99 of 100 under {Quantile(frame => frame.Whole, 0.99):0.0})
              simulation   {Quantile(frame => frame.Simulation),6:0.0} ms
              update       {Quantile(frame => frame.Whole - frame.Simulation - frame.Drawing),6:0.0} ms
              drawing      {Quantile(frame => frame.Drawing),6:0.0} ms: {triangles} triangles in {calls} draws
              memory       {System.Diagnostics.Process.GetCurrentProcess().PeakWorkingSet64 >> 20} MB at most
              allocations  {_allocations}
            """);
    }

    /// <summary>For the second game of a process.</summary>
    public void ReportRepetition() => Console.WriteLine($"""
        Played again with everything built anew, but for the lambdas, literals and comparers that .NET makes once in a process
          allocations  {_allocations}
        """);

    // Stays a frame of its own in the stacks of a trace.
    [MethodImpl(MethodImplOptions.NoInlining)]
    private void Measure()
    {
        var (started, wasFighting) = (runtime.Clock.RealTime, game.IsFighting);
        _allocations.BeginFrame();
        runtime.Step(step);
        _allocations.EndFrame();
        var whole = (runtime.Clock.RealTime - started) * 1000;
        if (wasFighting && game.IsFighting)
            _frames.Add(new Frame(whole, game.SimulationTime, window.DrawTime, window.Counts.Triangles, window.Counts.Calls));
    }

    private readonly record struct Frame(double Whole, double Simulation, double Drawing, int Triangles, int Calls);
}
