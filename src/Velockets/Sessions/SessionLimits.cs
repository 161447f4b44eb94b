using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;

namespace Velockets;

/// <summary>
/// Keeps room for players when somebody asks for more sessions than a server can hold. A request may carry a false address, so
/// a session counts only once its peer has used the session id that it was sent; before that, the oldest one makes way.
/// </summary>
internal sealed class SessionLimits
{
    public const int MaxSessions = 8192;
    public const int MaxSessionsPerNetwork = 2048;

    private readonly LinkedList<SequenceState> _unproven = new();
    private readonly Dictionary<ulong, int> _provenByNetwork = [];

    /// <summary>Whether one more session needs another to go, and which: none when all are in use.</summary>
    public bool FindOneToDrop(int sessions, out SequenceState? longestUnproven)
    {
        longestUnproven = _unproven.First?.Value;
        return sessions >= MaxSessions;
    }

    public void AddUnproven(SequenceState state) => _unproven.AddLast(state.UnprovenNode);

    /// <summary>The peer has shown that it received its session id. False when its network holds its share already.</summary>
    public bool Prove(SequenceState state)
    {
        if (state.UnprovenNode.List == null) return true;

        _unproven.Remove(state.UnprovenNode);
        ref var count = ref CollectionsMarshal.GetValueRefOrAddDefault(_provenByNetwork, NetworkOf(state.EndPoint), out _);
        count++;
        state.IsCounted = true;
        return count <= MaxSessionsPerNetwork;
    }

    public void Remove(SequenceState state)
    {
        if (state.UnprovenNode.List != null) _unproven.Remove(state.UnprovenNode);

        if (state.IsCounted)
        {
            state.IsCounted = false;
            var network = NetworkOf(state.EndPoint);
            if (--CollectionsMarshal.GetValueRefOrNullRef(_provenByNetwork, network) == 0) _provenByNetwork.Remove(network);
        }
    }

    /// <summary>The address, or its first half where one subscriber owns all the rest.</summary>
    private static ulong NetworkOf(IPEndPoint endPoint)
    {
        Span<byte> address = stackalloc byte[16];
        endPoint.Address.TryWriteBytes(address, out _);
        return endPoint.AddressFamily == AddressFamily.InterNetworkV6
            ? BinaryPrimitives.ReadUInt64BigEndian(address)
            : BinaryPrimitives.ReadUInt32BigEndian(address);
    }
}
