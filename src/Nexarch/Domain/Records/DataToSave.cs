using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Players;
using Nexarch.Infrastructure.Events;
using Nexarch.Sandbox;

namespace Nexarch.Persistence;

/// <summary>A stored player: the last snapshot, and what has happened since.</summary>
public readonly record struct PlayerDataForRestore(
    PlayerDataVersion Version, PlayerSnapshot Snapshot, IReadOnlyList<Transaction> Transactions);

/// <summary>What an operation hands to storage; <see cref="DataToSave"/> makes it.</summary>
public interface IDataToSave;

/// <summary>A command, or anything else that changed a player.</summary>
public sealed record PlayerCommandResultTransaction(
    PlayerData Player, IReadOnlyCollection<EventEnvelope> TransactionEvents, IReadonlyBundle Attributes) : IDataToSave;

/// <summary>A finished game of a real player.</summary>
public sealed record PlayerGameResultTransaction(
    PlayerData Player,
    IFinishedGame Game,
    PlayerGameResultScoreline Scoreline,
    IReadOnlyCollection<EventEnvelope> TransactionEvents,
    IReadonlyBundle Attributes) : IDataToSave;

/// <summary>A finished game of a bot, which has no stored data.</summary>
public sealed record BotGameResultTransaction(IFinishedGame Game, PlayerGameResultScoreline Scoreline) : IDataToSave;

/// <summary>Makes what an operation hands to storage.</summary>
public static class DataToSave
{
    public static IDataToSave CommandResult(PlayerData player, IReadOnlyCollection<EventEnvelope> events, IReadonlyBundle attributes) =>
        new PlayerCommandResultTransaction(player, events, attributes);

    public static IDataToSave PlayerGameResult(
        PlayerData player,
        IReadOnlyCollection<EventEnvelope> events,
        IFinishedGame game,
        PlayerGameResultScoreline scoreline,
        IReadonlyBundle attributes) =>
        new PlayerGameResultTransaction(player, game, scoreline, events, attributes);

    public static IDataToSave BotGameResult(IFinishedGame game, PlayerGameResultScoreline scoreline) =>
        new BotGameResultTransaction(game, scoreline);
}

/// <summary>What storage made of a save.</summary>
public interface ISaveDataResult;

/// <summary>The player has a new version, which is the current one from now on.</summary>
public sealed record PlayerDataVersionIncreased(PlayerDataVersion NewVersion) : ISaveDataResult;

/// <summary>Stored, without a new version of the player.</summary>
public sealed class PlayerDataSavedSuccessfully : ISaveDataResult
{
    public static readonly PlayerDataSavedSuccessfully Instance = new();

    private PlayerDataSavedSuccessfully()
    {
    }
}

/// <summary>Storage refused a save: the player was changed by somebody else since the operation loaded them.</summary>
public class OptimisticLockException : NexarchException
{
    public OptimisticLockException()
    {
    }

    public OptimisticLockException(string message)
        : base(message)
    {
    }

    public OptimisticLockException(string message, Exception? innerException)
        : base(message, innerException)
    {
    }
}
