/*
 * Builds a live Player from a catalog and snapshots held in memory, with nothing loaded or stored.
 * The shorter Create overloads fill the missing parts with empty snapshots and end in the longest
 * one, which hands a PlayerSnapshot and a new EphemeralOperationContext to Player.Restore. The
 * aggregates share that context, and its RegisterEvent does nothing, so events reported to it are
 * kept nowhere.
 */
using Nexarch.Common;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Migrations;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Profiles;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Infrastructure.Ephemeral;

/// <summary>Makes players who live in memory only, such as bots: the game's code works on them, and nothing is stored.</summary>
public static class EphemeralPlayer
{
    public static Player Create(ICatalog catalog, InventorySnapshot inventory)
    {
        // One reading of the clock serves as both last login and registration time, so the two
        // agree. Its kind is UTC, which gives the DateTimeOffset made from it an offset of zero.
        var now = DateTime.UtcNow;
        var profile = new ProfileSnapshot(
            "Ephemeral", default, Option.Some(now), new DateTimeOffset(now), CatalogVersion.Initial, ReadonlyBundle.Empty);
        return Create(catalog, profile, inventory);
    }

    public static Player Create(ICatalog catalog, ProfileSnapshot profile, InventorySnapshot inventory) =>
        Create(catalog, profile, inventory, WalletSnapshot.Empty);

    public static Player Create(ICatalog catalog, ProfileSnapshot profile, InventorySnapshot inventory, WalletSnapshot wallet) =>
        Create(
            catalog,
            ExperimentsSnapshot.Empty,
            profile,
            inventory,
            wallet,
            ScheduleSnapshot.Empty,
            PushTokenStorageSnapshot.Empty,
            ProfileMigrationsSnapshot.Empty);

    /// <summary>
    /// The catalog goes in twice: the context offers it to the whole operation, and Restore passes
    /// it on to the inventory. The final default in the snapshot means that no personal data was
    /// replaced by hashes.
    /// </summary>
    public static Player Create(
        ICatalog catalog,
        ExperimentsSnapshot experiments,
        ProfileSnapshot profile,
        InventorySnapshot inventory,
        WalletSnapshot wallet,
        ScheduleSnapshot schedule,
        PushTokenStorageSnapshot pushTokenStorage,
        ProfileMigrationsSnapshot migrations) =>
        Player.Restore(
            new PlayerSnapshot(experiments, profile, inventory, wallet, schedule, pushTokenStorage, migrations, default),
            new EphemeralOperationContext(catalog),
            EventPath.Root,
            catalog);
}

/// <summary>An operation that forgets its events.</summary>
public sealed class EphemeralOperationContext(ICatalog catalog) : IOperationContext
{
    private static readonly IDisposable Disposable = new DummyDisposable();

    /// <summary>
    /// Read once when the context is made, so all steps of the operation see the same time, however
    /// long it runs.
    /// </summary>
    public DateTime CreatedAt { get; } = DateTime.UtcNow;

    public ICatalog Catalog { get; } = catalog;

    public IReadOnlyCollection<TaskId> KnownTaskIds => [];

    public OperationSource OperationSource => OperationSource.Unknown;

    public bool IsBot => false;

    public string OperationDescription => "";

    /// <summary>
    /// Stays empty even after RegisterEvent, so a change can't be found here; compare snapshots of
    /// the player instead.
    /// </summary>
    public IReadOnlyCollection<EventEnvelope> RegisteredEvents => [];

    public IComparer<CurrencySource> CurrencySourceWithdrawPriority => CurrencySourcePriority.Default;

    /// <summary>
    /// Stages may nest or repeat although they share one object, because it holds no state and its
    /// Dispose does nothing.
    /// </summary>
    public IDisposable ProcessStage(OperationStage stage) => Disposable;

    public void RegisterEvent(EventPath path, IEvent @event)
    {
    }

    private sealed class DummyDisposable : IDisposable
    {
        public void Dispose()
        {
        }
    }
}
