using Engine;
using Server.Tool;
using Tharn.Common;
using Tharn.Net;
using Tharn.Server;
using Tharn.Server.Meta;
using Tharnfall.Play;
using Velockets.Pools;
using Velockets.Testing;

namespace Tharnfall.Tests.Road;

/// <summary>One life of a game server on a simulated network, to which can happen what happens to a process.</summary>
internal sealed class SimulatedServer : IHostInfoProvider
{
    public const int Port = 2345;

    private readonly ServerEngineRunner _runner;
    private SimulatedSock? _sock;
    private bool _hasEnded;

    public SimulatedServer(SimulatedNetwork network, PlayedContent content)
    {
        var (pool, time, peers) = (new ByteBufferPool(), new SpeedUpTimeService(), new PeerQueue());
        var connection = new VelocketServerConnection(
            pool, Port, peers, time, createSock: family => _sock = network.CreateSock(pool, family));
        var (matches, meta) = (new DebugMatchFactory(content.Game, content.Physics, time), new LocalGameMetaContext(content.Game.Catalog));
        meta.GetCatalog();
        _runner = new ServerEngineRunner(new ServerParts(
            connection, peers, new MessageSerializer(), pool, time, content.Game.GamePlaySettings, new Telemetry(), meta, this)
        {
            CreateDebug = (pools, bots) => matches.Create(new DebugMatch("Basin", MatchMode.Conquest, 7) { Pools = pools, Bots = bots }),
            BotsInDebugMatch = 3,
        });
    }

    /// <summary>The match that began last.</summary>
    public IGameInstance Match => _runner.Instances[^1];

    public bool IsFrozen { get; set; }

    string IHostInfoProvider.DnsHost => "";

    string IHostInfoProvider.VelHost => "";

    string IHostInfoProvider.ExtHost => "";

    /// <summary>One tick.</summary>
    public void Update()
    {
        if (!IsFrozen && !_hasEnded) _runner.Update();
    }

    /// <summary>With a last word to its players.</summary>
    public void Stop()
    {
        if (!_hasEnded) _runner.ShutDown();
        _hasEnded = true;
    }

    /// <summary>Without one.</summary>
    public void Kill()
    {
        _sock!.Line = new LineConditions { Loss = 1 };
        Stop();
    }
}
