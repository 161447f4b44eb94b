using System.Collections.Concurrent;
using Nexarch.Common;

namespace Nexarch.Persistence.Sqlite;

/// <summary>
/// One database file with two connections: one writes, and the other reads meanwhile what was last committed. Any thread may use them.
/// A commit waits for the disk, so writes that come in during that wait are committed together.
/// </summary>
internal sealed class SqliteDatabase : IDisposable
{
    private const int SchemaVersion = 1;

    private readonly SqliteSession _writer;
    private readonly SqliteSession _reader;
    private readonly BlockingCollection<PendingWrite> _pendingWrites = [];
    private readonly Thread _writerThread;

    public SqliteDatabase(string path)
    {
        _writer = new SqliteSession(path);
        _reader = new SqliteSession(path);
        _writerThread = new Thread(CommitPendingWrites) { Name = "SQLite writer", IsBackground = true };
        _writerThread.Start();
        try
        {
            // In this mode readers and the writer do not wait for each other; a commit is on the disk before it is answered.
            _writer.Execute("PRAGMA journal_mode = WAL");
            _writer.Execute("PRAGMA synchronous = FULL");
            Write(CreateSchema);
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>Everything that is read sees the database at one moment.</summary>
    public T Read<T>(Func<SqliteSession, T> read)
    {
        lock (_reader)
        {
            _reader.Execute("BEGIN");
            try
            {
                return read(_reader);
            }
            finally
            {
                _reader.EndTransaction("COMMIT");
            }
        }
    }

    /// <summary>Stores all of it or nothing, and returns once it is safe. The function runs on another thread.</summary>
    public T Write<T>(Func<SqliteSession, T> write)
    {
        var result = default(T)!;
        var pending = new PendingWrite(session => result = write(session));
        _pendingWrites.Add(pending);
        pending.Committed.Task.GetAwaiter().GetResult();
        return result;
    }

    /// <summary>What was begun is finished first.</summary>
    public void Dispose()
    {
        _pendingWrites.CompleteAdding();
        _writerThread.Join();
        _reader.Dispose();
        _writer.Dispose();
    }

    private static bool CreateSchema(SqliteSession session)
    {
        var version = session.Find("PRAGMA user_version", row => row.GetInt32(0)).Value;
        if (version == 0)
        {
            var type = typeof(SqliteDatabase);
            using var schema = new StreamReader(type.Assembly.GetManifestResourceStream(type, "Schema.sql")!);
            session.Execute(schema.ReadToEnd());
            session.Execute($"PRAGMA user_version = {SchemaVersion}");
        }
        else if (version != SchemaVersion)
        {
            throw new NexarchException($"The database has schema {version}, and this program knows schema {SchemaVersion}.");
        }

        return true;
    }

    private void CommitPendingWrites()
    {
        var group = new List<PendingWrite>();
        foreach (var first in _pendingWrites.GetConsumingEnumerable())
        {
            group.Clear();
            group.Add(first);
            while (_pendingWrites.TryTake(out var next))
            {
                group.Add(next);
            }

            try
            {
                _writer.Execute("BEGIN IMMEDIATE");
                group.ForEach(WriteOne);
                _writer.Execute("COMMIT");
            }
            catch (Exception error)
            {
                _writer.EndTransaction("ROLLBACK");
                group.ForEach(pending => pending.Error ??= error);
            }

            group.ForEach(pending => pending.Complete());
        }
    }

    /// <summary>A write that fails leaves the others of its group alone, unless SQLite gave up the whole transaction.</summary>
    private void WriteOne(PendingWrite pending)
    {
        _writer.Execute("SAVEPOINT write");
        try
        {
            pending.Write(_writer);
        }
        catch (Exception error) when (_writer.IsInTransaction)
        {
            pending.Error = error;
            _writer.Execute("ROLLBACK TO write");
        }

        _writer.Execute("RELEASE write");
    }

    private sealed class PendingWrite(Action<SqliteSession> write)
    {
        public Action<SqliteSession> Write { get; } = write;

        public TaskCompletionSource Committed { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);

        public Exception? Error { get; set; }

        public void Complete()
        {
            if (Error is null)
            {
                Committed.SetResult();
            }
            else
            {
                Committed.SetException(Error);
            }
        }
    }
}
