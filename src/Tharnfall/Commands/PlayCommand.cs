using Client.Texts;
using Engine;
using Engine.Desktop;
using Tharn.Common.Logger;
using Tharn.Startup;
using Tharnfall.Play;
using VX.Common.Net;
using VX.Logs.Engine;
using VX.ResourceSystem;

namespace Tharnfall.Commands;

/// <summary>The game itself: a window, a creature, a fight beside and against bots.</summary>
public static class PlayCommand
{
    public static readonly Command Command = new("play", "play the game in a window; the same as no command at all", Run);

    /// <param name="arguments">With <c>--connect</c> the matches are those of a game server.</param>
    public static int Run(Arguments arguments)
    {
        if (arguments.Flag("bundles", "with the content as it is packed for players")) ContentFiles.IsPacked = true;
        var options = ReadOptions(arguments);
        var pictures = new Screenshots(arguments);
        var (width, height) = arguments.WindowSize();
        var frames = arguments.Number("measure", 0, about: "says what so many frames cost");
        // As a debug build the game has its network overlay and the testers' panel.
        Device.IsDebugBuild = arguments.Flag("debug", "F2 to F4 open what developers use") || options.HasLauncher;
        arguments.End();
        if (options is { Map: not null, ServerAddress: not null })
            throw new UsageException("A game server chooses the map itself: --map and --connect don't go together.");
        if (options.Mode is not null && (options.ServerAddress is not null || options.Backend is not null))
            throw new UsageException("Matches on a server have the mode that is set there: --mode is for those on this machine.");

        LogManagerRuntimeInitializer.Initialize(name => ContentFiles.OpenAuthored().LoadResource<TextAsset>(name)?.Text);
        // What failed while nobody waited for it would be known to nobody.
        TaskScheduler.UnobservedTaskException += static (_, failed) =>
        {
            if (!IsMereEnd(failed.Exception)) Log.Warning($"Nobody waited for this: {failed.Exception}");
        };
        using var errors = new ErrorCount();
        // A game on this machine that nobody watches need not wait for the clock.
        double? step = options.ServerAddress is null ? FrameMeasure.Step : null;
        try
        {
            if ((frames > 0 ? Measure() : Play(options, width, height, errors, Show)) is not { } fault) return 0;
            Console.Error.WriteLine(fault);
        }
        catch (NoWindowException lack) when (lack.HasScreen && options.Script is null)
        {
            Explain(lack);
        }

        return 1;

        void Show(Runtime runtime, GameWindow window, PlayedGame game)
        {
            if (options.Script is { Until.Length: > 0 })
                pictures.TakeAndRunOn(runtime, window, () => game.PlayedTime, () => game.WaitsForNobody ? step : null);
            else if (!pictures.IsEmpty) pictures.Take(runtime, window, () => game.PlayedTime, () => game.WaitsForNobody ? step : null);
            else runtime.Run();
        }

        // What .NET makes when code first runs (lambdas, literals, comparers) it makes once in a process. To tell that from what a game
        // makes, the same game is played again with everything built anew, down to the window and its shaders.
        string? Measure() => MeasureOnce(measure => measure.Report()) ?? MeasureOnce(measure => measure.ReportRepetition());

        string? MeasureOnce(Action<FrameMeasure> report) => Play(options, width, height, errors, (runtime, window, game) =>
        {
            var measure = new FrameMeasure(runtime, window, game, errors, step);
            measure.Run(frames);
            report(measure);
        });
    }

    private static PlayOptions ReadOptions(Arguments arguments)
    {
        var server = new StartupOptions("client", new AppSettings())
            .ConnectTo(arguments.Text("connect", "HOST:PORT", "a game server, for a quick fight without accounts"));
        return new PlayOptions
        {
            ServerAddress = server.ServerAddress,
            ServerPort = server.GamePort ?? StartupOptions.DefaultPort,
            HttpPort = ServerCommand.ReadPort(arguments, "http-port", "with --debug: that of the game server, for cheats"),
            Backend = StartupOptions.ReadBackend(arguments, BackendCommand.DefaultClientPort, "a shared world, with accounts and squads"),
            Authority = arguments.Text("authority", "FILE", "with --backend: its authority.pem, where the certificate is its own"),
            ContentAddress = arguments.Text("content", "ADDRESS", "where newer content is published"),
            PlayerName = arguments.Text("name", about: "what you are called as a new player, and in a quick fight") ?? "",
            Seed = arguments.Number(
                "seed", Environment.TickCount & 0xFFFF, about: "of a match without rewards, to have the same one again"),
            Map = arguments.Text("map", "MAP", "where no other people play along"),
            Mode = arguments.Mode(),
            Creature = arguments.Text("creature", "CREATURE", "everybody plays it; no rewards")?.ToLowerInvariant(),
            Seconds = arguments.Number("seconds", 0, 0, 3600, "that a match takes at most; no rewards"),
            Players = arguments.Number("players", PlayOptions.UsualPlayers, 1, 12, "in a match, you included; no rewards"),
            Films = arguments.Flag("film", "F10 opens the panel for filming; no rewards"),
            HasWindowSize = arguments.HasWindowSize,
            HasLauncher = arguments.Flag("launcher", "choose where each match is; no rewards"),
            Quality = arguments.Text("quality", about: "low, for example, whatever the frame rate says"),
            Script = arguments.Text("script", about: "plays in your place: fight, for example") is { } script
                ? ScriptFile.Load(script)
                : null,
        };
    }

    /// <summary>
    /// A game that ends tells whoever still waits for news of its backend that there will be none. Such an exception was never thrown.
    /// </summary>
    private static bool IsMereEnd(AggregateException failure) =>
        failure.InnerExceptions.All(static cause => cause is ObjectDisposedException { StackTrace: null });

    /// <summary>From the opening of a window to its closing. Answers what went wrong, if anything did.</summary>
    internal static string? Play(PlayOptions options, int width, int height, ErrorCount errors, Action<Runtime, GameWindow, PlayedGame> run)
    {
        using var runtime = new Runtime();
        runtime.Clock.TargetRate = 60;
        // A script neither finds nor leaves a person's choices.
        using var folder = options.Script is null ? PlayerFolder.Claim(Device.PersistentFolder) : null;
        if (folder is not null)
        {
            // Where another backend has the account, none is here.
            if (options.Backend is null) folder.Examine();
            runtime.Preferences = OpenPreferences(isCopy: folder.KeepsNothing);
        }

        using var window = new GameWindow(runtime, Device.ProductName, width, height);
        if (folder is not null)
        {
            window.FitScreen(mayGrow: !options.HasWindowSize);
            AccountNotice.Settle(runtime, folder);
        }

        if (runtime.IsQuitting) return null;
        var address = FindContentAddress(options);
        if (address.Length > 0 && options.Script is null) AgeQuestion.Settle(runtime, address);
        if (runtime.IsQuitting) return null;
        using var published = OpenPublished(runtime, address, isWatched: options.Script is null, out var fault);
        if (fault is not null || runtime.IsQuitting) return fault;
        options = options with { IsGuest = folder is null or { KeepsNothing: true } };
        using var game = new PlayedGame(runtime, window, ContentFiles.OpenAuthored(), options);
        window.TakesInput = options.Script is null;
        run(runtime, window, game);
        runtime.Quit();
        return FindFault(game, errors);
    }

    private static StoredPreferences OpenPreferences(bool isCopy) =>
        new(Path.Combine(Device.PersistentFolder, "preferences.json"), isCopy);

    /// <summary>Most players see no terminal.</summary>
    private static void Explain(NoWindowException lack)
    {
        Console.Error.WriteLine(lack.Message);
        FirstTexts.Load(ContentFiles.OpenAuthored(), OpenPreferences(isCopy: true));
        PlainWindow.Show(Device.ProductName, LocalizationWrapper.Localize("passage.nopicture"));
    }

    /// <summary>Nobody is asked for anything where neither the player nor the settings name an address.</summary>
    private static string FindContentAddress(PlayOptions options)
    {
        var address = options.ContentAddress
            ?? ContentFiles.OpenAuthored().Load<LaunchSettings>("launchsettings.asset").CurrentPreset().ContentAddress;
        return address.Length == 0 || NetUri.CheckIsHttpURLValid(address)
            ? address
            : throw new UsageException($"Content comes from an http or https address, not from \"{address}\".");
    }

    private static PublishedContent? OpenPublished(Runtime runtime, string address, bool isWatched, out string? fault)
    {
        fault = null;
        if (address.Length == 0) return null;
        ContentFiles.IsPacked = true;
        try
        {
            return ContentFiles.Published = ContentArrival.Await(runtime, address, isWatched);
        }
        catch (IOException failure)
        {
            fault = $"The game can't start: {failure.Message}";
            return null;
        }
    }

    private static string? FindFault(PlayedGame game, ErrorCount errors) => game switch
    {
        { Failure: { } failure } => $"The game can't start: {failure.Message}",
        { Script: { } script } when script.Missed.Any() => $"The script has not seen: {string.Join(", ", script.Missed)}.",
        { Script: not null } when errors.Count > 0 => $"Errors were logged while the script played: {errors.Count}.",
        _ => null,
    };
}
