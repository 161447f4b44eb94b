using Tharn.Common;
using Tharn.Content;
using Tharn.Startup;
using Tharnfall.Commands;

namespace Tharnfall;

/// <summary>What the command line says of a process. Whatever it leaves out stays as the launch settings have it.</summary>
/// <param name="Role">Names the folder with the process's logs.</param>
public sealed record StartupOptions(string Role, AppSettings App)
{
    public const int DefaultPort = 2345;

    /// <summary>UDP: the server's own, or that of the server to connect to.</summary>
    public int? GamePort { get; init; }

    public int? HttpPort { get; init; }

    public string? HttpAddress { get; init; }

    /// <summary>Where bots and headless clients play.</summary>
    public string? ServerAddress { get; init; }

    /// <summary>Whose matches the server hosts; null for a server on its own.</summary>
    public (string Host, int Port)? Backend { get; init; }

    public string? Map { get; init; }

    public MatchMode? Mode { get; init; }

    /// <summary>Reads "host:port", "host" or "[IPv6 address]:port".</summary>
    public StartupOptions ConnectTo(string? target)
    {
        if (target is null) return this;
        var (host, port) = ReadEndpoint("connect", target, DefaultPort);
        return this with { ServerAddress = host, GamePort = port };
    }

    /// <summary>Takes <c>--backend</c> for whichever command has it; null where the command line names none.</summary>
    /// <param name="usualPort">Where a backend listens if nobody says otherwise.</param>
    /// <param name="about">What the command does with it.</param>
    public static (string Host, int Port)? ReadBackend(Arguments arguments, int usualPort, string about = "")
    {
        if (arguments.Text("backend", "HOST:PORT", about) is not { } target) return null;
        var (host, port) = ReadEndpoint("backend", target, usualPort);
        return (host, port ?? usualPort);
    }

    private static (string Host, int? Port) ReadEndpoint(string option, string target, int examplePort) =>
        Uri.TryCreate("tcp://" + target, UriKind.Absolute, out var address) && address.Host.Length > 0 && address.PathAndQuery.Length <= 1
            ? (address.IdnHost, address.Port > 0 ? address.Port : null)
            : throw new UsageException(
                $"--{option} takes an address such as 127.0.0.1:{examplePort} or [::1]:{examplePort}, not \"{target}\".");

    public void Apply(LaunchSettings settings, IMapDb maps)
    {
        if (Map is not null && maps.GetSettings(Map) is null) throw UsageException.Unknown("map", Map, maps.ShownMaps);

        // A player always has a backend, if only his own.
        settings.EnableFakeMetaService = Backend is null && !App.CreateClient && !App.CreateMmClients;
        settings.DebugMapForServer = Map ?? settings.DebugMapForServer;
        settings.DebugMatchModeForServer = Mode ?? settings.DebugMatchModeForServer;
        var preset = settings.CurrentPreset();
        if (Backend is { } backend) (preset.MetaAddressForGameServer, preset.MetaServerPortForGameServer) = backend;
        preset.GamePlayPortForFakeRequests = GamePort ?? preset.GamePlayPortForFakeRequests;
        preset.HttpPortForGameServer = HttpPort ?? preset.HttpPortForGameServer;
        preset.HttpAddressForGameServer = HttpAddress ?? preset.HttpAddressForGameServer;
        preset.GameServerAddressForFakeRequests = ServerAddress ?? preset.GameServerAddressForFakeRequests;
    }
}
