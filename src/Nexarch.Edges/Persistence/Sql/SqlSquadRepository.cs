using Nexarch.Common;
using Nexarch.Domain.Model.Squads;
using Nexarch.Serialization;

namespace Nexarch.Persistence.Sql;

/// <summary>Stores squads with their events, which members poll for. Every change makes the next version; a new squad has 1.</summary>
public sealed class SqlSquadRepository
{
    /// <summary>Whoever was away for longer hears of the rest when they ask again. One who joins brings much with him.</summary>
    private const int ChangesAtOnce = 50;
    private const int BytesAtOnce = 64 * 1024;

    /// <summary>Members ask every second. Whoever has missed more loads the whole squad.</summary>
    private const int KeptChanges = 500;

    private readonly SqlDatabase _database;

    internal SqlSquadRepository(SqlDatabase database) => _database = database;

    public Option<SquadSnapshotVersioned> Load(SquadId id) => _database.Read(session => session.Find(
        "SELECT version, squad FROM squads WHERE squad_id = $1",
        row => new SquadSnapshotVersioned(row.GetInt32(0), Serializer.SquadSnapshotFromBytes(row.GetBytes(1))),
        id.Value));

    /// <summary>
    /// Stores a squad that stands on the given version, 0 for a new one. Throws <see cref="OptimisticLockException"/> if somebody else
    /// changed it meanwhile, or took the id.
    /// </summary>
    public int Save(SquadId id, int baseVersion, SquadSnapshot squad, IReadOnlyCollection<ISquadEvent> events, DateTime now) =>
        _database.Write(session =>
        {
            var version = baseVersion + 1;
            var stored = session.Execute(
                baseVersion == 0
                    ? "INSERT INTO squads VALUES ($1, $2, $3, $4) ON CONFLICT DO NOTHING"
                    : "UPDATE squads SET version = $2, changed_at = $3, squad = $4 WHERE squad_id = $1 AND version = $2 - 1",
                id.Value,
                version,
                now.Ticks,
                Serializer.SquadSnapshotToBytes(squad));
            if (stored == 0) throw new OptimisticLockException($"The squad was changed by another operation (squad_id={id})");

            session.Execute("INSERT INTO squad_events VALUES ($1, $2, $3)", id.Value, version, Serializer.SquadEventsToBytes(events));
            session.Execute("DELETE FROM squad_events WHERE squad_id = $1 AND version <= $2", id.Value, version - KeptChanges);
            return version;
        });

    /// <summary>
    /// What happened after the given version, encoded as it is sent, and the version that it leads to. Nothing where that is forgotten.
    /// </summary>
    public (int Version, byte[] Events) FindEvents(SquadId id, int sinceVersion) => _database.Read(session =>
    {
        // Batches joined are one batch. To read all those players and write them again would take long.
        var (version, events) = (sinceVersion, new List<byte>());
        foreach (var change in session.Enumerate(
            $"SELECT version, events FROM squad_events WHERE squad_id = $1 AND version > $2 ORDER BY version LIMIT {ChangesAtOnce}",
            row => (Version: row.GetInt32(0), Events: row.GetBytes(1)),
            id.Value,
            sinceVersion))
        {
            if (change.Version != version + 1) break;
            version = change.Version;
            events.AddRange(change.Events);
            if (events.Count >= BytesAtOnce) break;
        }

        return (version, events.ToArray());
    });

    /// <summary>Members who only look at their squad keep it too.</summary>
    public void Touch(SquadId id, DateTime now) => _database.Write(
        session => session.Execute("UPDATE squads SET changed_at = $2 WHERE squad_id = $1", id.Value, now.Ticks));

    /// <summary>Removes the squads that nobody has changed or looked at since.</summary>
    public int DeleteInactive(DateTime since) => _database.Write(session =>
    {
        session.Execute(
            "DELETE FROM squad_events WHERE squad_id IN (SELECT squad_id FROM squads WHERE changed_at < $1)", since.Ticks);
        return session.Execute("DELETE FROM squads WHERE changed_at < $1", since.Ticks);
    });
}
