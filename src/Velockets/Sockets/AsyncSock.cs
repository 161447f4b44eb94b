using System.Net;
using System.Net.Sockets;
using Velockets.DebugTools;
using Velockets.Pools;

namespace Velockets;

/// <summary>
/// A polled UDP socket that drops its system socket after an error and opens a new one at its next use: for a device that
/// changes networks. The game itself uses <see cref="BareSock"/>.
/// </summary>
public sealed class AsyncSock(BufferPoolBase buffersPool, AddressFamily addressFamily, ILogger logger) : SockBase
{
    private readonly EndPointCache _endPoints = new();
    private AddressFamily _addressFamily = addressFamily;
    private SocketAddress _sender = new(addressFamily);
    private IPEndPoint? _remoteEndPoint;
    private IPEndPoint? _receiveEndPoint;
    private bool _listen;

    public AsyncSock(BufferPoolBase buffersPool, AddressFamily addressFamily)
        : this(buffersPool, addressFamily, new LoggerStub())
    {
    }

    public override IPEndPoint? LocalEndPoint => SysSock?.LocalEndPoint as IPEndPoint;

    public override IPEndPoint? RemoteEndPoint => _remoteEndPoint;

    internal Socket? SysSock { get; private set; }

    public override void Connect(IPAddress address, int port)
    {
        End();
        _addressFamily = address.AddressFamily;
        _sender = new SocketAddress(_addressFamily);
        _remoteEndPoint = new IPEndPoint(address, port);
        _receiveEndPoint = new IPEndPoint(AnyAddress(_addressFamily), 0);
        _listen = false;
        Begin();
    }

    public override void Listen(int port)
    {
        End();
        _remoteEndPoint = _receiveEndPoint = new IPEndPoint(AnyAddress(_addressFamily), port);
        _listen = true;
        Begin();
    }

    public override void Send(IPEndPoint endPoint, byte[] buffer, int offset, int length, bool putBufferToPool)
    {
        ValidateLength(length);
        try
        {
            Begin();
            SysSock!.SendTo(buffer.AsSpan(offset, length), endPoint);
        }
        catch (SocketException exception)
        {
            if (!IsHarmless(exception.SocketErrorCode))
            {
                _ = Fail(exception);
                if (exception.SocketErrorCode != SocketError.NotConnected) throw;
            }
        }
        finally
        {
            if (putBufferToPool) buffersPool.Put(buffer);
        }
    }

    public override void Send(byte[] buffer, int offset, int length, bool putBufferToPool)
    {
        if (_remoteEndPoint != null) Send(_remoteEndPoint, buffer, offset, length, putBufferToPool);
        else if (putBufferToPool) buffersPool.Put(buffer);
    }

    public override bool Receive(ref ReceivedPacket packet)
    {
        byte[]? buffer = null;
        try
        {
            Begin();
            while (SysSock!.Poll(0, SelectMode.SelectRead))
            {
                buffer ??= buffersPool.Get(MTUSafe);
                var size = SysSock.ReceiveFrom(buffer.AsSpan(0, MTUSafe), SocketFlags.None, _sender);
                if (IsValidSize(size))
                {
                    packet = new ReceivedPacket(_endPoints.Get(_sender.Buffer.Span[.._sender.Size]), buffer, 0, size);
                    buffer = null;
                    return true;
                }
            }
        }
        catch (SocketException exception)
        {
            if (!IsHarmless(exception.SocketErrorCode) && Fail(exception)) throw;
        }
        finally
        {
            if (buffer != null) buffersPool.Put(buffer);
        }

        return false;
    }

    public override void Close()
    {
        End();
        _remoteEndPoint = null;
    }

    private void Begin()
    {
        if (SysSock != null) return;

        var socket = new Socket(_addressFamily, SocketType.Dgram, ProtocolType.Udp) { Blocking = false };
        try
        {
            // A socket that nothing was sent from can only be read once it is bound.
            socket.Bind(_listen ? _receiveEndPoint! : new IPEndPoint(AnyAddress(_addressFamily), 0));
            SysSock = socket;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    private void End()
    {
        SysSock?.Dispose();
        SysSock = null;
    }

    /// <summary>Gives the system socket up. True when the owner should hear of it.</summary>
    private bool Fail(SocketException exception)
    {
        End();
        if (exception.SocketErrorCode == SocketError.NotConnected) return false;

        logger.Exception(exception);
        return true;
    }
}
