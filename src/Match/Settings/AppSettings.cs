using Tharn.Net.Metrics;

namespace Tharn.Startup;

/// <summary>What a process is: client, server, bots, or any mix. Authored with the entry object, copied by value.</summary>
public struct AppSettings
{
    /// <summary>Buffers are never reused, to find those that are given back too early.</summary>
    public bool UseFakePools;

    public bool CreateClient;
    public bool CreateServer;

    /// <summary>So many bots wait in each match that the server makes for players without a backend.</summary>
    public int BotsInDebugMatch;

    /// <summary>So many matches at once; 0 for what the machine holds.</summary>
    public int MaxMatches;

    /// <summary>Threads that the matches run on; 0 for as many as there are cores.</summary>
    public int Workers;

    /// <summary>Where the server stands; null where that makes no difference.</summary>
    public string? Region;

    /// <summary>Developers may change the server's running matches, from its own machine.</summary>
    public bool HasCheats;

    /// <summary>Hears what happens in the server's matches; null for nobody.</summary>
    public IServerAnalytics? Analytics;
    public bool CreateSpamClients;
    public int SpamClientCount;

    /// <summary>Seconds between two bots.</summary>
    public float BotCreationTimeout;

    /// <summary>In place of the built-in list of names.</summary>
    public string? CustomSpamClientName;

    /// <summary>Those bots use the whole client of a player, prediction and all.</summary>
    public bool SpamClientsPlayLikePeople;

    /// <summary>Those bots watch the rest of a match that they can no longer play in.</summary>
    public bool SpamClientsStayToTheEnd;

    /// <summary>Bots that come through matchmaking.</summary>
    public bool CreateMmClients;

    public bool MmBotsFinishGamesWithCheats;
    public int MmClientCount;
    public float MmBotCreationTimeout;

    /// <summary>Fixed steps and no frame limit: as fast as the machine can.</summary>
    public bool SpeedUpTime;
}
