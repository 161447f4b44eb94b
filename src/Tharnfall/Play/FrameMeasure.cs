using System.Runtime.CompilerServices;
using Engine;
using Engine.Desktop;

namespace Tharnfall.Play;

/// <summary>Says what a frame of a running fight costs, and which part of it.</summary>
internal sealed class FrameMeasure(Runtime runtime, GameWindow window, PlayedGame game, ErrorCount log)
{
    /// <summary>How long a frame lasts for the match while nobody plays in real time.</summary>
    public const double Step = 1 / 30.0;
    private const int WarmUp = 300;

    private readonly record struct Frame(double Whole, double Simulation, double Drawing, int Triangles, int Calls);

    private readonly List<Frame> _frames = [];

    /// <summary>Of all frames after the warm-up, those between two lives too.</summary>
    public AllocationTally Allocations { get; } = new(() => game.Battle, () => log.Lines);

    /// <summary>Plays until so many frames were timed: those in which the player's creature fights.</summary>
    public void Run(int count)
    {
        for (var fought = 0; fought < WarmUp && !runtime.IsQuitting; fought += game.IsFighting ? 1 : 0) runtime.Step(Step);
        if (Environment.GetEnvironmentVariable("CALM") is not null) { Console.WriteLine("MARK"); Thread.Sleep(1000); }
        while (_frames.Count < count && !runtime.IsQuitting) Measure();
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private void Measure()
    {
        var (started, wasFighting) = (runtime.Clock.RealTime, game.IsFighting);
        Allocations.BeginFrame();
        runtime.Step(Step);
        Allocations.EndFrame();
        var whole = (runtime.Clock.RealTime - started) * 1000;
        if (wasFighting && game.IsFighting)
            _frames.Add(new Frame(whole, game.SimulationTime, window.DrawTime, window.Counts.Triangles, window.Counts.Calls));
    }

    public void Report()
    {
        if (_frames.Count == 0) return;
        double Quantile(Func<Frame, double> value, double share = 0.5) => _frames.Select(value).Order().ElementAt((int)(_frames.Count * share));

        Console.WriteLine($"""
            {_frames.Count} frames of {runtime.Screen.Width}x{runtime.Screen.Height}, drawn at {GGXRenderSettings.ResolutionScale:P0} of the size
              middle frame {Quantile(frame => frame.Whole),6:0.0} ms (99 of 100 under {Quantile(frame => frame.Whole, 0.99):0.0})
              simulation   {Quantile(frame => frame.Simulation),6:0.0} ms
              update       {Quantile(frame => frame.Whole - frame.Simulation - frame.Drawing),6:0.0} ms
              drawing      {Quantile(frame => frame.Drawing),6:0.0} ms: {Quantile(frame => frame.Triangles)} triangles in {Quantile(frame => frame.Calls)} draws
              memory       {System.Diagnostics.Process.GetCurrentProcess().PeakWorkingSet64 >> 20} MB at most
              allocations  {Allocations}
            """);
    }

    /// <summary>For the second game of a process, in which no code runs for the first time.</summary>
    public void ReportRepetition() => Console.WriteLine($"The same game again, without what .NET makes once in a process\n  allocations  {Allocations}");
}
