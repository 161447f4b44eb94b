namespace Tharn.Net;

/// <summary>Sends a client's messages, all through one buffer.</summary>
internal sealed class NetworkWriter(IPeer peer)
{
    private readonly byte[] _buffer = new byte[AuthRequest.MaxSize];
    private readonly BitPacker _packer = new();
    private volatile int _outgoingTraffic;

    /// <summary>Bytes since the beginning; any thread may read it.</summary>
    public int OutgoingTraffic => _outgoingTraffic;

    public void Write<T>(in T request, bool reliable)
        where T : struct, IMessage
    {
        _packer.Reset(_buffer, 0, _buffer.Length);
        _packer.PackMessage(request);
        peer.SendMessage(_buffer, 0, _packer.ByteCount, reliable);
        _outgoingTraffic += _packer.ByteCount;
    }
}
