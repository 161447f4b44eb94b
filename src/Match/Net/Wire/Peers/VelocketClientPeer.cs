/*
 * Turns a server address into a connected socket in steps. Update does nothing before there is a
 * connection, so the caller must repeat Connect to move an attempt on. The first call starts a
 * name look-up or, for a literal address, a socket; later ones open sockets for the addresses
 * found and poll them until one connects or none is left. From then on Update moves packets from
 * the selected socket into a queue that TryGetMessage empties.
 */
using System.Net;
using System.Net.Sockets;
using Tharn.Common.Logger;
using Velockets;
using Velockets.Pools;

namespace Tharn.Net;

/// <summary>
/// A client's channel to a game server over UDP. It tries all addresses of the server's name at once, and the first that answers wins.
/// Its thread never waits: neither for a name nor for the network.
/// </summary>
public sealed class VelocketClientPeer(BufferPoolBase buffersPool, Func<AddressFamily, SockBase> createSock, string address, int port)
    : IPeer
{
    private readonly List<SmartSock> _candidates = [];
    private readonly Queue<PeerMessage> _received = new();
    /// <summary>
    /// Set only from the start of a look-up until its result is used or the attempt ends; Connect
    /// picks its next step by it.
    /// </summary>
    private Task<IPAddress[]>? _lookUp;
    private SmartSock? _selected;
    private volatile bool _isConnected;
    private volatile bool _isConnecting;

    public bool IsConnected => _isConnected;

    public bool IsConnecting => _isConnecting;

    public void Connect()
    {
        try
        {
            // GetResult does not block here, since the task has completed. It throws if the
            // look-up failed, and the catch then ends the attempt.
            if (!_isConnecting) Begin();
            else if (_lookUp is null) TryCandidates();
            else if (_lookUp.IsCompleted) UseAddresses(_lookUp.GetAwaiter().GetResult());
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
            Disconnect();
        }
    }

    public void Update()
    {
        if (!_isConnected) return;
        try
        {
            var packet = default(ReceivedSmartPacket);
            while (_selected!.Receive(ref packet)) _received.Enqueue(new PeerMessage(packet.Buffer, packet.Offset, packet.Length));
            _selected.Tick();
            _isConnected = _selected.State == VelocketState.Connected;
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
        }
    }

    public bool TryGetMessage(out PeerMessage message) => _received.TryDequeue(out message);

    public void SendMessage(byte[] buffer, int start, int length, bool reliable)
    {
        if (_isConnected) _selected!.Send(buffer, start, length, reliable);
    }

    public void Return(byte[] buffer) => buffersPool.Put(buffer);

    public void Disconnect()
    {
        // Only a live connection is told to disconnect; a socket that has already lost it is just
        // closed.
        if (_isConnected) _selected!.Disconnect();
        _selected?.Close();
        _selected = null;
        _isConnected = false;
        EndAttempt();
    }

    private void Begin()
    {
        // What the last connection left behind would be taken for this one's.
        while (_received.TryDequeue(out var old)) buffersPool.Put(old.Buffer);
        _isConnecting = true;
        if (IPAddress.TryParse(address, out var literal)) AddCandidate(literal);
        else _lookUp = Dns.GetHostAddressesAsync(address);
    }

    private void UseAddresses(IPAddress[] addresses)
    {
        _lookUp = null;
        Log.Debug($"Host {address} resolved by DNS as {string.Join<IPAddress>(",", addresses)}");
        foreach (var found in addresses) AddCandidate(found);
    }

    private void AddCandidate(IPAddress candidate)
    {
        // A failure costs only this address. If no candidate is left, the next TryCandidates finds
        // an empty list and ends the attempt.
        try
        {
            var socket = new SmartSock(buffersPool, createSock(candidate.AddressFamily));
            Log.Info($"VelocketClientPeer Connect Host = {candidate}, Port = {port}");
            socket.Connect(candidate, port);
            _candidates.Add(socket);
        }
        catch (Exception failure)
        {
            Log.Error($"Can't create socket by {candidate}. Exception: {failure}");
        }
    }

    private void TryCandidates()
    {
        for (var i = 0; i < _candidates.Count; i++)
        {
            var candidate = _candidates[i];
            candidate.Tick();
            var packet = default(ReceivedSmartPacket);
            // The packet is not passed on, but its buffer still has to go back to the pool.
            if (candidate.Receive(ref packet)) buffersPool.Put(packet.Buffer);
            if (candidate.State == VelocketState.Connecting) continue;

            // The winner must leave the list too, or EndAttempt would close it with the losers.
            // Stepping back keeps the next one from being skipped: without index 1, the old index
            // 2 moves to 1, and i goes to 0 and back to 1.
            _candidates.RemoveAt(i--);
            if (candidate.State == VelocketState.NotConnected)
            {
                candidate.Close();
                continue;
            }

            _selected = candidate;
            _isConnected = true;
            Log.Debug("Selected server: " + candidate.RemoteEndPoint);
            break;
        }

        if (_isConnected || _candidates.Count == 0) EndAttempt();
    }

    private void EndAttempt()
    {
        foreach (var candidate in _candidates) candidate.Close();
        _candidates.Clear();
        _lookUp = null;
        _isConnecting = false;
    }
}
