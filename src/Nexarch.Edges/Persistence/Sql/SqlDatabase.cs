namespace Nexarch.Persistence.Sql;

/// <summary>
/// Where the repositories store. Any thread may use it. They speak the SQL that SQLite and PostgreSQL have in common, so that there is
/// one of each.
/// </summary>
internal abstract class SqlDatabase : IDisposable
{
    /// <summary>Everything that is read sees the database at one moment. Nobody waits for it, however long it takes.</summary>
    public abstract T Read<T>(Func<SqlSession, T> read);

    /// <summary>Stores all of it or nothing, and returns once it is safe. The function may run on another thread.</summary>
    public abstract T Write<T>(Func<SqlSession, T> write);

    /// <summary>As <see cref="Write{T}"/>, but an operation that has been told not to wait gets a promise instead.</summary>
    public virtual void WriteSoon(Action<SqlSession> write) => Write(session =>
    {
        write(session);
        return true;
    });

    /// <summary>As <see cref="Write{T}"/>, for what can't be done by two processes at once.</summary>
    public virtual T WriteAlone<T>(Func<SqlSession, T> write) => Write(write);

    /// <summary>Makes sure that what was deleted can't be read from the files either, as far as the database can.</summary>
    public abstract void EraseDeleted();

    public abstract void Dispose();
}
