/*
 * Checks that RegionPings measures the servers that the catalog lists for its environment and
 * reports what it measured. The test stands in for the analytics service: it implements
 * IStateAnalysis and queues the events that RegionPings sends. A local echo server answers the
 * pings, and the catalog is built by hand with one server per environment. The dictionary, the
 * event and the log line must then agree on region, address and time.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net.Sockets;
using Engine;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;
using Tharn.Net;
using Tharn.Startup;
using Velockets;
using Velockets.DebugTools;
using Velockets.Pools;
using Velockets.Testing;

namespace Match.Tests.Net;

public sealed class RegionPingsTests : IStateAnalysis
{
    private readonly ConcurrentQueue<(string Name, IReadOnlyDictionary<string, string> Parameters)> _events = new();

    [Theory]
    [InlineData(LaunchSettings.EnvironmentType.Production, "near")]
    [InlineData(LaunchSettings.EnvironmentType.Stage, "lab")]
    public void TheCatalogNamesTheServersAndEveryMeasurementIsTold(LaunchSettings.EnvironmentType environment, string expected)
    {
        using var log = EngineLog.Record();
        var pool = new ByteBufferPool();
        using var echo = new EchoServer(pool, new BareSock(pool, AddressFamily.InterNetwork, new LoggerStub()));
        // Listen runs while the arguments are evaluated, so the server is listening before
        // RegionPings exists.
        var regions = new RegionPings(pool, new EngineTimeService(), environment, this, echo.Listen(0));
        var pings = new ConcurrentDictionary<string, long>();
        regions.Init(pings, CreateCatalog(("prod", "near"), ("dev", "lab")));
        var watch = Stopwatch.StartNew();
        regions.PingRegions();
        // The echo server is updated while waiting, and the wait ends with the first event. The
        // measurement must be in the dictionary by then.
        Waiting.Until(() => !_events.IsEmpty, echo.Update);

        var (region, ping) = Assert.Single(pings);
        Assert.Equal(expected, region);
        // The watch started before the ping, so it bounds it from above. ElapsedMilliseconds cuts
        // fractions off, hence the extra one: 4.9 ms reads as 4, and a ping rounded to 5 still
        // passes.
        Assert.InRange(ping, 0, watch.ElapsedMilliseconds + 1);
        var (name, parameters) = Assert.Single(_events);
        Assert.Equal("tech/player_ping_region", name);
        Assert.Equal((region, "127.0.0.1", $"{ping}"), (parameters["region"], parameters["ip"], parameters["ping"]));
        Assert.Contains(log.Lines, line => line.Text.Contains($"Region:{region} Host:127.0.0.1 IP:127.0.0.1 Ping:{ping}"));
    }

    /// <summary>
    /// Values of whatever T become text so that one queue can hold them; a ping of 7 is compared as
    /// "7".
    /// </summary>
    void IStateAnalysis.SendEvent<T>(string eventName, IReadOnlyDictionary<string, T> parameters, bool flush) =>
        _events.Enqueue((eventName, parameters.ToDictionary(one => one.Key, one => $"{one.Value}")));

    private static Catalog CreateCatalog(params (string Environment, string Region)[] servers)
    {
        // Both servers share one address, so the region alone shows which one was chosen.
        var blueprints = servers.Select(server => new ItemBlueprint(
            ItemBlueprintId.ValueOf(server.Region), server.Region, ["pingserver"],
            new ReadonlyBundle(
                new Dictionary<BundlePath, BundleValue>
                {
                    ["environment"] = server.Environment, ["region"] = server.Region, ["address"] = "127.0.0.1",
                },
                copyOnWrite: true),
            Prices.Empty));
        var data = new CatalogData(
            ReadonlyBundle.Empty, [], [], blueprints.ToDictionary(blueprint => blueprint.Id), [], [], [],
            CatalogData.Empty.PushNotificationMessages, [], CatalogProgressions.Empty);
        return new Catalog(CatalogVersion.Initial, data, []);
    }
}
