using System.Runtime.InteropServices;

namespace Velockets;

/// <summary>
/// Sessions that make way for others, those of the network with the most before all. To find the next one takes no longer with many
/// networks: whoever asks for sessions under false addresses has as many as he likes.
/// </summary>
internal sealed class WaitingSessions
{
    private readonly Dictionary<ulong, Crowd> _byNetwork = [];

    /// <summary>Networks with one session, those with two and so on; the last row is never empty.</summary>
    private readonly List<LinkedList<Crowd>> _bySize = [];

    public int Count { get; private set; }

    /// <summary>The oldest of the network with the most. Of several such networks it is the one that has had so many for longest.</summary>
    public SequenceState? Next => Count > 0 ? _bySize[^1].First!.Value.First!.Value : null;

    public void Add(SequenceState state)
    {
        var network = Network.Of(state.EndPoint.Address);
        ref var crowd = ref CollectionsMarshal.GetValueRefOrAddDefault(_byNetwork, network, out _);
        crowd ??= new Crowd(network);
        crowd.AddLast(state.WaitingNode);
        Count++;
        Place(crowd);
    }

    public void Remove(SequenceState state)
    {
        if (state.WaitingNode.List is not Crowd crowd) return;

        crowd.Remove(state.WaitingNode);
        Count--;
        Place(crowd);
        if (crowd.Count == 0) _byNetwork.Remove(crowd.Network);
    }

    /// <summary>Its size has changed by one.</summary>
    private void Place(Crowd crowd)
    {
        crowd.Place.List?.Remove(crowd.Place);
        if (crowd.Count > _bySize.Count) _bySize.Add(new LinkedList<Crowd>());
        if (crowd.Count > 0) _bySize[crowd.Count - 1].AddLast(crowd.Place);
        if (_bySize[^1].Count == 0) _bySize.RemoveAt(_bySize.Count - 1);
    }

    /// <summary>The waiting sessions of one network, the oldest first.</summary>
    private sealed class Crowd : LinkedList<SequenceState>
    {
        public Crowd(ulong network)
        {
            Network = network;
            Place = new LinkedListNode<Crowd>(this);
        }

        public ulong Network { get; }

        public LinkedListNode<Crowd> Place { get; }
    }
}
