using System.Net;
using System.Net.Sockets;
using Velockets.DebugTools;
using Velockets.Pools;

namespace Velockets;

/// <summary>
/// The UDP socket that clients and servers use: it never blocks, and its owner polls it. A listening one survives the loss of
/// its system socket, so that sessions go on.
/// </summary>
public sealed class BareSock : SockBase
{
    private const int BufferSize = 4 << 20;
    private const int ReopenPeriod = 1000;

    /// <summary>Worthless datagrams passed over in one call.</summary>
    private const int DroppedPerCall = 64;

    private readonly BufferPoolBase _buffersPool;
    private readonly AddressFamily _addressFamily;
    private readonly ILogger _logger;
    private readonly IPAddress? _localAddress;
    private readonly LinuxDatagrams? _many;
    private readonly EndPointCache _endPoints = new();
    private readonly SocketAddress _sender;
    private IPEndPoint? _remoteEndPoint;
    private bool _connectedMode;
    private long _nextReopen;

    /// <param name="localAddress">Which of the machine's addresses to connect from, where that matters.</param>
    public BareSock(BufferPoolBase buffersPool, AddressFamily addressFamily, ILogger logger, IPAddress? localAddress = null)
        : this(buffersPool, addressFamily, logger, LinuxDatagrams.IsSupported)
    {
        _localAddress = localAddress;
    }

    internal BareSock(BufferPoolBase buffersPool, AddressFamily addressFamily, ILogger logger, bool manyPerCall)
    {
        _buffersPool = buffersPool;
        _addressFamily = addressFamily;
        _logger = logger;
        _many = manyPerCall ? new LinuxDatagrams() : null;
        _sender = new SocketAddress(addressFamily);
        SysSock = Open();
    }

    public override IPEndPoint? LocalEndPoint => SysSock?.LocalEndPoint as IPEndPoint;

    public override IPEndPoint? RemoteEndPoint => _remoteEndPoint;

    internal Socket? SysSock { get; private set; }

    public override void Connect(IPAddress address, int port)
    {
        _remoteEndPoint = new IPEndPoint(address, port);
        if (SysSock is not { IsBound: false })
        {
            SysSock?.Dispose();
            SysSock = Open();
        }

        if (_localAddress != null) SysSock.Bind(new IPEndPoint(_localAddress, 0));

        SysSock.Connect(_remoteEndPoint);
        _connectedMode = true;
    }

    public override void Listen(int port)
    {
        _remoteEndPoint = new IPEndPoint(AnyAddress(_addressFamily), port);
        _connectedMode = false;
        Bind();
    }

    public override void Send(IPEndPoint endPoint, byte[] buffer, int offset, int length, bool putBufferToPool)
    {
        ValidateLength(length);
        SendOne(_connectedMode ? null : endPoint, buffer, offset, length, putBufferToPool);
    }

    public override void Send(byte[] buffer, int offset, int length, bool putBufferToPool) =>
        SendOne(_connectedMode ? null : _remoteEndPoint, buffer, offset, length, putBufferToPool);

    public override int Send(ReadOnlySpan<PacketToSend> packets, out SocketException? error)
    {
        error = null;

        // One alone is sent at once, unless it has to leave from the address that the other one knows.
        if (_many == null || SysSock is not { } socket || packets is [{ EndPoint: not Correspondent }])
            return base.Send(packets, out error);

        try
        {
            _many.Send(socket.SafeHandle, packets, _connectedMode);
        }
        catch (ObjectDisposedException)
        {
            // The next call to receive notices that the system socket is gone.
        }

        foreach (ref readonly var packet in packets)
        {
            if (packet.PutBufferToPool) _buffersPool.Put(packet.Buffer);
        }

        return packets.Length;
    }

    public override bool Receive(ref ReceivedPacket packet)
    {
        if (SysSock == null && !TryReopen()) return false;

        try
        {
            return _many != null ? ReceiveFromMany(_many, ref packet) : ReceiveOne(ref packet);
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException)
        {
            _logger.Exception(exception);
            if (_connectedMode || _remoteEndPoint == null)
                throw exception as SocketException ?? new SocketException((int)SocketError.NotSocket);

            SysSock?.Dispose();
            SysSock = null;
            TryReopen();
            return false;
        }
    }

    public override void WaitForData(int milliseconds)
    {
        try
        {
            if (SysSock is { } socket)
            {
                socket.Poll(TimeSpan.FromMilliseconds(milliseconds), SelectMode.SelectRead);
                return;
            }
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException)
        {
            // The next call to receive tells it.
        }

        Thread.Sleep(1);
    }

    public override void Close()
    {
        SysSock?.Dispose();
        SysSock = null;
        _remoteEndPoint = null;
        _many?.Dispose();
    }

    private Socket Open()
    {
        var socket = new Socket(_addressFamily, SocketType.Dgram, ProtocolType.Udp)
        {
            Blocking = false,
            ReceiveBufferSize = BufferSize,
            SendBufferSize = BufferSize,
        };
        if (_many != null) LinuxDatagrams.JoinReceived(socket.SafeHandle);

        return socket;
    }

    private void Bind()
    {
        SysSock ??= Open();
        if (_many != null) LinuxDatagrams.TellArrivals(SysSock.SafeHandle, _addressFamily);
        SysSock.Bind(_remoteEndPoint!);
        _remoteEndPoint = new IPEndPoint(_remoteEndPoint!.Address, LocalEndPoint!.Port);
    }

    /// <summary>A listening socket that was lost opens again, as soon as the system lets it.</summary>
    private bool TryReopen()
    {
        if (_connectedMode || _remoteEndPoint == null || Environment.TickCount64 < _nextReopen) return false;

        _nextReopen = Environment.TickCount64 + ReopenPeriod;
        try
        {
            Bind();
            _logger.Warning($"Listening again on {_remoteEndPoint}");
            return true;
        }
        catch (SocketException exception)
        {
            _logger.Exception(exception);
            SysSock?.Dispose();
            SysSock = null;
            return false;
        }
    }

    private void SendOne(IPEndPoint? endPoint, byte[] buffer, int offset, int length, bool putBufferToPool)
    {
        try
        {
            var datagram = buffer.AsSpan(offset, length);
            try
            {
                SendOnce(datagram, endPoint);
            }
            catch (SocketException exception) when (IsAboutEarlierDatagram(exception.SocketErrorCode))
            {
                SendOnce(datagram, endPoint);
            }
        }
        catch (SocketException exception)
        {
            if (!IsHarmless(exception.SocketErrorCode) || HasMoved())
            {
                _logger.Exception(exception);
                throw;
            }
        }
        catch (ObjectDisposedException)
        {
            // The next call to receive notices that the system socket is gone.
        }
        finally
        {
            if (putBufferToPool) _buffersPool.Put(buffer);
        }
    }

    /// <summary>
    /// Whether there is still a way to the other side, but from another address of this machine. Nothing comes through here any more,
    /// and a new connection does at once. While there is no way at all, the old address may come back.
    /// </summary>
    private bool HasMoved()
    {
        if (!_connectedMode || _localAddress != null) return false;

        try
        {
            using var probe = new Socket(_addressFamily, SocketType.Dgram, ProtocolType.Udp);
            probe.Connect(_remoteEndPoint!);
            return !((IPEndPoint)probe.LocalEndPoint!).Address.Equals(LocalEndPoint?.Address);
        }
        catch (SocketException)
        {
            return false;
        }
    }

    private void SendOnce(ReadOnlySpan<byte> datagram, IPEndPoint? endPoint)
    {
        if (endPoint == null) SysSock?.Send(datagram);
        else SysSock?.SendTo(datagram, endPoint);
    }

    /// <summary>Such an error reports what became of a datagram sent before; this one has not left yet.</summary>
    private static bool IsAboutEarlierDatagram(SocketError error) =>
        error is SocketError.ConnectionRefused or SocketError.ConnectionReset;

    private bool ReceiveFromMany(LinuxDatagrams many, ref ReceivedPacket packet)
    {
        for (var i = 0; i < DroppedPerCall; i++)
        {
            if (!many.TryReceive(SysSock!.SafeHandle, out var datagram, out var sender, out var isEmpty))
            {
                if (isEmpty) return false;
                continue;
            }

            if (!IsValidSize(datagram.Length) || (_connectedMode ? _remoteEndPoint : sender) is not { } endPoint) continue;

            // Most are small, and so is what a reader that lags makes this keep.
            var buffer = _buffersPool.Get(datagram.Length);
            datagram.CopyTo(buffer);
            packet = new ReceivedPacket(endPoint, buffer, 0, datagram.Length);
            return true;
        }

        return false;
    }

    private bool ReceiveOne(ref ReceivedPacket packet)
    {
        for (var i = 0; i < DroppedPerCall; i++)
        {
            if (!SysSock!.Poll(0, SelectMode.SelectRead)) return false;

            var buffer = _buffersPool.Get(MTUSafe);
            var size = 0;
            try
            {
                var room = buffer.AsSpan(0, MTUSafe);
                size = _connectedMode
                    ? SysSock.Receive(room)
                    : SysSock.ReceiveFrom(room, SocketFlags.None, _sender);
            }
            catch (SocketException exception) when (IsHarmless(exception.SocketErrorCode))
            {
            }
            catch
            {
                _buffersPool.Put(buffer);
                throw;
            }

            if (IsValidSize(size))
            {
                var endPoint = _connectedMode ? _remoteEndPoint! : _endPoints.Get(_sender.Buffer.Span[.._sender.Size]);
                packet = new ReceivedPacket(endPoint, buffer, 0, size);
                return true;
            }

            _buffersPool.Put(buffer);
        }

        return false;
    }
}
