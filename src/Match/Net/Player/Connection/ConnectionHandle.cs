using Tharn.Common.Logger;

namespace Tharn.Net;

/// <summary>
/// The life of one connection, shared by the main thread, which asks for its end, and the network thread, which carries it out. Both
/// states can be read from anywhere.
/// </summary>
public sealed class ConnectionHandle(string name, TimeProvider clock)
{
    private const double DisconnectTimeoutS = 2;

    private readonly Lock _lock = new();
    private readonly ManualResetEventSlim _disconnectEvent = new(false, spinCount: 0);
    private long _disconnectBeginTime;
    private volatile bool _isDisconnectRequested;
    private volatile bool _isAborted;
    private volatile NetworkModelState _state = NetworkModelState.Connecting;

    public string Name => name;

    public NetworkModelState State => _state;

    public bool IsDisconnectedRequested => _isDisconnectRequested;

    /// <summary>The main thread no longer waits for this connection to end by itself.</summary>
    public bool IsAborted => _isAborted;

    /// <summary>What a model has before it first connects.</summary>
    public static ConnectionHandle CreateEnded(TimeProvider clock)
    {
        var handle = new ConnectionHandle("", clock);
        handle.BeginDisconnect();
        handle.FinishDisconnect();
        return handle;
    }

    public void FinishConnect()
    {
        lock (_lock)
        {
            if (!_isDisconnectRequested) _state = NetworkModelState.Connected;
        }
    }

    public void BeginDisconnect()
    {
        lock (_lock)
        {
            if (_isDisconnectRequested) return;
            _disconnectBeginTime = clock.GetTimestamp();
            _isDisconnectRequested = true;
            _state = NetworkModelState.Disconnecting;
            _disconnectEvent.Set();
        }
    }

    /// <summary>The last step of the network thread.</summary>
    public void FinishDisconnect()
    {
        lock (_lock)
        {
            _state = NetworkModelState.Disconnected;
            _disconnectEvent.Dispose();
        }
    }

    /// <summary>For the network thread; a disconnect ends the wait.</summary>
    public void WaitNetwork(int waitMs) => _disconnectEvent.Wait(waitMs);

    /// <summary>True when nothing of this connection is left and another may begin.</summary>
    public bool Terminate()
    {
        if (_state == NetworkModelState.Disconnected) return true;
        if (!_isDisconnectRequested)
        {
            Log.Warning("Disconnect for " + name + " was not called. This should not happen. Calling it now.");
            BeginDisconnect();
        }
        else if (!_isAborted && clock.GetElapsedTime(_disconnectBeginTime).TotalSeconds >= DisconnectTimeoutS)
        {
            _isAborted = true;
            Log.Warning(name + " disconnect attempt has timed out. Aborting...");
        }

        return false;
    }
}
