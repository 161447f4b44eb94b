using System.Net;

namespace Velockets;

/// <summary>Gathers the datagrams of one call, so that the system is asked once for many.</summary>
internal sealed class Outbox(SockBase sock)
{
    private readonly PacketToSend[] _packets = new PacketToSend[256];
    private int _count;

    /// <summary>Peers that a datagram could not be sent to.</summary>
    public Stack<IPEndPoint> Failed { get; } = new();

    public void Add(IPEndPoint endPoint, byte[] buffer, int length, bool putBufferToPool)
    {
        if (_count == _packets.Length) Send();

        _packets[_count++] = new PacketToSend(endPoint, buffer, 0, length, putBufferToPool);
    }

    public void Send()
    {
        var done = 0;
        while (done < _count)
        {
            done += sock.Send(_packets.AsSpan(done, _count - done), out var error);
            if (error != null) Failed.Push(_packets[done - 1].EndPoint);
        }

        Array.Clear(_packets, 0, _count);
        _count = 0;
    }
}
