using System.Net;
using System.Net.Sockets;

namespace Testing;

/// <summary>
/// A free TCP port of this machine that stays the test's own for as long as it needs it. Whoever is told its number may listen on it, also
/// again and again, and meanwhile the system gives it to nobody else.
/// </summary>
internal sealed class ReservedPort : IDisposable
{
    /// <summary>On Linux a socket that never listens keeps nobody from it who does.</summary>
    private readonly Socket _holder = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);

    public ReservedPort()
    {
        _holder.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        Number = ((IPEndPoint)_holder.LocalEndPoint!).Port;
        if (!OperatingSystem.IsLinux()) _holder.Dispose();
    }

    public int Number { get; }

    /// <summary>With a slash at its end, as listeners want it.</summary>
    public string Address => $"http://127.0.0.1:{Number}/";

    public void Dispose() => _holder.Dispose();
}
