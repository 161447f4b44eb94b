using System.Net;

namespace Velockets;

/// <summary>
/// Lets several threads share a <see cref="SmartSock"/>: one call at a time. Events are raised inside the calls. The game's servers use
/// <see cref="ThreadSmartSock"/>.
/// </summary>
public sealed class ThreadSafeSmartSock(SmartSock socket)
{
    private readonly Lock _syncObject = new();

    public VelocketState State
    {
        get
        {
            lock (_syncObject) return socket.State;
        }
    }

    public void Connect(IPAddress address, int port)
    {
        lock (_syncObject) socket.Connect(address, port);
    }

    public void Listen(int port)
    {
        lock (_syncObject) socket.Listen(port);
    }

    public bool Receive(ref ReceivedSmartPacket receivedPacket)
    {
        lock (_syncObject) return socket.Receive(ref receivedPacket);
    }

    public void Send(IPEndPoint endPoint, byte[] buffer, int offset, int length, bool reliable)
    {
        lock (_syncObject) socket.Send(endPoint, buffer, offset, length, reliable);
    }

    public void Send(byte[] buffer, int offset, int length, bool reliable)
    {
        lock (_syncObject) socket.Send(buffer, offset, length, reliable);
    }

    public void Tick()
    {
        lock (_syncObject) socket.Tick();
    }

    public void Close()
    {
        lock (_syncObject) socket.Close();
    }
}
