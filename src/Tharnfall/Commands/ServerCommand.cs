using System.Net;
using Engine;
using Tharn.Common.Logger;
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
        var app = new AppSettings
        {
            CreateServer = true,
            BotsInDebugMatch = arguments.Number("bots", 0, 0, PlayersPerBotMatch),
            MaxMatches = arguments.Number("max-matches", 0, 0, MaxMatches),
            Workers = arguments.Number("cores", 0, 0, MaxCores),
            Region = arguments.Text("region"),
            HasCheats = arguments.Flag("cheats"),
        };
        var options = new StartupOptions("server", app)
        {
            GamePort = ReadPort(arguments, "port"),
            HttpPort = ReadPort(arguments, "http-port"),
            HttpAddress = arguments.Text("http-address"),
            Map = arguments.Text("map", "MAP"),
            Mode = arguments.Mode(),
            Backend = arguments.Text("backend", "HOST:PORT") is { } target
                && StartupOptions.ReadEndpoint("backend", target, BackendCommand.DefaultMatchPort) is var (host, backendPort)
                ? (host, backendPort ?? BackendCommand.DefaultMatchPort)
                : null,
        };
        if (options.HttpAddress is { } address && !IPAddress.TryParse(address, out _))
            throw new UsageException($"--http-address takes an IP address, not \"{address}\".");
        var matches = arguments.Number("matches", 0, 0, MaxMatches);
        var report = arguments.Text("report", "FILE");
        var folder = arguments.Text("events", "FOLDER");
        // Serves what developers use on running matches.
        Device.IsDebugBuild = arguments.Flag("debug");
        if ((app.HasCheats || Device.IsDebugBuild) && options.HttpAddress is { } open && !IPAddress.IsLoopback(IPAddress.Parse(open)))
            throw new UsageException($"--cheats and --debug are for this machine alone: they don't go with --http-address {open}.");
        arguments.End();
        if (options.GamePort is { } port) options = options with { Role = $"server-{port}" };
        using var events = folder is null ? null : new RecordedEvents(folder, options.Role);
        options = options with { App = app with { Analytics = events } };
        Log.LimitLines(TimeProvider.System);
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

    internal static int? ReadPort(Arguments arguments, string name) =>
        arguments.Number(name, 0, 1, MaxPort) is > 0 and var port ? port : null;
}
