using Microsoft.Data.Sqlite;

namespace Nexarch.Persistence.Sql;

/// <summary>What can be said of a database file before a backend opens it.</summary>
public enum DatabaseState
{
    /// <summary>It can be opened, or there is none yet.</summary>
    Sound,

    /// <summary>A part of it is missing, or it is no database.</summary>
    Damaged,

    /// <summary>A later version of this program has stored it.</summary>
    TooNew,

    /// <summary>It lies where this process may not write.</summary>
    Refused,
}

/// <summary>Looks a database file over, so that whoever needs it hears what is wrong and not only that it can't be opened.</summary>
public static class DatabaseFile
{
    private const int Corrupt = 11;
    private const int NoDatabase = 26;

    /// <summary>Reads all of it: for the small one of a single player.</summary>
    public static DatabaseState Examine(string path)
    {
        var file = new FileInfo(path);
        if (!file.Exists) return DatabaseState.Sound;
        // For SQLite an empty file is a new database; for its owner it was an old one.
        if (file.Length == 0) return DatabaseState.Damaged;
        try
        {
            using var connection = SqliteDatabase.Open(path);
            using var session = SqliteDatabase.Use(connection);
            if (session.Find("PRAGMA user_version", static row => row.GetInt32(0)).Value > SqlSchema.Version) return DatabaseState.TooNew;
            if (session.Find("PRAGMA quick_check(1)", static row => row.GetString(0)).Value != "ok") return DatabaseState.Damaged;
            return SQLitePCL.raw.sqlite3_db_readonly(connection.Handle, "main") == 0 ? DatabaseState.Sound : DatabaseState.Refused;
        }
        catch (SqliteException failure)
        {
            return failure.SqliteErrorCode is Corrupt or NoDatabase ? DatabaseState.Damaged : DatabaseState.Refused;
        }
    }
}
