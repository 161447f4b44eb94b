/*
 * Supplies the player data that an operation works on and keeps the player in PlayerState for the
 * next one. A kept player is reused with its version; otherwise the stored snapshot is restored
 * and the transactions loaded with it are applied on top. New players and bots start at the
 * initial version.
 */
using Nexarch.Common;
using Nexarch.Domain.Model.Players;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Events;
using Nexarch.Persistence;

namespace Nexarch.Sandbox;

// Where the player of an operation comes from: the state that is kept between operations, storage, or nothing.

internal sealed partial class EngineCore
{
    public PlayerData GetPlayerData(IUnitOfWork unit) =>
        FindPlayerData(unit).GetOrThrow(() => new PlayerNotFoundException(unit.Session.PlayerId));

    public Option<PlayerData> FindPlayerData(IUnitOfWork unit)
    {
        var state = unit.PlayerState;
        // Needed for a kept player too: it was built on the state's reusable context, not on this
        // unit.
        state.AttachOperationContext(unit);
        if (state.Player is { } cached) return Option.Some(CreatePlayerData(state.Version.Value, cached));

        unit.Lifecycle.LoadPlayerData();
        if (!PlayerDataRepository.Load(unit).TryGetValue(out var stored)) return default;

        // A snapshot at version 5 with transactions ending at 7 gives 7; without transactions it
        // stays 5.
        var version = stored.Transactions is [.., var last] ? last.VersionAfterExecution : stored.Version;
        var player = Player.Restore(stored.Snapshot, state.ReusableContext, EventPath.Root, unit.Catalog);
        state.SetPlayer(version, player);
        var record = CreatePlayerData(version, player);
        // The record wraps the same player object that the state holds, so the state's player
        // advances as well.
        record.ApplyTransactions(stored.Transactions);
        return Option.Some(record);
    }

    public PlayerData CreateNewPlayer(IUnitOfWork unit)
    {
        var state = unit.PlayerState;
        state.AttachOperationContext(unit);
        // A new player starts with the last registered migration noted, or none if there are no
        // migrations.
        var lastMigration = Handlers.MigrationHandlers is [.., var last] ? Option.Some(last.MigrationId) : default;
        return SetNewPlayer(state, Player.New(state.ReusableContext, EventPath.Root, unit.Catalog, lastMigration));
    }

    /// <summary>Nobody stores a bot: it is as it went into its match.</summary>
    public static PlayerData CreateBotData(IUnitOfWork unit, PlayerSnapshot bot) =>
        SetNewPlayer(unit.PlayerState, Player.Restore(bot, unit, EventPath.Root, unit.Catalog));

    private static PlayerData CreatePlayerData(PlayerDataVersion version, Player player) => new(version, player);

    private static PlayerData SetNewPlayer(PlayerState state, Player player)
    {
        state.SetPlayer(PlayerDataVersion.Initial, player);
        return CreatePlayerData(PlayerDataVersion.Initial, player);
    }
}
