using System.Buffers.Binary;
using Microsoft.Win32.SafeHandles;

namespace Nexarch.Persistence.Sql;

/// <summary>
/// Notices that another file lies in the place of a database that is in use, or was copied over it, such as a backup. SQLite would go on
/// with what it remembers of the old one, and mix the two.
/// </summary>
/// <remarks>
/// Two numbers in the head of the file never fall. SQLite's counter rises with each start, and is 1 in every copy that SQLite makes. The
/// mark is ours and rises with each checkpoint, so a copy of another kind is the same file or has a lower one.
/// </remarks>
internal sealed class DatabaseWatch : IDisposable
{
    private const int CounterAt = 24;
    private const int MarkAt = 68;
    private const int HeadLength = 72;

    private readonly string _path;

    /// <summary>Has to be closed last: with it the process loses all locks that it has on the file.</summary>
    private readonly SafeFileHandle _file;
    private readonly bool _hasLog;
    private readonly TaskCompletionSource _replaced = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private (uint Counter, int Mark) _head;
    private int _mark;

    /// <param name="mark">That of the database, which its file may not have yet.</param>
    public DatabaseWatch(string path, int mark)
    {
        (_path, _mark) = (path, mark);
        _file = File.OpenHandle(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        _hasLog = File.Exists(LogOf(path));
        _head = ReadHead();
    }

    /// <summary>Done once it was noticed.</summary>
    public Task Replaced => _replaced.Task;

    public static string LogOf(string path) => $"{path}-wal";

    /// <summary>What the next write has to mark the database with; null while its file has an earlier mark than the database.</summary>
    public int? FindNextMark() => ReadHead().Mark is var mark && mark >= _mark ? mark + 1 : null;

    /// <summary>Throws if the file is another one. Only who writes may ask: a checkpoint of his own changes it meanwhile.</summary>
    /// <param name="mark">Was committed just now; null if none was.</param>
    public void Check(int? mark = null)
    {
        _mark = mark ?? _mark;
        Look();
        ThrowIfReplaced();
    }

    /// <summary>As <see cref="Check"/>, for when nobody waits for an answer.</summary>
    public void Look()
    {
        try
        {
            var head = ReadHead();
            // Somebody else's checkpoint can come between two looks at the time.
            if (head.Counter >= _head.Counter && head.Mark >= _head.Mark && (IsInPlace() || IsInPlace())) _head = head;
            else _replaced.TrySetResult();
        }
        catch (IOException)
        {
            // What is wrong with the disk hears whoever needs it.
        }
    }

    public void ThrowIfReplaced()
    {
        if (_replaced.Task.IsCompleted) throw new IOException($"The file {_path} was replaced or removed while it was in use.");
    }

    public void Dispose() => _file.Dispose();

    private bool IsInPlace() =>
        File.GetLastWriteTimeUtc(_path) == File.GetLastWriteTimeUtc(_file) && (!_hasLog || File.Exists(LogOf(_path)));

    private (uint Counter, int Mark) ReadHead()
    {
        Span<byte> head = stackalloc byte[HeadLength];
        head.Clear();
        RandomAccess.Read(_file, head, 0);
        return (BinaryPrimitives.ReadUInt32BigEndian(head[CounterAt..]), BinaryPrimitives.ReadInt32BigEndian(head[MarkAt..]));
    }
}
