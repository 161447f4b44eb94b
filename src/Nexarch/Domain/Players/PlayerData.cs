using Nexarch.Common;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Migrations;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Profiles;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure;
using Nexarch.Sandbox;

namespace Nexarch.Persistence;

/// <summary>A player in the hands of one operation: the live aggregates, and the stored version that they stand on.</summary>
public sealed class PlayerData(PlayerDataVersion version, Player player)
{
    public PlayerDataVersion Version { get; private set; } = version;

    public Experiments Experiments => player.Experiments;

    public Profile Profile => player.Profile;

    public Inventory Inventory => player.Inventory;

    public Wallet Wallet => player.Wallet;

    public Schedule Schedule => player.Schedule;

    public PushTokenStorage PushTokenStorage => player.PushTokenStorage;

    public ProfileMigrations Migrations => player.Migrations;

    public Option<PlayerProtectedPersonalDataInfo> ProtectedPersonalDataInfo => player.ProtectedPersonalDataInfo;

    public PlayerSnapshot CreateSnapshot() => player.CreateSnapshot();

    /// <summary>Brings a player restored from an older snapshot up to date.</summary>
    public void ApplyTransactions(IEnumerable<Transaction> transactions)
    {
        foreach (var transaction in transactions)
        {
            player.Replay(transaction.Events);
            Version = transaction.VersionAfterExecution;
        }
    }
}
