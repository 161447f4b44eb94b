using Nexarch.Common;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Migrations;
using Nexarch.Domain.Model.Profiles;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Sandbox;

namespace Nexarch.Domain.Model.Players;

/// <summary>Everything that a player has and is at one moment: what the backend stores and sends.</summary>
public sealed record PlayerSnapshot(
    ExperimentsSnapshot Experiments,
    ProfileSnapshot Profile,
    InventorySnapshot Inventory,
    WalletSnapshot Wallet,
    ScheduleSnapshot Schedule,
    PushTokenStorageSnapshot PushTokenStorage,
    ProfileMigrationsSnapshot Migrations,
    Option<PlayerProtectedPersonalDataInfo> ProtectedPersonalDataInfo);

/// <summary>A snapshot with the stored version that it corresponds to.</summary>
public sealed record PlayerSnapshotVersioned(PlayerSnapshot Snapshot, PlayerDataVersion Version);

/// <summary>Tells when personal data was replaced by hashes, and what is needed to recognise it again.</summary>
public sealed class PlayerProtectedPersonalDataInfo(DateTimeOffset protectedAt, string salt, string[] hashes)
{
    public readonly DateTimeOffset ProtectedAt = protectedAt;
    public readonly string Salt = salt;
    public readonly string[] Hashes = hashes;
}

/// <summary>One hit of a search for players.</summary>
public sealed class PlayerLookupResultEntry(PlayerId id, string name, DateTime lastActionAt)
{
    public PlayerId Id { get; } = id;

    public string Name { get; } = name;

    public DateTimeOffset LastActionAt { get; } = lastActionAt.AsUtcOffset();
}
