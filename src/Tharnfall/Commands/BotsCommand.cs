using Engine;
using Server.Tool;
using Tharn.Common.Logger;
using Tharn.Net.Bots;
using Tharn.Startup;

namespace Tharnfall.Commands;

/// <summary>Many players in one process, to load a game server or, with their accounts and everything, a whole service.</summary>
public static class BotsCommand
{
    public static readonly Command Command = new(
        "bots", "let bots play on a game server: bots --count 9 --connect 127.0.0.1:2345, or live in a whole service: --backend 127.0.0.1",
        Run);

    private static int Run(Arguments arguments)
    {
        if (StartupOptions.ReadBackend(
                arguments, BackendCommand.DefaultClientPort, "they sign in there, play, and use the lobby between two matches")
            is var (host, port))
        {
            return ServiceLoad.Run(arguments, host, port);
        }

        // What is taken here is named by the help, too.
        if (arguments.AsksForHelp) ServiceLoad.Read(arguments);
        var app = new AppSettings
        {
            CreateSpamClients = true,
            SpamClientCount = arguments.Number("count", 9, 1, 1000),
            BotCreationTimeout = arguments.Number("interval", 100) / 1000f,
            CustomSpamClientName = arguments.Text("name", about: "with --connect: what they are called"),
        };
        return Play(arguments, new StartupOptions("bots", app));
    }

    /// <summary>Takes the options that bots and headless clients share, and plays until the process is ended or has its report.</summary>
    internal static int Play(Arguments arguments, StartupOptions options)
    {
        options = options.ConnectTo(arguments.Text("connect", "HOST:PORT", "a game server without a backend"));
        var report = arguments.Text("report", "FILE", "writes what came of it, and ends");
        arguments.End();
        var app = options.App;
        app.SpamClientsStayToTheEnd = report is not null;
        options = options with { App = app };
        return HeadlessProcess.Run(options, root =>
        {
            Console.WriteLine($"Log: {HeadlessProcess.LogFile}");
            if (report is not null) Report(root.Bots!, options.App.SpamClientCount, new MatchReport(report));
        });
    }

    private static void Report(BotQueen bots, int count, MatchReport report)
    {
        var errors = new CapacitorCounter("errors");
        Log.InitializeCounters(new EngineTimeService(), null, errors);
        var playing = Enumerable.Range(0, count).ToHashSet();
        bots.MatchFinished += (bot, lastState) =>
        {
            if (!playing.Remove(bot)) return;
            report.Write(lastState, errors.Total);
            if (playing.Count == 0) MatchReport.End();
        };
    }
}
