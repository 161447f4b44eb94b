using Engine;
using Microsoft.Win32.SafeHandles;
using Nexarch.Persistence.Sql;

namespace Tharnfall.Play;

/// <summary>Why a window can't have the player of its folder.</summary>
public enum FolderTrouble
{
    None,

    /// <summary>Another window has him.</summary>
    Taken,

    /// <summary>Nothing can be written there.</summary>
    Refused,

    /// <summary>His account can't be read.</summary>
    Damaged,

    /// <summary>A later version of the game has stored his account.</summary>
    TooNew,
}

/// <summary>
/// Where this machine keeps its player. One window at a time has him and writes here: two would undo each other's choices, and a server
/// gives a seat to whoever comes last with its player's id. Others play as guests, each in a folder that goes with him.
/// </summary>
public sealed class PlayerFolder : IDisposable
{
    private const string PassingPrefix = "tharnfall-";
    private const string LockFile = "player.lock";

    private readonly string _path;
    private readonly bool _isPassing;
    private SafeFileHandle? _claim;

    private PlayerFolder(string path, bool isPassing) => (_path, _isPassing) = (path, isPassing);

    public string Database => DatabaseIn(_path);

    public FolderTrouble Trouble { get; private set; }

    /// <summary>Whoever plays here is a guest.</summary>
    public bool KeepsNothing => Trouble is FolderTrouble.Taken or FolderTrouble.Refused;

    /// <summary>The file or folder to which the trouble is due.</summary>
    public string Culprit { get; private set; } = "";

    public static string DatabaseIn(string folder) => Path.Combine(folder, "player.db");

    /// <summary>The claim ends when it is disposed, or with the process however that ends.</summary>
    public static PlayerFolder Claim(string path)
    {
        var folder = new PlayerFolder(path, isPassing: false) { Culprit = path };
        try
        {
            Directory.CreateDirectory(path);
            Close(path);
            folder._claim = Lock(path, FileMode.OpenOrCreate);
            // The lock may be there from better times, when the disk had room.
            var probe = Path.Combine(path, "player.probe");
            StoredFile.Replace(probe, "0"u8);
            File.Delete(probe);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            folder.Trouble = StoredFile.IsTaken(exception) ? FolderTrouble.Taken : FolderTrouble.Refused;
            // Somebody else's lock, as after a start by another user, in a folder that is his own.
            if (folder._claim is null && File.Exists(Path.Combine(path, LockFile))) folder.Culprit = Path.Combine(path, LockFile);
            EngineLog.Warning($"This window keeps nothing: {exception.Message}");
        }

        return folder;
    }

    /// <summary>For somebody whom nobody is to remember. What killed processes have left of theirs goes at last.</summary>
    public static PlayerFolder CreatePassing()
    {
        foreach (var left in Directory.EnumerateDirectories(Path.GetTempPath(), PassingPrefix + "*")) Sweep(left);
        var path = Directory.CreateTempSubdirectory(PassingPrefix).FullName;
        return new PlayerFolder(path, isPassing: true) { _claim = Lock(path, FileMode.CreateNew) };
    }

    /// <summary>Looks at the account before a backend needs it.</summary>
    public void Examine()
    {
        if (KeepsNothing) return;
        Culprit = Database;
        Trouble = DatabaseFile.Examine(Database) switch
        {
            DatabaseState.Sound => FolderTrouble.None,
            DatabaseState.Damaged => FolderTrouble.Damaged,
            DatabaseState.TooNew => FolderTrouble.TooNew,
            _ => FolderTrouble.Refused,
        };
    }

    /// <summary>Makes room for a new account. The old one stays beside it under another name.</summary>
    public void PutAccountAside()
    {
        StoredFile.PutAside(Database, "-wal", "-shm");
        Examine();
    }

    public void Dispose()
    {
        _claim?.Dispose();
        if (_isPassing) Directory.Delete(_path, recursive: true);
    }

    /// <summary>
    /// To everybody else on the machine: among the player's settings is what he signs in with. In Windows such a folder is closed.
    /// </summary>
    private static void Close(string folder)
    {
        if (OperatingSystem.IsWindows()) return;
        const UnixFileMode owner = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;
        try
        {
            File.SetUnixFileMode(folder, File.GetUnixFileMode(folder) & owner);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // It is not his, and he plays all the same.
        }
    }

    private static SafeFileHandle Lock(string folder, FileMode mode) =>
        File.OpenHandle(Path.Combine(folder, LockFile), mode, FileAccess.ReadWrite, FileShare.None);

    /// <summary>Folders without a lock are somebody else's, or are just being made.</summary>
    private static void Sweep(string folder)
    {
        try
        {
            if (!File.Exists(Path.Combine(folder, LockFile))) return;
            // Given back at once: Windows deletes nothing that is open.
            Lock(folder, FileMode.Open).Dispose();
            Directory.Delete(folder, recursive: true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Its window is still open, or it belongs to another user.
        }
    }
}
