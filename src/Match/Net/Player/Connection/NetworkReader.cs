using Tharn.Common.Logger;
using Tharn.Sim;

namespace Tharn.Net;

/// <summary>Takes in what the server sends: states and rule books go into the histories, the rest to whom it concerns.</summary>
internal sealed class NetworkReader
{
    /// <summary>Ticks. A server that was silent for longer has given the client up.</summary>
    private const int MaxGap = 10 * GameState.Hz;

    private readonly IPeer _peer;
    private readonly IMessageSerializer _serializer = new MessageSerializer();
    private readonly BitUnpacker _unpacker = new();
    private readonly NetworkWriter _writer;
    private readonly GameState.GameStatePools _pools;
    private readonly NetworkGameStateHistory _stateHistory;
    private readonly ClientRuleBookHistory _ruleBookHistory;
    private readonly HandshakeModel _handshake;
    private readonly PingProcessor _pings;
    private readonly TimeProvider _clock;
    private readonly long _start;
    private GameState _writeState;
    private BrokenMessages _broken;
    private double _askedAtS;
    private int _firstTick;
    private volatile int _incomingTraffic;

    public NetworkReader(
        IPeer peer, NetworkWriter writer, GameState.GameStatePools pools, NetworkGameStateHistory stateHistory,
        ClientRuleBookHistory ruleBookHistory, HandshakeModel handshake, PingProcessor pings, TimeProvider clock)
    {
        _peer = peer;
        _writer = writer;
        _pools = pools;
        _stateHistory = stateHistory;
        _ruleBookHistory = ruleBookHistory;
        _handshake = handshake;
        _pings = pings;
        _clock = clock;
        _start = clock.GetTimestamp();
        _writeState = new GameState(pools);
    }

    /// <summary>Bytes since the beginning; any thread may read it.</summary>
    public int IncomingTraffic => _incomingTraffic;

    private double NowS => _clock.GetElapsedTime(_start).TotalSeconds;

    /// <summary>False when nothing is waiting.</summary>
    public bool TryReadMessage()
    {
        if (!_peer.TryGetMessage(out var message)) return false;
        _incomingTraffic += message.Length;
        try
        {
            Handle((ServerPacketContent)_unpacker.RevealType(message));
        }
        catch (DamagedMessageException failure)
            when (_handshake.IsCompleted && _broken.TryForgive(NowS))
        {
            // Anybody can send under the server's address.
            Log.Warning("A broken message was dropped: " + failure.Message);
        }
        finally
        {
            _peer.Return(message.Buffer);
        }

        return true;
    }

    private void Handle(ServerPacketContent kind)
    {
        switch (kind)
        {
            case ServerPacketContent.Auth:
                if (!_handshake.IsCompleted) _askedAtS = NowS;
                _handshake.OnAuthResponse(AuthResponse.Read(_unpacker));
                break;
            case ServerPacketContent.RuleBook:
                if (_serializer.TryReadRuleBook(_ruleBookHistory, _pools.RuleBook, out var ruleBook, _unpacker)) Acknowledge(ruleBook);
                break;
            case ServerPacketContent.RuleBookDelta:
                if (_serializer.TryReadRuleBookDelta(_ruleBookHistory, _pools.RuleBook, out ruleBook, _unpacker)) Acknowledge(ruleBook);
                break;
            case ServerPacketContent.GameState:
                _serializer.ReadGameState(_writeState, _unpacker);
                _handshake.OnGameStateResponse(Keep());
                break;
            case ServerPacketContent.GameStateDelta:
                if (_serializer.TryReadGameStateDelta(_stateHistory, _writeState, _unpacker)) Keep();
                break;
            case ServerPacketContent.Ping:
                _pings.Handle(PingResponse.Read(_unpacker));
                break;
            default:
                Log.Warning("Unknown response from server: " + kind);
                break;
        }
    }

    private void Acknowledge(Common.RuleBook.TableSet ruleBook) =>
        _writer.Write(new RulebookAckRequest((uint)Sim.Systems.RuleBookUtils.GetVersion(ruleBook)), reliable: true);

    private GameState Keep()
    {
        var state = _writeState;
        if (!_handshake.IsCompleted)
        {
            _firstTick = state.Time;
            _pings.Begin(state.Time);
        }

        // The first state may have taken long, and until the server knows that it has arrived, it sends no other.
        var due = _firstTick + ((NowS - _askedAtS) * GameState.Hz);
        DamagedMessageException.ThrowIf(
            _handshake.IsCompleted && state.Time > Math.Max(_stateHistory.LastTick, due) + MaxGap, "No state can be so far ahead.");
        state.RuleBook = _ruleBookHistory.LatestRuleBook!;
        _writeState = _stateHistory.PushNewState(state);
        return state;
    }
}
