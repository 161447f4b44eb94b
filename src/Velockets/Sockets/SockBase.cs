using System.Net;
using System.Net.Sockets;

namespace Velockets;

/// <summary>
/// One datagram socket under a session socket: the place where a simulated line takes over from the real network.
/// Harmless errors never leave it; others are logged and raised.
/// </summary>
public abstract class SockBase
{
    /// <summary>The largest datagram that is sent or accepted.</summary>
    public const int MTU = 1200;

    /// <summary>The buffer that one datagram is received into.</summary>
    public const int MTUSafe = 1500;

    public abstract IPEndPoint? LocalEndPoint { get; }

    /// <summary>The endpoint given to <see cref="Connect"/>, or the local one given to <see cref="Listen"/>.</summary>
    public abstract IPEndPoint? RemoteEndPoint { get; }

    /// <summary>The clock of this network, in milliseconds; it wraps.</summary>
    public virtual int TickCount => Environment.TickCount;

    /// <summary>
    /// Whether session sockets do their work inside their owner's calls in place of a thread of their own. A simulated network
    /// asks for it, so that a test stays in charge of time.
    /// </summary>
    public virtual bool WorksOnCallersThread => false;

    public abstract void Connect(IPAddress address, int port);

    public abstract void Listen(int port);

    /// <summary>
    /// Sends one datagram. With <paramref name="putBufferToPool"/> the socket returns the buffer whatever becomes of the datagram,
    /// but not when its length is refused.
    /// </summary>
    public abstract void Send(IPEndPoint endPoint, byte[] buffer, int offset, int length, bool putBufferToPool);

    /// <summary>Sends to the remote endpoint.</summary>
    public abstract void Send(byte[] buffer, int offset, int length, bool putBufferToPool);

    /// <summary>
    /// Sends datagrams in order and stops behind one that fails. Returns how many were dealt with; with an error, the last of them
    /// is the one that failed.
    /// </summary>
    public virtual int Send(ReadOnlySpan<PacketToSend> packets, out SocketException? error)
    {
        error = null;
        for (var i = 0; i < packets.Length; i++)
        {
            ref readonly var packet = ref packets[i];
            try
            {
                Send(packet.EndPoint, packet.Buffer, packet.Offset, packet.Length, packet.PutBufferToPool);
            }
            catch (SocketException exception)
            {
                error = exception;
                return i + 1;
            }
        }

        return packets.Length;
    }

    /// <summary>Hands over one waiting datagram, or returns false at once.</summary>
    public abstract bool Receive(ref ReceivedPacket packet);

    /// <summary>Returns when a datagram waits, or after the given time at the latest.</summary>
    public virtual void WaitForData(int milliseconds) => Thread.Sleep(Math.Min(milliseconds, 1));

    public virtual void Close()
    {
    }

    public static IPAddress AnyAddress(AddressFamily family) =>
        family == AddressFamily.InterNetworkV6 ? IPAddress.IPv6Any : IPAddress.Any;

    public static void ValidateLength(int length)
    {
        if (length > MTU)
        {
            throw new ArgumentOutOfRangeException(
                nameof(length), length, string.Format("Length should be less then MTU ({0})", MTU));
        }
    }

    /// <summary>
    /// Whether an error says nothing about the socket, but what became of a datagram: the network, an address or a way is gone, a
    /// firewall refuses it, nobody listens. That is a lost datagram like any other, and the session's time-out decides about it.
    /// </summary>
    public static bool IsHarmless(SocketError error) => error
        is not (SocketError.NotConnected or SocketError.NotSocket or SocketError.Shutdown or SocketError.OperationAborted);

    /// <summary>Whether a datagram of this size is taken.</summary>
    protected static bool IsValidSize(int size) => size is > 0 and <= MTU;
}
