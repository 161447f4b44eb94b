/*
 * Records which migrations ran on a player, and from which one on they matter at all.
 * RegisterAppliedMigration passes an event, and Play turns such events, new or replayed, into
 * entries of the list. Restore starts from a stored snapshot and CreateSnapshot makes the next
 * one. The record doesn't decide what has to run; it only keeps what a caller needs for that
 * decision.
 */
using Nexarch.Common;
using Nexarch.Domain.Events;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Domain.Model.Migrations;

/// <summary>Which migrations a player's data went through.</summary>
public interface IProfileMigrations
{
    IReadOnlyList<AppliedMigration> AppliedMigrations { get; }

    void RegisterAppliedMigration(MigrationId id);
}

/// <summary>A migration that ran, and when.</summary>
public sealed record AppliedMigration(MigrationId Id, DateTime ProcessedAt);

/// <summary>The migrations of a player as they are stored.</summary>
public sealed class ProfileMigrationsSnapshot(
    Option<MigrationId> lastKnownMigrationOnProfileCreate, IEnumerable<AppliedMigration> appliedMigrations)
{
    /// <summary>
    /// Can be shared between players, because a live record copies the list before adding to it.
    /// </summary>
    public static readonly ProfileMigrationsSnapshot Empty = new(default, []);

    /// <summary>Migrations up to this one are older than the player and never run.</summary>
    public Option<MigrationId> LastKnownMigrationOnProfileCreate { get; } = lastKnownMigrationOnProfileCreate;

    /// <summary>
    /// The copy separates the snapshot from its source: CreateSnapshot passes the live list, which
    /// can still grow afterwards.
    /// </summary>
    public IReadOnlyList<AppliedMigration> AppliedMigrations { get; } = appliedMigrations.ToList();
}

/// <summary>The live record of an operation.</summary>
public sealed class ProfileMigrations : EventsPlayerEntity<ProfileMigrationsSnapshot>, IProfileMigrations
{
    public static readonly EventPath MigrationsPath = new("migrations");

    private readonly List<AppliedMigration> _appliedMigrations;

    private ProfileMigrations(IOperationContext context, EventPath path, ProfileMigrationsSnapshot snapshot)
        : base(context, path)
    {
        _appliedMigrations = [.. snapshot.AppliedMigrations];
        LastKnownMigrationOnProfileCreate = snapshot.LastKnownMigrationOnProfileCreate;
    }

    /// <summary>
    /// Has no setter and no event: it is fixed when the player is created and only carried from
    /// snapshot to snapshot.
    /// </summary>
    public Option<MigrationId> LastKnownMigrationOnProfileCreate { get; }

    /// <summary>
    /// This is the live list and not a copy. A caller who keeps it sees later entries, and one who
    /// is looping over it when an entry is added gets an exception, so copy it before running
    /// migrations in the loop.
    /// </summary>
    public IReadOnlyList<AppliedMigration> AppliedMigrations => _appliedMigrations;

    public static ProfileMigrations Empty(
        IOperationContext context, EventPath parentPath, Option<MigrationId> lastKnownMigrationOnProfileCreate) =>
        Restore(context, parentPath, new ProfileMigrationsSnapshot(lastKnownMigrationOnProfileCreate, []));

    public static ProfileMigrations Restore(IOperationContext context, EventPath parentPath, ProfileMigrationsSnapshot snapshot) =>
        new(context, parentPath.CombineWith(MigrationsPath), snapshot);

    /// <summary>
    /// The time is that of the operation, not of the call, and it travels in the event, so a replay
    /// gives the same ProcessedAt.
    /// </summary>
    public void RegisterAppliedMigration(MigrationId id) => Pass(new MigrationProcessed(id, Context.CreatedAt));

    /// <summary>Other events are no error here.</summary>
    public override void Play(IEvent @event)
    {
        // Entries stand in the order of their events, and nothing filters duplicates: an id
        // registered twice is listed twice. Callers check AppliedMigrations beforehand if that
        // matters.
        if (@event is MigrationProcessed processed) _appliedMigrations.Add(new AppliedMigration(processed.Id, processed.ProcessedAt));
    }

    public override ProfileMigrationsSnapshot CreateSnapshot() => new(LastKnownMigrationOnProfileCreate, _appliedMigrations);
}

/// <summary>Restores a record that only replays events.</summary>
public static class ProfileMigrationsEventsPlayer
{
    public static IEventsPlayerEntity<ProfileMigrationsSnapshot> Restore(EventPath parentPath, ProfileMigrationsSnapshot snapshot) =>
        ProfileMigrations.Restore(NullOperationContext.Instance, parentPath, snapshot);
}
