using System.Text.Json;
using Nexarch.Persistence.Sql;
using Npgsql;

namespace Backend.Silo;

/// <summary>
/// Writes down which processes make up the backend. Everybody stands in one row, and each change is one statement: whoever freezes locks
/// nothing.
/// </summary>
internal sealed class MembershipTable(BackendSettings settings, TimeProvider time) : IMembershipTable, IAsyncDisposable
{
    private const string Create =
        $$"""
        BEGIN;
        SELECT pg_advisory_xact_lock({{PostgresLocks.Membership}});
        CREATE TABLE IF NOT EXISTS membership (version INTEGER NOT NULL, members JSONB NOT NULL);
        INSERT INTO membership SELECT 0, '{}' WHERE NOT EXISTS (SELECT FROM membership);
        COMMIT
        """;

    private const string Change =
        """
        UPDATE membership SET version = version + 1, members = members || jsonb_build_object($1, $2::jsonb)
        WHERE version::text = $3 AND (members ? $1) = $4
        """;

    private readonly NpgsqlDataSource _database = NpgsqlDataSource.Create(settings.Database);

    public async Task InitializeMembershipTable(bool tryInitTableVersion)
    {
        await using var connection = await _database.OpenConnectionAsync();
        await using var command = new NpgsqlCommand(Create, connection);
        await command.ExecuteNonQueryAsync();
    }

    /// <summary>Of all processes that are written down, at whichever address; 0 for none.</summary>
    public int FindLastGeneration()
    {
        using var connection = _database.OpenConnection();
        using var create = new NpgsqlCommand(Create, connection);
        create.ExecuteNonQuery();
        using var command = new NpgsqlCommand("SELECT jsonb_object_keys(members) FROM membership", connection);
        using var rows = command.ExecuteReader();
        var last = 0;
        while (rows.Read()) last = Math.Max(last, SiloAddress.FromParsableString(rows.GetString(0)).Generation);

        return last;
    }

    public Task DeleteMembershipTableEntries(string clusterId) => Execute("UPDATE membership SET version = version + 1, members = '{}'");

    /// <summary>The dead go by their last start, sign of life or vote, whichever came last.</summary>
    public async Task CleanupDefunctSiloEntries(DateTimeOffset beforeDate)
    {
        var table = await ReadAll();
        var old = table.Members.Select(member => member.Item1)
            .Where(member => member.Status == SiloStatus.Dead && LastNews(member) < beforeDate.UtcDateTime)
            .Select(member => member.SiloAddress.ToParsableString());
        await Execute(
            "UPDATE membership SET version = version + 1, members = members - $1 WHERE version::text = $2",
            old.ToArray(),
            table.Version.VersionEtag);
    }

    public async Task<MembershipTableData> ReadRow(SiloAddress key)
    {
        var table = await ReadAll();
        return new(table.Members.Where(member => member.Item1.SiloAddress.Equals(key)).ToList(), table.Version);
    }

    public async Task<MembershipTableData> ReadAll()
    {
        await using var command = _database.CreateCommand("SELECT version, members FROM membership");
        await using var rows = await command.ExecuteReaderAsync();
        await rows.ReadAsync();
        var etag = rows.GetInt32(0).ToString();
        var members = JsonSerializer.Deserialize<Dictionary<string, Member>>(rows.GetString(1))!;
        var latest = time.GetUtcNow().UtcDateTime.AddMinutes(1);
        return new(
            [.. members.Select(member => Tuple.Create(member.Value.ToEntry(SiloAddress.FromParsableString(member.Key), latest), etag))],
            new TableVersion(rows.GetInt32(0), etag));
    }

    public Task<bool> InsertRow(MembershipEntry entry, TableVersion tableVersion) => Write(entry, tableVersion, isKnown: false);

    public Task<bool> UpdateRow(MembershipEntry entry, string etag, TableVersion tableVersion) => Write(entry, tableVersion, isKnown: true);

    /// <summary>Changes no version: nobody has to read the table again for it.</summary>
    public Task UpdateIAmAlive(MembershipEntry entry) => Execute(
        "UPDATE membership SET members = jsonb_set(members, ARRAY[$1, 'IAmAliveTime'], $2::jsonb, false) WHERE members ? $1",
        entry.SiloAddress.ToParsableString(),
        JsonSerializer.Serialize(entry.IAmAliveTime));

    public ValueTask DisposeAsync() => _database.DisposeAsync();

    private static DateTime LastNews(MembershipEntry member) =>
        (member.SuspectTimes ?? []).Select(vote => vote.Item2).Append(member.StartTime).Append(member.IAmAliveTime).Max();

    private async Task<bool> Write(MembershipEntry entry, TableVersion version, bool isKnown) => await Execute(
        Change, entry.SiloAddress.ToParsableString(), JsonSerializer.Serialize(Member.Of(entry)), version.VersionEtag, isKnown) > 0;

    private async Task<int> Execute(string sql, params object[] arguments)
    {
        await using var command = _database.CreateCommand(sql);
        foreach (var argument in arguments) command.Parameters.Add(new NpgsqlParameter { Value = argument });

        return await command.ExecuteNonQueryAsync();
    }

    private sealed record Vote(string By, DateTime At);

    private sealed record Member(
        SiloStatus Status, string HostName, string SiloName, int ProxyPort, DateTime StartTime, DateTime IAmAliveTime,
        IReadOnlyList<Vote> Suspects)
    {
        public static Member Of(MembershipEntry entry) => new(
            entry.Status,
            entry.HostName,
            entry.SiloName,
            entry.ProxyPort,
            entry.StartTime,
            entry.IAmAliveTime,
            [.. (entry.SuspectTimes ?? []).Select(vote => new Vote(vote.Item1.ToParsableString(), vote.Item2))]);

        /// <param name="latest">
        /// Later times were written by a clock that was ahead, and are no sign of life: whoever starts would wait for the dead until then.
        /// </param>
        public MembershipEntry ToEntry(SiloAddress address, DateTime latest) => new()
        {
            SiloAddress = address,
            Status = Status,
            HostName = HostName,
            SiloName = SiloName,
            ProxyPort = ProxyPort,
            StartTime = StartTime < latest ? StartTime : default,
            IAmAliveTime = IAmAliveTime < latest ? IAmAliveTime : default,
            SuspectTimes = [.. Suspects.Select(vote => Tuple.Create(SiloAddress.FromParsableString(vote.By), vote.At))],
        };
    }
}
