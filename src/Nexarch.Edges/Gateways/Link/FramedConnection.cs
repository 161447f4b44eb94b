using System.Buffers.Binary;
using System.Net.Sockets;
using Nexarch.Common;
using Nexarch.Common.Logging;

namespace Nexarch.Gateways;

/// <summary>In what the streams of the gateways differ.</summary>
/// <param name="FramesPerStep">How many frames one step takes in at most.</param>
/// <param name="KeepAliveFrames">Whether a header of all ones is a sign of life and not a length.</param>
public sealed record FrameRules(int FramesPerStep, bool KeepAliveFrames);

/// <summary>
/// Cuts a stream into frames: the payload's length as four bytes, most significant first, then the payload.
/// </summary>
/// <remarks>
/// One read is always under way, and at most one write. So a step never waits for a slow peer, a closed connection shows at once, and
/// nothing is left lying that the stream has decrypted ahead.
/// </remarks>
public sealed class FramedConnection : IGatewayConnection
{
    public const int MaxPayloadLength = 2_000_000;

    private const int HeaderLength = 4;

    /// <summary>More is reserved as it arrives, not as it is announced.</summary>
    private const int FirstReservation = 64 * 1024;

    private readonly TcpClient _tcpClient;
    private readonly Stream _stream;
    private readonly FrameRules _rules;
    private readonly TimeSpan _timeout;
    private readonly ILog _log;
    private readonly IGatewayConnectionWatcher? _watcher;
    private readonly TimeProvider _clock;
    private readonly Queue<byte[]> _received = new();
    private readonly List<byte[]> _toSend = [];
    private readonly byte[] _header = new byte[HeaderLength];

    /// <summary>The header or a payload, whichever is coming in.</summary>
    private byte[] _part;
    private int _length = HeaderLength;
    private int _filled;
    private long _partBegun;
    private Task<int>? _reading;
    private bool _closedByPeer;
    private bool _connectedReported;
    private long _lastReceived;
    private byte[] _sendBuffer = [];
    private Task? _writing;
    private long _writingBegun;
    private bool _onlyKeepAlive;

    /// <param name="timeout">How long a header or a payload that has begun may take to arrive.</param>
    public FramedConnection(
        TcpClient tcpClient, Stream stream, FrameRules rules, TimeSpan timeout, ILog log, IGatewayConnectionWatcher? watcher = null,
        TimeProvider? clock = null)
    {
        _tcpClient = tcpClient;
        _stream = stream;
        _rules = rules;
        _timeout = timeout;
        _log = log;
        _watcher = watcher;
        _clock = clock ?? TimeProvider.System;
        _lastReceived = _clock.GetTimestamp();
        _part = _header;
    }

    /// <summary>Queued like a payload, but sent bare where the rules know it.</summary>
    public static byte[] KeepAlive { get; } = [0xFF, 0xFF, 0xFF, 0xFF];

    public GatewayConnectionState ConnectionState { get; private set; } = GatewayConnectionState.Connected;

    public TimeSpan TimeFromLastReceivedMessage => _clock.GetElapsedTime(_lastReceived);

    public Option<byte[]> DequeueNextMessage() => _received.TryDequeue(out var payload) ? Option.Some(payload) : default;

    public void Send(byte[] payload) => _toSend.Add(payload);

    public void Disconnect(string reason, Option<Exception> error)
    {
        ConnectionState = GatewayConnectionState.Disconnected;
        _reading?.ContinueWith(static read => read.Exception, TaskContinuationOptions.OnlyOnFaulted);
        _writing?.ContinueWith(static write => write.Exception, TaskContinuationOptions.OnlyOnFaulted);
        _stream.Dispose();
        _tcpClient.Dispose();
        _watcher.Tell(watcher => watcher.OnDisconnect(_tcpClient, reason, error));
    }

    public void Service()
    {
        if (ConnectionState != GatewayConnectionState.Connected) return;

        if (!_connectedReported)
        {
            _connectedReported = true;
            _watcher.Tell(watcher => watcher.OnConnected(_tcpClient));
        }

        try
        {
            ReadFrames();
        }
        catch (Exception error)
        {
            _log.Error("An error occured in Update loop.", error);
            Disconnect("Error in updated loop.", error.AsOption());
            return;
        }

        if (_closedByPeer)
        {
            Disconnect($"Unexpected state (tcp_connected={false},connection_state={ConnectionState})", default);
            return;
        }

        WriteFrames();
    }

    private void ReadFrames()
    {
        var frames = 0;
        while (frames < _rules.FramesPerStep && FillPart())
        {
            if (_part != _header)
            {
                _received.Enqueue(_part);
            }
            else if (!IsKeepAlive(_header))
            {
                var length = PayloadLength();
                Begin(new byte[Math.Min(length, FirstReservation)], length);
                continue;
            }

            Begin(_header, HeaderLength);
            _lastReceived = _clock.GetTimestamp();
            frames++;
        }
    }

    private void Begin(byte[] part, int length)
    {
        _part = part;
        _length = length;
        _filled = 0;
        _partBegun = _clock.GetTimestamp();
    }

    /// <summary>Takes in what has arrived of the current part, and tells whether that was all of it.</summary>
    private bool FillPart()
    {
        while (_filled < _length)
        {
            if (_filled == _part.Length) Array.Resize(ref _part, Math.Min(_length, 2 * _part.Length));

            _reading ??= _stream.ReadAsync(_part, _filled, _part.Length - _filled);
            if (!_reading.IsCompleted)
            {
                var frameBegun = _part != _header || _filled > 0;
                return frameBegun && _clock.GetElapsedTime(_partBegun) > _timeout
                    ? throw new TimeoutException("Reading timeout")
                    : false;
            }

            var count = _reading.GetAwaiter().GetResult();
            _reading = null;
            if (count == 0)
            {
                _closedByPeer = true;
                return false;
            }

            if (_filled == 0) _partBegun = _clock.GetTimestamp();

            _filled += count;
        }

        return true;
    }

    private int PayloadLength()
    {
        var length = BinaryPrimitives.ReadUInt32BigEndian(_header);
        return length <= MaxPayloadLength
            ? (int)length
            : throw new InvalidDataException($"Received very big size of message = {length}");
    }

    private void WriteFrames()
    {
        try
        {
            if (_writing is { IsCompleted: false })
            {
                if (_clock.GetElapsedTime(_writingBegun) > _timeout) throw new TimeoutException("Writing timeout");

                return;
            }

            _writing?.GetAwaiter().GetResult();
            _writing = null;
            if (_toSend.Count > 0)
            {
                _onlyKeepAlive = _toSend.TrueForAll(payload => IsKeepAlive(payload));
                _writingBegun = _clock.GetTimestamp();
                var length = PackFrames();
                _writing = _stream.WriteAsync(_sendBuffer, 0, length);
            }
        }
        catch (Exception error)
        {
            var message = _onlyKeepAlive ? "An error occured on write keep-alive message." : "An error occured on write message.";
            _log.Error(message, error);
            Disconnect(message, error.AsOption());
        }
    }

    /// <summary>All in one write: a header alone would travel in a packet of its own.</summary>
    private int PackFrames()
    {
        var length = 0;
        foreach (var payload in _toSend)
        {
            var start = length;
            length += payload.Length + (IsKeepAlive(payload) ? 0 : HeaderLength);
            if (_sendBuffer.Length < length) Array.Resize(ref _sendBuffer, Math.Max(length, 2 * _sendBuffer.Length));

            payload.CopyTo(_sendBuffer, length - payload.Length);
            if (length - start > payload.Length) BinaryPrimitives.WriteInt32BigEndian(_sendBuffer.AsSpan(start), payload.Length);
        }

        _toSend.Clear();
        return length;
    }

    private bool IsKeepAlive(byte[] bytes) => _rules.KeepAliveFrames && bytes.AsSpan().SequenceEqual(KeepAlive);
}
