using System.Net;
using System.Net.Sockets;
using Velockets.DebugTools;
using Velockets.Pools;

namespace Velockets;

/// <summary>
/// A blocking UDP socket with a thread for each direction: its owner only touches queues. An error that ended one of the threads
/// is raised once, by the owner's next call. The game itself uses <see cref="BareSock"/>.
/// </summary>
public sealed class ThreadSock : SockBase
{
    private const int SendQueueLimit = 10000;
    private const int RecvQueueLimit = 10000;

    private readonly BufferPoolBase _buffersPool;
    private readonly AddressFamily _addressFamily;
    private readonly ILogger _logger;
    private readonly Thread _sendThread;
    private readonly Thread _receiveThread;
    private readonly ThreadSafeQueue<PacketToSend> _sendQueue = new();
    private readonly ThreadSafeQueue<ReceivedPacket> _recvQueue = new();
    private readonly ThreadSafeQueue<SocketException> _excQueue = new();
    private readonly Lock _syncObj = new();
    private readonly EndPointCache _endPoints = new();
    private volatile Socket _sysSock;
    private volatile bool _closing;
    private volatile bool _connectedMode;
    private IPEndPoint? _remoteEndPoint;

    public ThreadSock(BufferPoolBase buffersPool, AddressFamily addressFamily, ILogger logger)
    {
        _buffersPool = buffersPool;
        _addressFamily = addressFamily;
        _logger = logger;
        _sysSock = Open();
        _sendThread = new Thread(SendLoop) { IsBackground = true, Name = "Velockets send" };
        _receiveThread = new Thread(ReceiveLoop) { IsBackground = true, Name = "Velockets receive" };
        _sendThread.Start();
    }

    public override IPEndPoint? LocalEndPoint => _closing ? null : _sysSock.LocalEndPoint as IPEndPoint;

    public override IPEndPoint? RemoteEndPoint => _remoteEndPoint;

    public override void Connect(IPAddress address, int port)
    {
        if (_closing) return;

        lock (_syncObj)
        {
            _remoteEndPoint = new IPEndPoint(address, port);
            if (_sysSock.IsBound)
            {
                var old = _sysSock;
                _sysSock = Open();
                old.Dispose();
            }

            _sysSock.Connect(_remoteEndPoint);
            _connectedMode = true;
        }

        StartReceiving();
    }

    public override void Listen(int port)
    {
        if (_closing) return;

        lock (_syncObj)
        {
            _sysSock.Bind(new IPEndPoint(AnyAddress(_addressFamily), port));
            _remoteEndPoint = (IPEndPoint)_sysSock.LocalEndPoint!;
        }

        StartReceiving();
    }

    public override void Send(IPEndPoint endPoint, byte[] buffer, int offset, int length, bool putBufferToPool)
    {
        RaiseError();
        ValidateLength(length);
        _sendQueue.Add(new PacketToSend(endPoint, buffer, offset, length, putBufferToPool));
        if (_sendQueue.Count > SendQueueLimit && _sendQueue.TryTake(out var oldest) && oldest.PutBufferToPool)
        {
            _buffersPool.Put(oldest.Buffer);
        }
    }

    public override void Send(byte[] buffer, int offset, int length, bool putBufferToPool) =>
        Send(_remoteEndPoint!, buffer, offset, length, putBufferToPool);

    public override bool Receive(ref ReceivedPacket packet)
    {
        RaiseError();
        return _recvQueue.TryTake(out packet);
    }

    public override void Close()
    {
        if (_closing) return;

        _closing = true;
        _sysSock.Dispose();

        // Wakes the thread that waits for something to send.
        _sendQueue.Add(default(PacketToSend));
        _sendThread.Join();
        if (_receiveThread.IsAlive) _receiveThread.Join();
    }

    private Socket Open() => new(_addressFamily, SocketType.Dgram, ProtocolType.Udp);

    private void StartReceiving()
    {
        if (_receiveThread.ThreadState.HasFlag(ThreadState.Unstarted)) _receiveThread.Start();
    }

    private void RaiseError()
    {
        if (_excQueue.TryTake(out var exception))
        {
            _logger.Exception(exception);
            throw exception;
        }
    }

    private void SendLoop()
    {
        while (!_closing)
        {
            var packet = _sendQueue.Take();
            if (packet.Buffer == null) continue;

            var socket = _sysSock;
            try
            {
                var datagram = packet.Buffer.AsSpan(packet.Offset, packet.Length);
                _ = _connectedMode ? socket.Send(datagram) : socket.SendTo(datagram, packet.EndPoint);
            }
            catch (Exception exception)
            {
                if (IsFatal(exception, socket)) return;
            }
            finally
            {
                if (packet.PutBufferToPool) _buffersPool.Put(packet.Buffer);
            }
        }
    }

    private void ReceiveLoop()
    {
        var sender = new SocketAddress(_addressFamily);
        while (!_closing)
        {
            var buffer = _buffersPool.Get(MTUSafe);
            var socket = _sysSock;
            try
            {
                var size = socket.ReceiveFrom(buffer.AsSpan(0, MTUSafe), SocketFlags.None, sender);
                if (IsValidSize(size))
                {
                    _recvQueue.Add(new ReceivedPacket(_endPoints.Get(sender.Buffer.Span[..sender.Size]), buffer, 0, size));
                    buffer = null;
                    if (_recvQueue.Count > RecvQueueLimit && _recvQueue.TryTake(out var oldest)) _buffersPool.Put(oldest.Buffer);
                }
            }
            catch (Exception exception)
            {
                if (IsFatal(exception, socket)) return;
            }
            finally
            {
                if (buffer != null) _buffersPool.Put(buffer);
            }
        }
    }

    /// <summary>Whether the thread must end; its owner hears why, unless the socket was closed or replaced on purpose.</summary>
    private bool IsFatal(Exception exception, Socket socket)
    {
        if (_closing) return true;

        if (socket != _sysSock || (exception is SocketException { SocketErrorCode: var code } && IsHarmless(code))) return false;

        _excQueue.Add(exception as SocketException ?? new SocketException((int)SocketError.SocketError, exception.Message));
        return true;
    }
}
