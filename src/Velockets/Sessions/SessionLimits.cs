using System.Runtime.InteropServices;

namespace Velockets;

/// <summary>
/// Keeps room for players when somebody begins more sessions than a server can hold. Only one that is in use has its place for good.
/// Of the others the oldest make way, and among these whoever has most.
/// </summary>
internal sealed class SessionLimits
{
    public const int MaxSessions = 8192;

    /// <summary>So many are next to go. Whoever floods has nearly all places, and so some of these.</summary>
    private const int Oldest = 64;

    /// <summary>Those that are not in use yet, the oldest first.</summary>
    private readonly LinkedList<SequenceState> _waiting = new();
    private readonly Dictionary<ulong, int> _waitingByNetwork = [];

    /// <summary>The session that makes way for the next one; none when all are in use.</summary>
    public SequenceState? Next => _waiting.Take(Oldest).MaxBy(state => _waitingByNetwork[NetworkOf(state)]);

    public void Add(SequenceState state)
    {
        _waiting.AddLast(state.WaitingNode);
        CollectionsMarshal.GetValueRefOrAddDefault(_waitingByNetwork, NetworkOf(state), out _)++;
    }

    /// <summary>The session is in use, or has ended.</summary>
    public void Remove(SequenceState state)
    {
        if (state.WaitingNode.List == null) return;

        _waiting.Remove(state.WaitingNode);
        var network = NetworkOf(state);
        if (--CollectionsMarshal.GetValueRefOrNullRef(_waitingByNetwork, network) == 0) _waitingByNetwork.Remove(network);
    }

    private static ulong NetworkOf(SequenceState state) => Network.Of(state.EndPoint.Address);
}
