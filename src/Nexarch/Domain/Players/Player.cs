/*
 * Ties the seven aggregates of a player together, so that they are created, restored, stored and
 * replayed as one. New and Restore give all of them the same context and parent path;
 * CreateSnapshot goes the other way and collects their states into a PlayerSnapshot. Replay offers
 * recorded events to all seven, which is how PlayerData brings an older snapshot forward. An
 * aggregate added to the record has to be added to each of these four methods, or its state is
 * lost on the way.
 */
using Nexarch.Common;
using Nexarch.Domain.Model;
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

namespace Nexarch.Infrastructure;

/// <summary>All live aggregates of one player.</summary>
public sealed record Player(
    Experiments Experiments,
    Profile Profile,
    Inventory Inventory,
    Wallet Wallet,
    Schedule Schedule,
    PushTokenStorage PushTokenStorage,
    ProfileMigrations Migrations,
    Option<PlayerProtectedPersonalDataInfo> ProtectedPersonalDataInfo)
{
    /// <summary>A player without anything, as one comes for the first time.</summary>
    public static Player New(
        IOperationContext context, EventPath parentPath, ICatalog catalog, Option<MigrationId> lastKnownMigration) =>
        new(
            Experiments.Empty(context, parentPath),
            Profile.New(context, parentPath),
            Inventory.Empty(context, parentPath, catalog, null),
            Wallet.Empty(context, parentPath),
            Schedule.Empty(context, parentPath),
            PushTokenStorage.Empty(context, parentPath),
            ProfileMigrations.Empty(context, parentPath, lastKnownMigration),
            default);

    /// <summary>
    /// Only the inventory takes the catalog, which may be null here, unlike in New. The information
    /// on protected personal data is a plain value rather than an aggregate, so it is carried over
    /// as it is and no event changes it through Replay.
    /// </summary>
    public static Player Restore(PlayerSnapshot snapshot, IOperationContext context, EventPath parentPath, ICatalog? catalog) => new(
        Experiments.Restore(context, parentPath, snapshot.Experiments),
        Profile.Restore(context, parentPath, snapshot.Profile),
        Inventory.Restore(context, parentPath, snapshot.Inventory, catalog, null),
        Wallet.Restore(context, parentPath, snapshot.Wallet),
        Schedule.Restore(context, parentPath, snapshot.Schedule),
        PushTokenStorage.Restore(context, parentPath, snapshot.PushTokenStorage),
        ProfileMigrations.Restore(context, parentPath, snapshot.Migrations),
        snapshot.ProtectedPersonalDataInfo);

    /// <summary>
    /// ProtectedPersonalDataInfo has to go along: it holds the salt and the hashes, without which
    /// values already replaced could no longer be recognised.
    /// </summary>
    public PlayerSnapshot CreateSnapshot() => new(
        Experiments.CreateSnapshot(),
        Profile.CreateSnapshot(),
        Inventory.CreateSnapshot(),
        Wallet.CreateSnapshot(),
        Schedule.CreateSnapshot(),
        PushTokenStorage.CreateSnapshot(),
        Migrations.CreateSnapshot(),
        ProtectedPersonalDataInfo);

    /// <summary>Replays what a transaction recorded.</summary>
    public void Replay(IEnumerable<EventEnvelope> events) =>
        new IEventsPlayer[] { Inventory, Profile, Wallet, Schedule, Experiments, PushTokenStorage, Migrations }.Replay(events);
}
