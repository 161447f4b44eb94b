using System.Collections.Concurrent;
using Engine;
using Nexarch.Domain.Model.Catalogs;
using Tharn.Common.Logger;
using Tharn.Startup;
using Velockets.Ping;
using Velockets.Pools;

namespace Tharn.Net;

/// <summary>
/// Measures how far a player is from each region that the catalog names a ping server for, so that matchmaking finds him a near match.
/// Each measurement is logged and told to analytics.
/// </summary>
/// <param name="port">Of the ping servers, for a server of one's own.</param>
public sealed class RegionPings(
    BufferPoolBase buffersPool, ITime time, LaunchSettings.EnvironmentType environment, IStateAnalysis? analytics,
    int port = PingClient.Port)
{
    private readonly PingClient _client = new(
        buffersPool, () => time.ElapsedMilliseconds, environment == LaunchSettings.EnvironmentType.Production,
        measurement => Report(measurement, analytics), new VelocketsLoggerWrapper())
    {
        ServerPort = port,
    };

    /// <param name="serverPings">Gets the milliseconds to each region: <see cref="PingClient.NoAnswer"/> without an answer.</param>
    public void Init(ConcurrentDictionary<string, long> serverPings, ICatalog catalog) => _client.Init(
        serverPings,
        [
            .. catalog.FindItemBlueprints("pingserver").Select(server => server.Attributes).Select(server => new PingServerDesc(
                server["environment"].AsString(), server["region"].AsString(), server["address"].AsString())),
        ]);

    /// <summary>Returns at once; the map fills as the servers answer.</summary>
    public void PingRegions() => _client.PingRegions();

    private static void Report(PingMeasurement measurement, IStateAnalysis? analytics)
    {
        var (region, address, ip, ping, eventId) = measurement;
        Log.Info($"Region:{region} Host:{address} IP:{ip} Ping:{ping}");
        analytics?.SendEvent(
            "tech/player_ping_region",
            new Dictionary<string, object>
            {
                ["region"] = region,
                ["address"] = address,
                ["ip"] = ip.ToString(),
                ["ping"] = ping,
                ["guid"] = eventId,
            });
    }
}
