using System.Numerics;
using Engine;
using Engine.Desktop;
using Tharn.Common;
using Tharnfall.Play;
using VX.Logs.Engine;

namespace Tharnfall.Commands;

/// <summary>
/// Says how a crowded fight sounds: plays one with twelve creatures, hears it as the player does, and tells where its energy lies.
/// </summary>
public static class ListenCommand
{
    public static readonly Command Command = new(
        "listen", "measure how a crowded minute sounds: listen --map Ravine --seconds 60 --into FILE.wav", Run);

    private const int DrawInterval = 30;

    /// <param name="arguments">With <c>--into</c>, what was heard is saved: both ears in one.</param>
    public static int Run(Arguments arguments)
    {
        var (map, creature, seconds) = (arguments.Text("map", "MAP"), arguments.Text("creature", "CREATURE")?.ToLowerInvariant(),
            arguments.Number("seconds", 60, 1, 600));
        var (script, seed, into) = (arguments.Text("script", about: "plays the fight; tour by default") ?? "tour",
            arguments.Number("seed", 5, about: "another one gives another fight"), arguments.Text("into", "FILE", "keeps what was heard"));
        arguments.End();
        LogManagerRuntimeInitializer.Initialize(name => ContentFiles.OpenAuthored().LoadResource<TextAsset>(name)?.Text);
        using var errors = new ErrorCount();
        var options = new PlayOptions
        {
            Map = map ?? "Ravine", Creature = creature, Seed = seed, Players = 12, Mode = MatchMode.Conquest,
            Script = ScriptFile.Load(script),
        };
        var heard = new List<float>(seconds * Mixer.Rate);
        if (PlayCommand.Play(
            options, 640, 360, errors, (runtime, window, game) => Listen(runtime, window, game, seconds, heard)) is { } fault)
        {
            Console.Error.WriteLine(fault);
            return 1;
        }

        var samples = heard.ToArray();
        if (into is not null) File.WriteAllBytes(into, SoundClip.FromSamples(samples, Mixer.Rate).Data);
        Console.WriteLine($"{options.Map}, {samples.Length / Mixer.Rate} s: {new MixSpectrum(samples, Mixer.Rate)}");
        return 0;
    }

    /// <summary>Only what is heard while the player's creature fights is kept.</summary>
    private static void Listen(Runtime runtime, GameWindow window, PlayedGame game, int seconds, List<float> heard)
    {
        runtime.Graphics.DrawInterval = DrawInterval;
        var mixer = window.TakeSound();
        var frames = new Vector2[(int)(FrameMeasure.Step * Mixer.Rate)];
        while (heard.Count < seconds * Mixer.Rate && !runtime.IsQuitting)
        {
            runtime.Step(game.WaitsForNobody ? FrameMeasure.Step : null);
            mixer.Read(frames);
            if (!game.IsFighting) continue;
            foreach (var frame in frames) heard.Add((frame.X + frame.Y) / 2);
        }
    }
}
