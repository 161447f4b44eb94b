using System.Collections;
using System.Net;
using Velockets;

namespace Tharn.Net;

/// <summary>
/// Clients that wait to be let into a game server. The networks that they come from take turns, so whoever sends a thousand hellos only
/// keeps his own neighbours waiting. Who has left again is passed over.
/// </summary>
public sealed class PeerQueue : IReadOnlyCollection<IServerPeer>
{
    private readonly Dictionary<ulong, Queue<IServerPeer>> _byNetwork = [];
    private readonly Queue<ulong> _turns = new();

    public int Count => _byNetwork.Values.Sum(waiting => waiting.Count);

    /// <param name="from">None for a client in this process.</param>
    public void Enqueue(IServerPeer peer, IPAddress? from = null)
    {
        var network = from is null ? 0 : Network.Of(from);
        if (!_byNetwork.TryGetValue(network, out var waiting))
        {
            _byNetwork.Add(network, waiting = new Queue<IServerPeer>());
            _turns.Enqueue(network);
        }

        waiting.Enqueue(peer);
    }

    public bool TryDequeue([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out IServerPeer? peer)
    {
        while (_turns.TryDequeue(out var network))
        {
            var waiting = _byNetwork[network];
            while (waiting.TryDequeue(out peer) && !peer.IsConnected)
            {
            }

            if (waiting.Count > 0) _turns.Enqueue(network);
            else _byNetwork.Remove(network);
            if (peer is not null) return true;
        }

        peer = null;
        return false;
    }

    public IEnumerator<IServerPeer> GetEnumerator() => _byNetwork.Values.SelectMany(waiting => waiting).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
