using Nexarch.Common;

namespace Nexarch.Persistence.Sql;

/// <summary>
/// The tables, as the steps that lead from each version to the next. A released step never changes: a new table or column comes with a
/// new file, and databases of any age catch up when they are opened.
/// </summary>
internal static class SqlSchema
{
    /// <summary>The number of the last file in the folder Schema.</summary>
    public const int Version = 6;

    public static IEnumerable<string> StepsFrom(int version) => version <= Version
        ? Enumerable.Range(version + 1, Version - version).Select(Read)
        : throw new NexarchException(
            $"The database has schema {version}, and this program knows schema {Version}. "
            + "Start the newer version again, or restore a copy from before it.");

    private static string Read(int step)
    {
        using var text = new StreamReader(typeof(SqlSchema).Assembly.GetManifestResourceStream(typeof(SqlSchema), $"Schema.{step}.sql")!);
        return text.ReadToEnd();
    }
}
