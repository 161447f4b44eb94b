using System.Net;
using Engine;
using Tharn.Server;
using Tharn.Startup;

namespace Tharnfall.Commands;

/// <summary>The dedicated game server.</summary>
public static class ServerCommand
{
    /// <summary>Five against five.</summary>
    private const int PlayersPerBotMatch = 10;
    private const int MaxMatches = 1000;
    private const int MaxCores = 256;
    private const int MaxPort = ushort.MaxValue;

    public static readonly Command Command = new(
        "server", "host matches: server --port 2345 --bots 9, or server --matches 50 to see what the machine carries", Run);

    private static int Run(Arguments arguments)
    {
        var options = new StartupOptions("server", default)
        {
            GamePort = ReadPort(arguments, "port", "where players come in, over UDP; each server of a machine needs its own"),
            HttpPort = ReadPort(arguments, "http-port", "the status pages; each server needs its own"),
            HttpAddress = arguments.Text("http-address", "ADDRESS", "0.0.0.0 opens them to others, and whoever reaches them can end the server"),
            Backend = StartupOptions.ReadBackend(
                arguments, BackendCommand.DefaultMatchPort, "hosts the matches of this backend alone"),
            Map = arguments.Text("map", "MAP", "of new matches, where there is no backend"),
            Mode = arguments.Mode(),
        };
        var app = new AppSettings
        {
            CreateServer = true,
            BotsInDebugMatch = arguments.Number("bots", 0, 0, PlayersPerBotMatch, "so many wait in a new match"),
            MaxMatches = arguments.Number("max-matches", 0, 0, MaxMatches, "by default 60 for each core, and what fits into half of the memory"),
            Workers = arguments.Number("cores", 0, 0, MaxCores, "so many threads run the matches; by default one for each core"),
            Region = arguments.Text("region", about: "where it stands, for a backend with servers in several regions"),
            HasCheats = arguments.Flag("cheats", "developers may change running matches, from this machine alone"),
        };
        if (options.HttpAddress is { } address && !IPAddress.TryParse(address, out _))
            throw new UsageException($"--http-address takes an IP address, not \"{address}\".");
        var matches = arguments.Number("matches", 0, 0, MaxMatches, "keeps so many matches of ten bots running, as a measure");
        var report = arguments.Text("report", "FILE", "writes the result of the first match and ends");
        var folder = arguments.Text("events", "FOLDER", "with --backend: writes down what happens in the matches");
        // Serves what developers use on running matches.
        Device.IsDebugBuild = arguments.Flag("debug", "as --cheats, with all that developers use: never where people play");
        if ((app.HasCheats || Device.IsDebugBuild) && options.HttpAddress is { } open && !IPAddress.IsLoopback(IPAddress.Parse(open)))
            throw new UsageException($"--cheats and --debug are for this machine alone: they don't go with --http-address {open}.");
        arguments.End();
        if (options.GamePort is { } port) options = options with { Role = $"server-{port}" };
        using var events = folder is null ? null : new RecordedEvents(folder, options.Role);
        options = options with { App = app with { Analytics = events } };
        return HeadlessProcess.Run(options, root =>
        {
            var server = root.Server!;
            if (matches > 0) server.Services.Add(new BotMatches(server, matches, PlayersPerBotMatch));
            if (report is not null) server.Services.Add(new ServerMatchReport(server, report));
            var management = server.Services.OfType<HttpServer>().Single();
            Console.WriteLine($"The game server is ready: players on UDP port {server.Port}, operators on {management.Address}.");
            Console.WriteLine($"Log: {HeadlessProcess.LogFile}");
        });
    }

    internal static int? ReadPort(Arguments arguments, string name, string about = "") =>
        arguments.Number(name, 0, 1, MaxPort, about) is > 0 and var port ? port : null;
}
