using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Profiles;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure;
using Nexarch.Persistence;

namespace Nexarch.Sandbox;

/// <summary>The operation as game code sees it: its time, and the values that its handlers and hooks leave for each other.</summary>
public sealed record ExecutionScope(DateTime Time, UnitOfWorkData Data);

/// <summary>The live data of the player whom an operation works on.</summary>
public sealed record PlayerScope(
    IProfile Profile, IInventory Inventory, IWallet Wallet, IExperiments Experiments, ISchedule Schedule);

internal static class PlayerScopeExtensions
{
    public static PlayerScope CreateScope(this PlayerData player) =>
        new(player.Profile, player.Inventory, player.Wallet, player.Experiments, player.Schedule);
}
