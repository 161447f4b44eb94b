using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using Backend.Clients;
using Backend.Operators;
using Backend.Silo;
using Microsoft.Win32.SafeHandles;

namespace Backend;

/// <summary>
/// What only one backend can have: its folder, its database file, its address among the others, its ports. It is taken before anything is
/// changed, so a second one that was started by mistake does no harm.
/// </summary>
internal sealed class Claims(BackendSettings settings) : IDisposable
{
    private const string OwnFolder = "Each needs a folder of its own, which the variable XDG_DATA_HOME names.";

    private IDisposable? _address;
    private IDisposable? _databaseFile;

    public Listener? Clients { get; } = settings.Clients is { } clients ? new(clients.Address, clients.Port) : null;

    public Listener? Matches { get; } = settings.Matches is { } matches ? new(matches.Address, matches.Port) : null;

    /// <summary>By which clients know the backend. Null where none come in.</summary>
    public X509Certificate2? Certificate { get; private set; }

    /// <summary>Throws an <see cref="IOException"/> that says what somebody else has. Whoever connects from now on waits.</summary>
    public void Take()
    {
        if (settings.DatabaseFile is { } file) _databaseFile = TakeFile(file);
        // An earlier version locks nothing, and hears its operators.
        if (settings.OperatorSocket is { } socket && OperatorSocket.IsHeard(socket))
            throw new IOException($"Another backend runs in this folder, and hears its operators at {socket}. {OwnFolder}");
        if (settings.Address is { } address) _address = TakeAddress(address);
        Clients?.Open();
        Matches?.Open();
        Certificate = settings.Clients?.FindCertificate();
    }

    public void Dispose()
    {
        Clients?.Dispose();
        Matches?.Dispose();
        _address?.Dispose();
        _databaseFile?.Dispose();
    }

    /// <summary>
    /// Orleans shares its TCP port with whoever else opens it, and the later process would take the place of the first. The UDP port of the
    /// same number can't be shared.
    /// </summary>
    private static Socket TakeAddress(IPAddress address)
    {
        var socket = new Socket(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
        try
        {
            socket.Bind(new IPEndPoint(address, SeveralProcesses.Port));
            return socket;
        }
        catch (SocketException error)
        {
            socket.Dispose();
            throw new IOException(error.SocketErrorCode == SocketError.AddressAlreadyInUse
                ? $"Another backend has the address {address}."
                : $"This machine can't use the address {address}: {error.Message}");
        }
    }

    /// <summary>The system gives the lock back when its process ends, however that happens.</summary>
    private static IDisposable TakeFile(string database)
    {
        var owner = $"{database}-owner";
        SafeFileHandle claim;
        try
        {
            claim = File.OpenHandle($"{database}-lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        // So Linux, macOS and Windows call a file that another process has locked. A disk that can't be written is nobody's.
        catch (IOException error) when (error.HResult is 11 or 35 or unchecked((int)0x80070020) && File.Exists(owner))
        {
            throw new IOException(
                $"The database {database} belongs to another game or backend that runs: {File.ReadAllText(owner)}. "
                + OwnFolder,
                error);
        }

        try
        {
            // Who is locked out can't read the lock itself.
            File.WriteAllText(owner, $"process {Environment.ProcessId}");
        }
        catch (UnauthorizedAccessException)
        {
            // Another user had the database before, and the lock is enough.
        }

        return claim;
    }
}
