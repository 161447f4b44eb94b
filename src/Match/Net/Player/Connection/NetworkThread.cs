using Tharn.Common.Logger;
using Tharn.Sim;

namespace Tharn.Net;

/// <summary>
/// All that belongs to a client's network thread: it connects, signs in, reads what arrives and sends what waits. A test in simulated time
/// has no such thread and calls <see cref="Step"/> itself.
/// </summary>
internal sealed class NetworkThread
{
    private const int UpdatePeriodMs = 15;

    /// <summary>Of all models in the process.</summary>
    private static int _activeThreads;

    private readonly IPeer _peer;
    private readonly GameInfo _gameInfo;
    private readonly TimeProvider _clock;
    private readonly HandshakeModel _handshake;
    private bool _isSigningIn;

    public NetworkThread(
        IPeer peer, GameInfo gameInfo, TimeProvider clock, GameState initialState, NetworkGameStateHistory stateHistory,
        ClientRuleBookHistory ruleBookHistory)
    {
        _peer = peer;
        _gameInfo = gameInfo;
        _clock = clock;
        Writer = new NetworkWriter(peer);
        Pings = new PingProcessor(clock);
        Inputs = new InputSender(stateHistory);
        _handshake = new HandshakeModel(gameInfo, initialState, Writer);
        Reader = new NetworkReader(peer, Writer, initialState.Pools, stateHistory, ruleBookHistory, _handshake, Pings, clock);
    }

    public NetworkWriter Writer { get; }

    public NetworkReader Reader { get; }

    public PingProcessor Pings { get; }

    public InputSender Inputs { get; }

    public TharnSelectionSender TharnSelection { get; } = new();

    public ConnectionHandle Begin(bool hasThread)
    {
        var handle = new ConnectionHandle("NetworkThread#" + Interlocked.Increment(ref _activeThreads), _clock);
        Log.Debug($"{handle.Name} for {_gameInfo.PlayerName} ({_gameInfo.PlayerId}) was created. Active threads: {_activeThreads}");
        if (hasThread) new Thread(() => Run(handle)) { Name = handle.Name, IsBackground = true }.Start();
        return handle;
    }

    /// <summary>False when the connection is over.</summary>
    public bool Step(ConnectionHandle connection)
    {
        try
        {
            if (!connection.IsDisconnectedRequested && Advance(connection)) return true;
        }
        catch (Exception failure)
        {
            Log.Error("Error in network thread. The connection will be terminated.");
            Log.Exception(failure);
        }

        Finish(connection);
        return false;
    }

    private void Run(ConnectionHandle connection)
    {
        while (Step(connection)) connection.WaitNetwork(UpdatePeriodMs);
    }

    private bool Advance(ConnectionHandle connection)
    {
        if (!_isSigningIn)
        {
            _peer.Connect();
            if (_peer.IsConnecting) return true;
            if (!_peer.IsConnected) return false;
            _isSigningIn = true;
            Pings.Doubt();
            _handshake.Reset(connection);
        }

        if (!_peer.IsConnected) return false;
        _peer.Update();
        while (!connection.IsDisconnectedRequested && Reader.TryReadMessage())
        {
        }

        Pings.SendRequest(Writer);
        Inputs.SendRequest(Writer);
        TharnSelection.SendRequest(Writer);
        return true;
    }

    private void Finish(ConnectionHandle connection)
    {
        if (connection.IsAborted) Log.Warning(connection.Name + " was aborted.");
        var wasConnected = _peer.IsConnected;
        connection.BeginDisconnect();
        try
        {
            _peer.Disconnect();
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
        }

        _isSigningIn = false;
        var left = Interlocked.Decrement(ref _activeThreads);
        Log.Debug($"{connection.Name} has completed.  Socket was connected: {wasConnected}. Active threads: {left}");
        connection.FinishDisconnect();
    }
}
