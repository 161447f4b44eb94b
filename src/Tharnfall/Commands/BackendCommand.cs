using System.Net;
using System.Net.Sockets;
using Backend;
using Backend.Clients;
using Backend.Operators;
using Engine;
using Nexarch.Common.Logging;
using Nexarch.Infrastructure.Analytics;
using Tharn.Common.Logger;
using VX.Logs.Engine;

namespace Tharnfall.Commands;

/// <summary>The service behind the game: accounts, matchmaking, rewards.</summary>
public static class BackendCommand
{
    public const int DefaultClientPort = 2443;
    public const int DefaultMatchPort = 2444;
    private const int MaxPort = ushort.MaxValue;
    private const string Role = "backend";

    /// <summary>Players are forgotten a while after they have gone. Where nobody else needs their memory, .NET would keep it.</summary>
    private static readonly TimeSpan CleanUpInterval = TimeSpan.FromMinutes(10);

    public static readonly Command Command = new(
        "backend", "keep accounts, bring players together, reward them: backend --name play.example.org", Run);

    /// <summary>With the database and the certificates of a backend that is told of no others.</summary>
    public static string Folder => Path.Combine(Device.DataFolder, Role);

    private static int Run(Arguments arguments)
    {
        var port = arguments.Number("port", DefaultClientPort, 0, MaxPort, $"where clients come in, over TLS; {DefaultClientPort} by default");
        var names = ReadNames(arguments);
        var certificateFile = arguments.Text("certificate", "FILE", "a .pfx from an authority, in place of the backend's own");
        var balancers = ReadAddresses(arguments, "balancers", "load balancers before it, which have no share of its connections");
        var settings = new BackendSettings
        {
            Game = null!,
            Database = ReadDatabase(arguments.Text("database", "FILE", "holds the connection string of a PostgreSQL database")),
            Address = ReadAddress(arguments, "address", "this machine's own, where several backends share the database"),
            OperatorSocket = OperatorSocket.FileIn(Folder),
            PublishesOlderCatalog = arguments.Flag("older-catalog", "for one start: everybody gets this machine's catalog back"),
            CatalogNote = Path.Combine(Folder, "catalog-version"),
            Matches = new MatchLink(
                ReadAddress(arguments, "match-address", "where match servers come in, without a password: never a public one")
                    ?? IPAddress.Loopback,
                arguments.Number("match-port", DefaultMatchPort, 0, MaxPort, $"{DefaultMatchPort} by default"))
            {
                AllowedHosts = ReadAddresses(arguments, "match-servers", "who may come there besides this machine"),
            },
        };
        var folder = arguments.Text("events", "FOLDER", "writes down what players earn, spend and do");
        var isTest = arguments.Flag("test", "cheats and made-up purchases work: never where people play");
        settings = settings with { IsTestEnvironment = isTest, AcceptsLocalReceipts = isTest };
        arguments.End();
        if (settings.Address is not null && settings.DatabaseFile is not null)
            throw new UsageException("--address is for several backends, which share a PostgreSQL --database.");

        if (HeadlessProcess.TakeFolder(Role) is { } trouble)
        {
            // A database that is there can be read on a full disk too. Where it is elsewhere, the folder has hardly more than the log.
            if (settings.DatabaseFile is { } database && !File.Exists(database)) throw new IOException(trouble);
            Console.Error.WriteLine(trouble);
        }

        // Before the content, which is many files.
        var places = Capacity.CountConnections();
        var content = ContentFiles.OpenRules();
        LogManagerRuntimeInitializer.Initialize(name => content.LoadResource<TextAsset>(name)?.Text);
        LogSetup.SetLogFactory(new MetaLogFactory(LogLevel.Info));
        var certificate = new BackendCertificate(certificateFile, names);
        using var events = folder is null ? null : new RecordedEvents(folder, "backend");
        return Serve(settings with
        {
            Analytics = (IAnalyticsService?)events ?? new DummyAnalyticsService(),
            Game = TharnGameModel.CreateForMany(content),
            Clients = new ClientLink(Socket.OSSupportsIPv6 ? IPAddress.IPv6Any : IPAddress.Any, port, certificate.Find)
            {
                Intermediates = certificate.Intermediates, MaxConnections = places, Balancers = balancers,
            },
        });
    }

    private static int Serve(BackendSettings settings)
    {
        using var cleaning = new Timer(static _ => CleanUp(), null, CleanUpInterval, CleanUpInterval);
        using var runtime = new Runtime();
        using var stop = HeadlessProcess.StopAtSignals(runtime);
        // It may end itself, and its last line says why.
        AppDomain.CurrentDomain.ProcessExit += (_, _) => EngineLog.Close();
        var backend = BackendHost.Start(settings);
        try
        {
            // It may wait for its database as long as that takes, and be ended meanwhile.
            runtime.Clock.TargetRate = 20;
            runtime.RunUntil(() => backend.Ready.IsCompleted);
            if (runtime.IsQuitting) return 0;
            backend.Ready.GetAwaiter().GetResult();
            runtime.Clock.TargetRate = 1;
            Console.WriteLine(
                $"The backend is ready: up to {settings.Clients!.MaxConnections} clients on TCP port {backend.ClientPort}, "
                + $"match servers on {new IPEndPoint(settings.Matches!.Address, backend.MatchPort)}.");
            Console.WriteLine($"Log: {HeadlessProcess.LogFile}");
            runtime.Run();
            return 0;
        }
        catch (Exception mistake) when (!backend.Ready.IsCompletedSuccessfully)
        {
            Console.Error.WriteLine($"The backend can't start: {mistake.Message}");
            return 1;
        }
        finally
        {
            backend.DisposeAsync().AsTask().Wait();
            EngineLog.Close();
        }
    }

    private static void CleanUp() => GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);

    /// <summary>A connection string holds a password, so it stands in a file and not on the command line.</summary>
    private static string ReadDatabase(string? file)
    {
        if (file is null) return Path.Combine(Folder, "backend.db");
        if (!File.Exists(file)) throw new UsageException($"--database: there is no file \"{file}\".");
        // Not all of it: it may be a database.
        var text = string.Concat(File.ReadLines(file).Take(10)).Trim();
        return text.Contains("Host=", StringComparison.OrdinalIgnoreCase) || text.Contains("Server=", StringComparison.OrdinalIgnoreCase)
            ? text
            : throw new UsageException($"--database: \"{file}\" holds no connection string such as \"Host=10.0.0.5;Username=tharnfall;...\".");
    }

    private static string[] Split(string? list) =>
        list?.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries) ?? [];

    /// <summary>
    /// A wrong one would stay in the certificate, and so would a capital "Ü", or the dot at the end of a name from the DNS: clients write
    /// neither.
    /// </summary>
    private static string[] ReadNames(Arguments arguments)
    {
        var list = arguments.Text("name", "NAMES", "by which clients know this machine, for the certificate of its first start");
        string[] names = [.. Split(list?.ToLowerInvariant()).Select(name => name.TrimEnd('.'))];
        return Array.Find(names, name => Uri.CheckHostName(BackendCertificate.GetHost(name)) is UriHostNameType.Unknown) is { } mistake
            ? throw new UsageException($"--name takes names such as play.example.org and IP addresses, not \"{mistake}\".")
            : names;
    }

    private static HashSet<IPAddress> ReadAddresses(Arguments arguments, string name, string about) =>
        [.. Split(arguments.Text(name, "ADDRESSES", about)).Select(address => ParseAddress(name, address))];

    private static IPAddress? ReadAddress(Arguments arguments, string name, string about) =>
        arguments.Text(name, "ADDRESS", about) is { } text ? ParseAddress(name, text) : null;

    private static IPAddress ParseAddress(string name, string text) =>
        IPAddress.TryParse(text, out var address) ? address : throw new UsageException($"--{name} takes IP addresses, not \"{text}\".");
}
