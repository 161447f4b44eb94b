using Tharn.Common.Logger;
using Tharn.Common.RuleBook;
using Tharn.Sim;

namespace Tharn.Net;

/// <summary>A client's side of its connection to one game. The work is done on a <see cref="NetworkThread"/>.</summary>
public sealed class NetworkModel : INetworkModel
{
    /// <summary>How many ticks the prediction can look back.</summary>
    private const int HistorySize = 100;
    private const int MaxInterpolationDistance = 10;

    private readonly bool _hasThread;
    private readonly NetworkThread _thread;
    private readonly NetworkGameStateHistory _stateHistory;
    private readonly ClientRuleBookHistory _ruleBookHistory = new();
    private ConnectionHandle _handle;
    private int _lastOutgoingTraffic;
    private int _lastIncomingTraffic;

    /// <param name="clock">Simulated time, for tests.</param>
    /// <param name="hasThread">False: somebody calls <see cref="Step"/> instead, about every 15 ms.</param>
    public NetworkModel(IPeer peer, GameInfo gameInfo, TimeProvider? clock = null, bool hasThread = true)
    {
        clock ??= TimeProvider.System;
        _hasThread = hasThread;
        GameInfo = gameInfo;
        InitialState = new GameState(new GameState.GameStatePools());
        _stateHistory = new NetworkGameStateHistory(InitialState.Pools, HistorySize, MaxInterpolationDistance);
        _thread = new NetworkThread(peer, gameInfo, clock, InitialState, _stateHistory, _ruleBookHistory);
        _handle = ConnectionHandle.CreateEnded(clock);
    }

    public GameInfo GameInfo { get; }

    public NetworkModelState NetworkState => _handle.State;

    public float AveragePingS => _thread.Pings.AveragePingS;

    public float SimTimeS => _thread.Pings.SimTimeS;

    public int LastGameStateTick => _stateHistory.LastTick;

    public TableSet? Rulebook => _ruleBookHistory.LatestRuleBook;

    public GameState InitialState { get; }

    public void Connect()
    {
        if (_handle.Terminate()) _handle = _thread.Begin(_hasThread);
        else Log.Warning("Old connection is still pending, can't reconnect.");
    }

    /// <summary>One round of the network thread, for a model that has none.</summary>
    public void Step()
    {
        if (NetworkState != NetworkModelState.Disconnected) _thread.Step(_handle);
    }

    public void Disconnect() => _handle.BeginDisconnect();

    public void CopyServerState(GameState toCopy, int tick, out bool packetLost)
    {
        // While the server is silent, all this is a guess, and whatever it says afterwards is news, also what it says in this moment.
        var newest = LastGameStateTick;
        _stateHistory.CopyState(toCopy, tick, out packetLost);
        toCopy.Time = tick;
        toCopy.ServerTime = Math.Min(tick, newest);
        toCopy.RuleBook = _ruleBookHistory.LatestRuleBook!;
    }

    public void SendInput(List<Sample> inputs) => _thread.Inputs.AddInput(inputs);

    public void SendTharnSelection(SpawnRequest request) => _thread.TharnSelection.SetSelection(request);

    public int GetNewOutgoingTraffic() => GetNew(_thread.Writer.OutgoingTraffic, ref _lastOutgoingTraffic);

    public int GetNewIncomingTraffic() => GetNew(_thread.Reader.IncomingTraffic, ref _lastIncomingTraffic);

    public void Dispose()
    {
        _handle.BeginDisconnect();
        Log.Debug($"Input queue stats. Send count: {_thread.Inputs.SendCount}. Input lost count: {_thread.Inputs.InputLost}.");
    }

    private static int GetNew(int total, ref int last)
    {
        var added = total - last;
        last = total;
        return added;
    }
}
