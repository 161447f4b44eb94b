using System.Net;
using System.Runtime.InteropServices;
using System.Security.Cryptography;

namespace Velockets;

/// <summary>
/// Session ids that prove themselves when they come back: a listening socket remembers nobody who has only asked for one. So requests push
/// nobody out, however many there are and whatever addresses they carry.
/// </summary>
internal sealed class SessionIds
{
    /// <summary>Of milliseconds. An id is good until the end of the next period: longer than a client waits for an answer.</summary>
    private const int PeriodBits = 14;
    private const int MaxEnded = 16384;

    private readonly IncrementalHash _code = IncrementalHash.CreateHMAC(HashAlgorithmName.SHA256, RandomNumberGenerator.GetBytes(32));

    /// <summary>
    /// How many sessions have ended at an address lately: each had an id of its own. So what comes after a goodbye begins nothing, and gets
    /// into no later session.
    /// </summary>
    private readonly Dictionary<IPEndPoint, int> _ended = [];

    public ushort Get(IPEndPoint peer, int now)
    {
        Span<byte> address = stackalloc byte[16];
        Span<byte> hash = stackalloc byte[HMACSHA256.HashSizeInBytes];
        peer.Address.TryWriteBytes(address, out _);
        _code.AppendData(address);
        _code.AppendData(MemoryMarshal.AsBytes<int>([peer.Port, now >> PeriodBits, _ended.GetValueOrDefault(peer)]));
        _code.GetHashAndReset(hash);
        return (ushort)(1 + (MemoryMarshal.Read<uint>(hash) % ushort.MaxValue));
    }

    public bool IsGood(ushort id, IPEndPoint peer, int now) =>
        id == Get(peer, now) || id == Get(peer, unchecked(now - (1 << PeriodBits)));

    /// <summary>A session with the peer is over, and no id that it was given before is good any more.</summary>
    public void End(IPEndPoint peer)
    {
        if (_ended.Count == MaxEnded) _ended.Clear();

        CollectionsMarshal.GetValueRefOrAddDefault(_ended, peer, out _)++;
    }
}
