using System.Globalization;
using System.Numerics;
using Engine;
using Engine.Desktop;
using Tharnfall.Gallery;
using Tharnfall.Play;
using Workshop;

namespace Tharnfall.Commands;

/// <summary>Shows one animal, weapon, landmark, arena or staged scene alone, for whoever works on how things look.</summary>
public static class GalleryCommand
{
    private const double Step = 1 / 60.0;

    public static readonly Command Command = new(
        "gallery", "show one thing alone: gallery sprinter [--screenshot FILE --at SECONDS]; without a name it lists all", Run);

    private static int Run(Arguments arguments)
    {
        var name = arguments.Word();
        if (name == EffectsTour.Name) return RunTour(arguments);
        var pictures = new Screenshots(arguments);
        var (width, height) = arguments.WindowSize();
        var frames = arguments.Number("measure", 0, about: "says what so many frames cost");
        var showsSolids = arguments.Flag("solids", "lays the colliders over it");
        var camera = ReadCamera(arguments);
        var isLow = arguments.Flag("low", "with the lowest graphics");
        var isFull = arguments.Flag("full", "sharp, however slow the machine is");
        arguments.End();

        var exhibits = Exhibits.List(new Kiln(ContentFiles.Builder));
        if (name is null) throw new UsageException($"name what to show.{List(exhibits.Keys.Append(EffectsTour.Name))}");
        if (!exhibits.TryGetValue(name, out var show))
        {
            var guess = Spelling.Suggest(name, exhibits.Keys);
            throw new UsageException($"there is no \"{name}\"{(guess.Length > 0 ? guess : $"; {Command.Program} gallery lists all.")}");
        }

        using var runtime = new Runtime();
        runtime.Clock.TargetRate = 60;
        using var window = new GameWindow(runtime, $"Tharnfall gallery: {name}", width, height);
        show(runtime);
        if (showsSolids) Exhibits.ShowSolids(runtime, name);
        if (camera is { } places) Exhibits.HoldCamera(runtime, places.From, places.To);
        window.KeepsFullSize = isFull;
        if (isLow) GfxSettings.Preset = GfxSettings.QualityPreset.Low;
        if (frames > 0) return Measure(runtime, window, frames);
        if (pictures.IsEmpty) runtime.Run();
        else pictures.Take(runtime, window, () => runtime.Clock.Time + (Step * 1.5), static () => Step);
        return 0;
    }

    private static string List(IEnumerable<string> names) =>
        string.Concat(names.Chunk(6).Select(line => $"{Environment.NewLine}  {string.Join(", ", line)}"));

    private static int RunTour(Arguments arguments)
    {
        var (folder, only, mapId) = (arguments.Text("into", "FOLDER", "saves a picture of each effect"),
            arguments.Text("only", about: "those whose names fit this pattern") ?? "",
            arguments.Text("map", "MAP") ?? "Basin");
        var (width, height) = arguments.WindowSize();
        arguments.End();

        using var runtime = new Runtime();
        runtime.Clock.TargetRate = 60;
        using var window = new GameWindow(runtime, "Tharnfall gallery: effects", width, height);
        using var errors = new ErrorCount { Least = EngineLogLevel.Warning };
        var faults = new EffectsTour(runtime, window, folder).Run(only, mapId);
        if (errors.Count > 0) faults.Add($"Errors were logged during the tour: {errors.Count}.");
        faults.ForEach(Console.Error.WriteLine);
        return faults.Count == 0 ? 0 : 1;
    }

    /// <summary>Six numbers: where the camera stands, and what it looks at.</summary>
    private static (Vector3 From, Vector3 To)? ReadCamera(Arguments arguments)
    {
        if (arguments.Text("camera", "X,Y,Z,X,Y,Z", "where it stands, and what it looks at") is not { } text) return null;
        var numbers = text.Split(',')
            .Select(part => float.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : float.NaN).ToArray();
        if (numbers.Length != 6 || numbers.Contains(float.NaN))
            throw new UsageException($"--camera takes two places, such as 0,20,-40,0,2,0, not \"{text}\".");
        return (new Vector3(numbers.AsSpan(0, 3)), new Vector3(numbers.AsSpan(3, 3)));
    }

    private static int Measure(Runtime runtime, GameWindow window, int count)
    {
        for (var warmUp = 0; warmUp < 60; warmUp++) runtime.Step(Step);
        var frames = new List<MeasuredFrame>(count);
        var worked = Environment.CpuUsage.TotalTime;
        for (var frame = 0; frame < count; frame++)
        {
            var (started, allocated, collections) = (runtime.Clock.RealTime, GC.GetAllocatedBytesForCurrentThread(), GC.CollectionCount(0));
            runtime.Step(Step);
            frames.Add(new MeasuredFrame(
                frame, (runtime.Clock.RealTime - started) * 1000, window.DrawTime, GC.GetAllocatedBytesForCurrentThread() - allocated,
                GC.CollectionCount(0) > collections));
        }

        worked = Environment.CpuUsage.TotalTime - worked;
        frames.Sort(static (a, b) => a.Time.CompareTo(b.Time));
        Console.WriteLine(
            $"{count} frames of {runtime.Screen.Width}x{runtime.Screen.Height}: "
            + $"best {frames[0].Time:F1} ms, middle {frames[count / 2].Time:F1} ms, worst {frames[^1].Time:F1} ms, "
            + $"{worked.TotalMilliseconds / count:F0} ms of work on all cores; "
            + $"{window.Counts.Triangles} triangles in {window.Counts.Calls} draws; {frames.Sum(static frame => frame.Allocated) / count} bytes allocated a frame; "
            + $"drawn at {GGXRenderSettings.ResolutionScale:P0} of the size");
        foreach (var slow in frames.TakeLast(5).Reverse()) Console.WriteLine(slow);
        return 0;
    }

    /// <param name="Drawing">The part of its time.</param>
    private readonly record struct MeasuredFrame(int Number, double Time, double Drawing, long Allocated, bool HasCollection)
    {
        public override string ToString() =>
            $"  frame {Number,4}: {Time,5:F1} ms, {Drawing:F1} of them for drawing, {Allocated >> 10} kB allocated{(HasCollection ? ", a collection" : "")}";
    }
}
