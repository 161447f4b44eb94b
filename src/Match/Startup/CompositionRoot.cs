using Nexarch.Common.Logging;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Net;
using Tharn.Net.Bots;
using Tharn.Net.Metrics;
using Tharn.Server;
using Tharn.Sim.Physics;
using Velockets.Pools;

namespace Tharn.Startup;

/// <summary>What the start-up found out before anything is composed.</summary>
public sealed record StartupResults(
    AppSettings App, LaunchSettings Launch, CompositionRoot.NetworkConfigurationParams Network, GameContent Content,
    ITharnPrefabProvider Templates);

/// <summary>Builds the long-lived objects of a process, as its roles want it. Make it once, when the start-up is complete.</summary>
public sealed partial class CompositionRoot
{
    /// <summary>A local match is five against five, the player included.</summary>
    private const int BotsInLocalMatch = 9;

    /// <param name="createClient">Builds the player's client, between server and bots.</param>
    public CompositionRoot(StartupResults startup, Action<CompositionRoot>? createClient = null)
    {
        Startup = startup;
        var app = startup.App;
        OpenBackendLog(startup.Launch);
        BufferPool = CreatePool(app.UseFakePools);
        ServerFactory = new ServerFactory(new ServerSettings(
            startup.Network, startup.Launch, startup.Content, startup.Templates, BufferPool, new MessageSerializer())
        {
            BotsInDebugMatch = app.CreateServer ? app.BotsInDebugMatch : BotsInLocalMatch,
            MaxMatches = app.MaxMatches,
            Workers = app.Workers,
            Region = app.Region ?? "",
            HasCheats = app.HasCheats,
            Analytics = app.Analytics ?? new SilentAnalytics(),
        });
        PeerFactory = new PeerFactory(BufferPool, ServerFactory);
        if (app.CreateServer)
            Server = ServerFactory.CreateServer(new PeerQueue(), disableUserCountRestriction: false, app.SpeedUpTime);
        if (app.CreateClient) createClient?.Invoke(this);
        if (!app.CreateSpamClients) return;
        Bots = new BotQueen(startup.Network, PeerFactory, startup.Templates, new BotCrowd(app.SpamClientCount, app.BotCreationTimeout)
        {
            SpeedUp = app.SpeedUpTime,
            BeautifyNames = startup.Launch.EnableBeautifulSpamBotNames,
            CustomName = app.CustomSpamClientName,
            PlayLikePeople = app.SpamClientsPlayLikePeople,
            StayToTheEnd = app.SpamClientsStayToTheEnd,
        });
    }

    public StartupResults Startup { get; }

    public BufferPoolBase BufferPool { get; }

    public ServerFactory ServerFactory { get; }

    public PeerFactory PeerFactory { get; }

    public ServerEngineRunner? Server { get; }

    public BotQueen? Bots { get; }

    /// <summary>Leads the backend's errors into the log. Whoever has a backend of his own calls it before he starts that.</summary>
    public static void OpenBackendLog(LaunchSettings launch)
    {
        if (launch.EnableMetaLogs) LogSetup.SetLogFactory(new MetaLogFactory(LogLevel.Error));
    }

    public static BufferPoolBase CreatePool(bool useFakePools) => useFakePools ? new FakePool() : new ByteBufferPool();
}
