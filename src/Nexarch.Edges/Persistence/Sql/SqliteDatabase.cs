using System.Collections.Concurrent;
using System.Runtime.ExceptionServices;
using Microsoft.Data.Sqlite;

namespace Nexarch.Persistence.Sql;

/// <summary>
/// One database file. One connection writes, and others read meanwhile what was last committed: as many as somebody needs at once, so that
/// nobody waits for what another one reads. A commit waits for the disk, so writes that come in during that wait are committed together.
/// </summary>
internal sealed class SqliteDatabase : SqlDatabase
{
    /// <summary>Who writes more often than that is one of many.</summary>
    private const int BusyMs = 5;

    /// <summary>How long the log waits for whoever reads, such as a backup, before it is tried again to cut it.</summary>
    private const int CutAgainMs = 1000;

    private readonly string _path;
    private readonly SqliteConnection _connection;
    private readonly SqlSession _writer;

    /// <summary>Those that nobody uses. The one that rested last goes on first: it knows most of what is asked.</summary>
    private readonly ConcurrentStack<SqlSession> _readers = [];
    private readonly Queue<PendingWrite> _pendingWrites = [];
    private readonly Thread _writerThread;
    private bool _isOver;

    /// <summary>Something that was deleted may still be read there. Only the writer's thread knows it.</summary>
    private bool _hasDeletedInLog;
    private long _lastCut;

    public SqliteDatabase(string path)
    {
        CreatePrivate(path);
        _path = path;
        _connection = Open(path);
        _writer = Use(_connection);
        _writerThread = new Thread(CommitPendingWrites) { Name = "SQLite writer", IsBackground = true };
        _writerThread.Start();
        try
        {
            // In this mode readers and the writer do not wait for each other; a commit is on the disk before it is answered.
            _writer.Execute("PRAGMA journal_mode = WAL");
            _writer.Execute("PRAGMA synchronous = FULL");
            _writer.Execute("PRAGMA secure_delete = ON");

            // In kB. Each change touches the indexes at a place of its own, and of many players they are larger than the usual 2 MB.
            _writer.Execute("PRAGMA cache_size = -65536");
            Write(UpdateSchema);

            // A process before this one may have been killed while it waited for that.
            EraseDeleted();
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>After some errors, such as a full disk, SQLite has already ended the transaction.</summary>
    private bool IsInTransaction => SQLitePCL.raw.sqlite3_get_autocommit(_connection.Handle) == 0;

    public override T Read<T>(Func<SqlSession, T> read)
    {
        var session = _readers.TryPop(out var rested) ? rested : Use(Open(_path));
        try
        {
            session.Execute("BEGIN");
            var result = read(session);
            session.Execute("COMMIT");
            _readers.Push(session);
            return result;
        }
        catch
        {
            // Whoever comes next would find it in the middle of something.
            session.Dispose();
            throw;
        }
    }

    public override T Write<T>(Func<SqlSession, T> write)
    {
        var result = default(T)!;
        Enqueue(new PendingWrite(session => result = write(session))).Wait();
        return result;
    }

    public override void WriteSoon(Action<SqlSession> write)
    {
        if (Promises.Current is { } promises)
        {
            var promise = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
            promises.Add(promise.Task);
            Enqueue(new PendingWrite(write, promise));
        }
        else
        {
            base.WriteSoon(write);
        }
    }

    /// <summary>
    /// Pages that changed lately still stand in the log in their old form. Whoever reads meanwhile keeps it, and nobody waits for him: it
    /// is cut once he has done.
    /// </summary>
    public override void EraseDeleted() => Enqueue(new PendingWrite(null)).Wait();

    /// <summary>What was begun is finished first.</summary>
    public override void Dispose()
    {
        lock (_pendingWrites)
        {
            _isOver = true;
            Monitor.Pulse(_pendingWrites);
        }

        _writerThread.Join();
        while (_readers.TryPop(out var reader)) reader.Dispose();
        _writer.Dispose();
    }

    /// <summary>
    /// Players' names and letters are no business of the machine's other users. What SQLite puts beside the file gets its rights.
    /// </summary>
    private static void CreatePrivate(string path)
    {
        if (OperatingSystem.IsWindows() || File.Exists(path)) return;
        try
        {
            new FileStream(path, new FileStreamOptions
            {
                Mode = FileMode.OpenOrCreate, Access = FileAccess.Write, UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite,
            }).Dispose();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // SQLite says better what is wrong.
        }
    }

    internal static SqliteConnection Open(string path)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        connection.Open();
        // It would put aside what a large change overwrites in a temporary folder, which containers often lack.
        SQLitePCL.raw.sqlite3_exec(connection.Handle, "PRAGMA temp_store = MEMORY");
        // SQLite's own knows the English alphabet only.
        connection.CreateFunction("lower", (string? text) => text?.ToLowerInvariant(), isDeterministic: true);
        return connection;
    }

    internal static SqlSession Use(SqliteConnection connection) =>
        new(connection, number => new SqliteParameter { ParameterName = $"${number}" });

    private static bool UpdateSchema(SqlSession session)
    {
        foreach (var step in SqlSchema.StepsFrom(session.Find("PRAGMA user_version", row => row.GetInt32(0)).Value)) session.Execute(step);

        session.Execute($"PRAGMA user_version = {SqlSchema.Version}");
        return true;
    }

    private PendingWrite Enqueue(PendingWrite write)
    {
        lock (_pendingWrites)
        {
            ObjectDisposedException.ThrowIf(_isOver, this);
            _pendingWrites.Enqueue(write);
            Monitor.Pulse(_pendingWrites);
        }

        return write;
    }

    /// <summary>Everything that came in since the last time, which is nothing when the log is to be cut. Null when it is over.</summary>
    private PendingWrite[]? TakeGroup(long lastCommit)
    {
        lock (_pendingWrites)
        {
            while (_pendingWrites.Count == 0)
            {
                if (_isOver) return null;
                if (!Monitor.Wait(_pendingWrites, _hasDeletedInLog ? CutAgainMs : Timeout.Infinite)) return [];
            }
        }

        if (Environment.TickCount64 - lastCommit < BusyMs)
        {
            // A commit costs as much as several writes: the next ones are about to come.
            Thread.Sleep(2);
        }

        lock (_pendingWrites)
        {
            PendingWrite[] group = [.. _pendingWrites];
            _pendingWrites.Clear();
            return group;
        }
    }

    private void CommitPendingWrites()
    {
        var lastCommit = 0L;
        while (TakeGroup(lastCommit) is { } group)
        {
            try
            {
                _writer.Execute("BEGIN IMMEDIATE");
                Array.ForEach(group, WriteOne);
                _writer.Execute("COMMIT");
            }
            catch (Exception error)
            {
                if (IsInTransaction) _writer.Execute("ROLLBACK");

                Array.ForEach(group, pending => pending.Error ??= error);
            }

            CutLog(Array.Exists(group, pending => pending.Write is null));
            Array.ForEach(group, pending => pending.Complete());
            lastCommit = Environment.TickCount64;
        }
    }

    /// <param name="hasDeleted">Something was deleted just now; otherwise it is tried again from time to time.</param>
    private void CutLog(bool hasDeleted)
    {
        _hasDeletedInLog |= hasDeleted;
        if (!_hasDeletedInLog || (!hasDeleted && Environment.TickCount64 - _lastCut < CutAgainMs)) return;
        try
        {
            _hasDeletedInLog = _writer.Find("PRAGMA wal_checkpoint(TRUNCATE)", row => row.GetInt32(0)).Value != 0;
        }
        catch (SqliteException)
        {
            // Such as a full disk. What was written is safe all the same.
        }

        _lastCut = Environment.TickCount64;
    }

    /// <summary>A write that fails leaves the others of its group alone, unless SQLite gave up the whole transaction.</summary>
    private void WriteOne(PendingWrite pending)
    {
        _writer.Execute("SAVEPOINT write");
        try
        {
            pending.Write?.Invoke(_writer);
        }
        catch (Exception error) when (IsInTransaction)
        {
            pending.Error = error;
            _writer.Execute("ROLLBACK TO write");
        }

        _writer.Execute("RELEASE write");
    }

    /// <param name="write">Null to have the log cut.</param>
    /// <param name="promise">For a caller who doesn't wait.</param>
    private sealed class PendingWrite(Action<SqlSession>? write, TaskCompletionSource? promise = null)
    {
        private bool _isCompleted;

        public Action<SqlSession>? Write { get; } = write;

        public Exception? Error { get; set; }

        public void Complete()
        {
            if (promise is not null)
            {
                if (Error is null) promise.SetResult();
                else promise.SetException(Error);
                return;
            }

            lock (this)
            {
                _isCompleted = true;
                Monitor.Pulse(this);
            }
        }

        /// <summary>Sleeps at once: the disk takes longer than it is worth looking out for it.</summary>
        public void Wait()
        {
            lock (this)
            {
                while (!_isCompleted) Monitor.Wait(this);
            }

            if (Error is not null) ExceptionDispatchInfo.Capture(Error).Throw();
        }
    }
}
