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

    public string? Map { get; init; }

    public MatchMode? Mode { get; init; }

    /// <summary>Reads "host:port", "host" or "[IPv6 address]:port".</summary>
    public StartupOptions ConnectTo(string? target)
    {
        if (target is null) return this;
        if (!Uri.TryCreate("udp://" + target, UriKind.Absolute, out var address) || address.Host.Length == 0
            || address.PathAndQuery.Length > 1)
            throw new UsageException($"--connect takes an address such as 127.0.0.1:{DefaultPort}, not \"{target}\".");
        return this with { ServerAddress = address.DnsSafeHost, GamePort = address.Port > 0 ? address.Port : null };
    }

    public void Apply(LaunchSettings settings, IMapDb maps)
    {
        if (Map is not null && maps.GetSettings(Map) is null) throw new UsageException($"there is no map \"{Map}\".");

        // There is no backend to talk to yet.
        settings.EnableFakeMetaService = true;
        settings.DebugMapForServer = Map ?? settings.DebugMapForServer;
        settings.DebugMatchModeForServer = Mode ?? settings.DebugMatchModeForServer;
        var preset = settings.CurrentPreset();
        preset.GamePlayPortForFakeRequests = GamePort ?? preset.GamePlayPortForFakeRequests;
        preset.HttpPortForGameServer = HttpPort ?? preset.HttpPortForGameServer;
        preset.HttpAddressForGameServer = HttpAddress ?? preset.HttpAddressForGameServer;
        preset.GameServerAddressForFakeRequests = ServerAddress ?? preset.GameServerAddressForFakeRequests;
    }
}
