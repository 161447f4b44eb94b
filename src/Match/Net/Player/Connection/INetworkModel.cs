using Tharn.Common.RuleBook;
using Tharn.Sim;

namespace Tharn.Net;

public enum NetworkModelState
{
    Disconnecting = 0,
    Disconnected = 1,
    Connecting = 2,

    /// <summary>Signed in, with rule book and first state.</summary>
    Connected = 3,
}

/// <summary>A client's view of its game server. All of it is for the main thread, which never waits for the network.</summary>
public interface INetworkModel : IDisposable
{
    GameInfo GameInfo { get; }

    NetworkModelState NetworkState { get; }

    /// <summary>Seconds for the way there and back.</summary>
    float AveragePingS { get; }

    /// <summary>Where the server's simulation is now, in seconds, as far as the client can tell.</summary>
    float SimTimeS { get; }

    /// <summary>The newest state received, -1 before the first.</summary>
    int LastGameStateTick { get; }

    TableSet? Rulebook { get; }

    /// <summary>
    /// The first state with the player in it; valid while connected. Fields may be changed, rows neither added nor removed.
    /// </summary>
    GameState InitialState { get; }

    /// <summary>Also connects again, as soon as the last connection has ended.</summary>
    void Connect();

    void Disconnect();

    /// <summary>Fills the state with what the server said of that tick, or with the best guess when that got lost.</summary>
    void CopyServerState(GameState toCopy, int tick, out bool packetLost);

    void SendInput(List<Sample> inputs);

    void SendTharnSelection(SpawnRequest request);

    /// <summary>Bytes since the last call.</summary>
    int GetNewOutgoingTraffic();

    /// <inheritdoc cref="GetNewOutgoingTraffic"/>
    int GetNewIncomingTraffic();
}
