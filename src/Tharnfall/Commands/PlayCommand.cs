using Engine;
using Engine.Desktop;
using Tharn.Common;
using Tharn.Startup;
using Tharnfall.Play;

namespace Tharnfall.Commands;

/// <summary>The game itself: a window, a creature, a fight beside and against bots.</summary>
public static class PlayCommand
{
    public static readonly Command Command = new("play", "the game in a window; also what starts without a command", Run);

    /// <param name="arguments">With <c>--connect</c> the matches are those of a game server.</param>
    public static int Run(Arguments arguments)
    {
        var server = new StartupOptions("client", new AppSettings()).ConnectTo(arguments.Text("connect"));
        var options = new PlayOptions
        {
            ServerAddress = server.ServerAddress,
            ServerPort = server.GamePort ?? StartupOptions.DefaultPort,
            PlayerName = arguments.Text("name") ?? (server.ServerAddress is null ? "You" : Environment.UserName),
            Seed = arguments.Number("seed", Environment.TickCount & 0xFFFF),
            Map = arguments.Text("map") ?? "Basin",
            Mode = arguments.Text("mode") == "elimination" ? MatchMode.Elimination : MatchMode.Conquest,
            Creature = arguments.Text("creature"),
            Seconds = arguments.Number("seconds", 0, 0, 3600),
            Players = arguments.Number("players", 10, 1, 12),
        };
        var script = arguments.Text("script");
        var pictures = new Screenshots(arguments);
        var (width, height) = (arguments.Number("width", 1280, 320), arguments.Number("height", 720, 180));
        var frames = arguments.Number("measure", 0);
        arguments.End();

        using var runtime = new Runtime();
        runtime.Clock.TargetRate = 60;
        // A script neither finds nor leaves a person's choices.
        if (script is null) runtime.Preferences = new StoredPreferences(Path.Combine(Device.PersistentFolder, "preferences.json"));
        using var window = new GameWindow(runtime, "Tharnfall", width, height);
        using var game = new PlayedGame(runtime, window, options);
        if (script is not null)
        {
            window.TakesInput = false;
            game.Script = PlayerScript.Load(script);
        }

        if (frames > 0) FrameMeasure.Run(runtime, window, game, frames);
        else if (pictures.IsEmpty) runtime.Run();
        else pictures.Take(runtime, window, () => game.PlayedTime, options.ServerAddress is null ? FrameMeasure.Step : null);
        if (game.Failure is not { } failure) return 0;
        Console.Error.WriteLine($"The game can't start: {failure.Message}");
        return 1;
    }
}
