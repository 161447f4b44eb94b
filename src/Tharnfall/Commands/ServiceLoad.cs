using System.Text.Json;
using Client.Tools;
using Engine;
using Server.Tool;
using Tharn.Common.Logger;
using Tharn.Startup;
using Tharnfall.Play;
using VX.Logs.Engine;

namespace Tharnfall.Commands;

/// <summary>
/// Bots with accounts, who live in a whole service for a while. What it did for them is printed, and written as a report.
/// </summary>
public sealed class ServiceLoad(LoadTally tally, string? reportFile)
{
    private const int RewardPatience = 90;

    private static readonly JsonSerializerOptions Layout = new()
    {
        WriteIndented = true,
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase
    };

    private readonly CapacitorCounter _errors = new("errors");
    private readonly List<Memory> _memory = [];

    public static int Run(Arguments arguments, string host, int port)
    {
        var (options, authority, seconds, report, folder) = Read(arguments);
        arguments.End();
        var link = PlayerBackend.Reach(host, port, authority);
        ServiceLoad? load = null;
        var code = HeadlessProcess.Run(options, root =>
        {
            Console.WriteLine($"Log: {HeadlessProcess.LogFile}");
            if (LogManager.GetLogTarget<ConsoleProblemsTarget>() is { } terminal) terminal.ShowsProblemsOnly = true;
            load = new ServiceLoad(new MetaBotQueen(root, link, folder).Tally, report);
            load.Watch(seconds);
        });
        load?.Tell();
        return code;
    }

    /// <summary>Takes the options of bots that live in a service.</summary>
    internal static (StartupOptions Options, string? Authority, int Seconds, string? Report, string? Players) Read(Arguments arguments)
    {
        var app = new AppSettings
        {
            CreateMmClients = true,
            MmClientCount = arguments.Number("count", 9, 1, 1000),
            MmBotCreationTimeout = arguments.Number("interval", 100, about: "milliseconds between two newcomers") / 1000f,
            MmBotsFinishGamesWithCheats = arguments.Flag(
                "short-matches", "with --backend: of 20 s, on servers of this machine that have --debug"),
        };
        var httpPort = ServerCommand.ReadPort(arguments, "http-port", "with --short-matches: that of these servers");
        return (new StartupOptions("bots", app) { HttpPort = httpPort },
            arguments.Text("authority", "FILE", "with --backend: its authority.pem, where the certificate is its own"),
            arguments.Number("seconds", 0, about: "with --backend: by default until the process is ended"),
            arguments.Text("report", "FILE", "writes what came of it, and ends"),
            arguments.Text("players", "FOLDER", "with --backend: keeps who they are, for the next time"));
    }

    /// <param name="seconds">0 to go on until somebody ends the process.</param>
    private async void Watch(int seconds)
    {
        Log.InitializeCounters(new EngineTimeService(), null, _errors);
        for (var minute = 1; seconds == 0 || tally.Now < seconds; minute++)
        {
            var end = seconds == 0 ? 60 * minute : Math.Min(seconds, 60 * minute);
            while (tally.Now < end) await Task.Delay(500);
            // With memory to spare, the runtime leaves old garbage lying for hours: that would look like growth.
            if (minute % 10 == 0) GC.Collect();
            _memory.Add(Memory.Read(tally.Now));
        }

        tally.Close();
        for (var last = tally.Now + RewardPatience; tally.AwaitedRewards > 0 && tally.Now < last;) await Task.Delay(100);
        Runtime.Current.Quit();
    }

    private void Tell()
    {
        Console.WriteLine($"{tally.Players} players, {tally.Matches} matches, {tally.Rewards} rewards, {_errors.Total} errors");
        Console.WriteLine($"{"",-24}{"times",8}{"commands",10}{"refused",9}{"half ms",9}{"95 % ms",9}{"longest",9}");
        foreach (var (name, action) in tally.Actions)
        {
            Console.WriteLine(
                $"{name,-24}{action.Count,8}{action.Commands,10}{action.Refusals,9}{action.GetPercentile(0.5),9}{action.GetPercentile(0.95),9}{action.Longest,9}");
        }

        if (reportFile is null) return;
        var report = new
        {
            tally.Players, tally.Matches, tally.Rewards, Errors = _errors.Total, Seconds = Math.Round(tally.Now), Memory = _memory,
            Actions = tally.Actions.Select(action => new
            {
                Name = action.Key, action.Value.Count, action.Value.Commands, action.Value.Refusals,
                MedianMs = action.Value.GetPercentile(0.5), P95Ms = action.Value.GetPercentile(0.95), LongestMs = action.Value.Longest,
            }),
        };
        File.WriteAllText(reportFile, JsonSerializer.Serialize(report, Layout) + "\n");
    }

    /// <param name="HeapMb">What was alive after the last collection.</param>
    private sealed record Memory(int Second, long HeapMb, long ProcessMb)
    {
        public static Memory Read(double second) =>
            new((int)second, GC.GetGCMemoryInfo().HeapSizeBytes >> 20, Environment.WorkingSet >> 20);
    }
}
