using System.Net.Sockets;
using System.Text;
using System.Text.Json;

namespace Backend.Operators;

/// <summary>
/// Where operators reach a running backend: a socket in its folder, which only the owner of that folder can open, and nobody from another
/// machine. It knows no password, since whoever can open it could change the database as well.
/// </summary>
public static class OperatorSocket
{
    private const UnixFileMode Owner = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    /// <param name="folder">The backend's own.</param>
    public static string FileIn(string folder) => Path.Combine(folder, "operator", "socket");

    /// <summary>Asks the backend that hears at this socket. Throws a <see cref="SocketException"/> where none does.</summary>
    public static OrderAnswer Give(string file, Order order) => OrderJson.Read<OrderAnswer>(Ask(file, OrderJson.Write(order)));

    /// <summary>All orders that the backend knows.</summary>
    public static IReadOnlyList<OrderForm> ListOrders(string file) => OrderJson.Read<OrderForm[]>(Ask(file, ""));

    internal static Socket Listen(string file)
    {
        var folder = Path.GetDirectoryName(file)!;
        // The folder comes first: a new socket is open to everybody for a moment.
        if (OperatingSystem.IsWindows())
        {
            Directory.CreateDirectory(folder);
        }
        else
        {
            Directory.CreateDirectory(folder, Owner);
            File.SetUnixFileMode(folder, Owner);
        }

        if (IsHeard(file)) throw new IOException("another backend of this folder hears them");
        // Left by one that was killed.
        File.Delete(file);

        var socket = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        socket.Bind(GetAddress(file));
        socket.Listen();
        return socket;
    }

    /// <summary>Whether a backend of this folder runs.</summary>
    internal static bool IsHeard(string file)
    {
        if (!File.Exists(file)) return false;
        try
        {
            using var _ = Connect(file);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    private static string Ask(string file, string line)
    {
        using var stream = new NetworkStream(Connect(file), ownsSocket: true);
        stream.Write(Encoding.UTF8.GetBytes(line + "\n"));
        using var reader = new StreamReader(stream);
        return reader.ReadLine() ?? throw new JsonException("The backend ended before it answered.");
    }

    private static Socket Connect(string file)
    {
        var socket = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        try
        {
            socket.Connect(GetAddress(file));
            return socket;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    private static UnixDomainSocketEndPoint GetAddress(string file)
    {
        try
        {
            return new UnixDomainSocketEndPoint(file);
        }
        catch (ArgumentOutOfRangeException)
        {
            throw new PathTooLongException("a socket's path has about 100 characters at most. Set XDG_DATA_HOME to a shorter one.");
        }
    }
}
