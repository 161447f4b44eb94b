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
    private readonly WaitingSessions _unproven = new();

    /// <summary>Those that are not in use yet.</summary>
    private readonly WaitingSessions _idle = new();
    private readonly Dictionary<ulong, int> _provenByNetwork = [];

    /// <summary>Whether one more session needs another to go, and which: none when all are in use.</summary>
    public bool FindOneToDrop(int sessions, out SequenceState? toDrop)
    {
        toDrop = null;
        if (sessions < MaxSessions) return false;

        toDrop = (_unproven.Count >= _idle.Count ? _unproven : _idle).Next;
        return true;
    }

    public void AddUnproven(SequenceState state) => _unproven.Add(state);

    /// <summary>
    /// The peer has shown that it received its session id. Returns the session that has to go when its network holds more than its share:
    /// this one where all others are in use.
    /// </summary>
    public SequenceState? Prove(SequenceState state)
    {
        if (state.IsCounted || state.WaitingNode.List == null) return null;

        _unproven.Remove(state);
        _idle.Add(state);
        state.IsCounted = true;
        ref var count = ref CollectionsMarshal.GetValueRefOrAddDefault(_provenByNetwork, Network.Of(state.EndPoint.Address), out _);
        return ++count > MaxSessionsPerNetwork ? state.WaitingNode.List.First!.Value : null;
    }

    /// <summary>The session is in use.</summary>
    public void Keep(SequenceState state)
    {
        if (state.IsCounted) _idle.Remove(state);
    }

    public void Remove(SequenceState state)
    {
        if (!state.IsCounted)
        {
            _unproven.Remove(state);
            return;
        }

        _idle.Remove(state);
        state.IsCounted = false;
        var network = Network.Of(state.EndPoint.Address);
        if (--CollectionsMarshal.GetValueRefOrNullRef(_provenByNetwork, network) == 0) _provenByNetwork.Remove(network);
    }
}
