using System.Net;
using System.Runtime.InteropServices;

namespace Velockets;

/// <summary>
/// Keeps room for players when somebody asks for more sessions than a server can hold. Only one that is in use has its place for good.
/// Of the others, those of the network with the most make way first, so nobody who comes alone has to hurry.
/// </summary>
internal sealed class SessionLimits
{
    public const int MaxSessions = 8192;
    public const int MaxSessionsPerNetwork = 2048;

    /// <summary>Their requests may carry false addresses: none of these peers has used the session id yet that it was sent.</summary>
    private readonly LinkedList<SequenceState> _unproven = new();

    /// <summary>Those that are not in use yet, the oldest first.</summary>
    private readonly Dictionary<ulong, LinkedList<SequenceState>> _idleByNetwork = [];
    private readonly Dictionary<ulong, int> _provenByNetwork = [];
    private int _idle;

    /// <summary>Whether one more session needs another to go, and which: none when all are in use.</summary>
    public bool FindOneToDrop(int sessions, out SequenceState? toDrop)
    {
        toDrop = null;
        if (sessions < MaxSessions) return false;

        var crowd = _unproven.Count >= _idle ? _unproven : _idleByNetwork.Values.MaxBy(static idle => idle.Count)!;
        toDrop = crowd.First?.Value;
        return true;
    }

    public void AddUnproven(SequenceState state) => _unproven.AddLast(state.WaitingNode);

    /// <summary>
    /// The peer has shown that it received its session id. Returns the session that has to go when its network holds more than its share:
    /// this one where all others are in use.
    /// </summary>
    public SequenceState? Prove(SequenceState state)
    {
        if (state.WaitingNode.List != _unproven) return null;

        _unproven.Remove(state.WaitingNode);
        var network = Network.Of(state.EndPoint.Address);
        ref var idle = ref CollectionsMarshal.GetValueRefOrAddDefault(_idleByNetwork, network, out _);
        idle ??= new LinkedList<SequenceState>();
        idle.AddLast(state.WaitingNode);
        _idle++;
        state.IsCounted = true;
        ref var count = ref CollectionsMarshal.GetValueRefOrAddDefault(_provenByNetwork, network, out _);
        return ++count > MaxSessionsPerNetwork ? idle.First!.Value : null;
    }

    /// <summary>The session is in use.</summary>
    public void Keep(SequenceState state)
    {
        if (state.WaitingNode.List is not { } idle || idle == _unproven) return;

        idle.Remove(state.WaitingNode);
        _idle--;
        if (idle.Count == 0) _idleByNetwork.Remove(Network.Of(state.EndPoint.Address));
    }

    public void Remove(SequenceState state)
    {
        if (state.WaitingNode.List == _unproven) _unproven.Remove(state.WaitingNode);
        else Keep(state);

        if (state.IsCounted)
        {
            state.IsCounted = false;
            var network = Network.Of(state.EndPoint.Address);
            if (--CollectionsMarshal.GetValueRefOrNullRef(_provenByNetwork, network) == 0) _provenByNetwork.Remove(network);
        }
    }
}
