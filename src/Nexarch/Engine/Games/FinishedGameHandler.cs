/*
 * Turns a finished match into a stored result for one participant, and returns the stored result
 * when the match has been handled before. The public Handle picks the statistics handler and
 * enters core.Execute; the private one checks the match, looks for an earlier result and then
 * takes the path for a bot or for a person. Both paths run the handler through Invoke and save
 * before they return. A person also goes through migrations and triggers and gets a transaction,
 * while a bot's data lives only for the call.
 */
using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Players;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Events;
using Nexarch.Persistence;

namespace Nexarch.Sandbox;

/// <summary>Registers what a finished match brought one of its players, once for each match and player.</summary>
internal sealed class FinishedGameHandler(EngineCore core)
{
    private static readonly IReadOnlyCollection<EventEnvelope> EmptyEvents = [];

    /// <summary>
    /// Shared by bots and by stored results whose transaction is not found. Its time is the moment
    /// when this class was initialized, not that of a match.
    /// </summary>
    private static readonly Transaction EmptyTransaction =
        new(PlayerDataVersion.Initial, PlayerDataVersion.Initial, DateTime.UtcNow, EmptyEvents, ReadonlyBundle.Empty);

    public PlayerGameResult Handle(PlayerState playerState, OperationSource source, IFinishedGame game)
    {
        Ensure.NotNull(game.Statistics, nameof(game.Statistics));
        // The handler is chosen by the runtime type of the statistics, before the operation
        // begins.
        var description = core.Handlers.GetGameStatisticsHandlerDescription(game.Statistics.GetType());
        return core.Execute(playerState, source, "Register game result", unit => Handle(unit, game, description));
    }

    /// <summary>
    /// Only looks the result up: no handler, migration or trigger runs, and nothing is saved.
    /// </summary>
    public PlayerGameResult GetStoredPlayerGameResult(PlayerState playerState, OperationSource source, GameId gameId) =>
        core.Execute(playerState, source, "Get game result", unit =>
        {
            var found = FindProcessed(unit, gameId);
            // Who asks too early asks again.
            Refusal.Obey(() => _ = found.GetOrThrow(
                () => new NexarchException($"Game result does not found (player_id={unit.PlayerId},game_id={gameId})")));
            return found.Value;
        });

    private PlayerGameResult Handle(IUnitOfWork unit, IFinishedGame game, HandlerDescription description)
    {
        // The runtime type itself must be a closed FinishedGame<>. A non-generic class derived
        // from one does not pass, because its own type is compared and not its base.
        var gameType = game.GetType();
        Ensure.That(
            gameType.IsGenericType && gameType.GetGenericTypeDefinition() == typeof(FinishedGame<>),
            nameof(game),
            $"Game should be an instance of {typeof(FinishedGame<>).FullName} class.");
        var playerId = unit.Session.PlayerId;
        if (!game.Participants.TryGetValue(playerId, out var snapshot))
            throw new NexarchException($"Finished game does not contain participant ({LogEntry.With(playerId)})");

        // A match reported twice ends here the second time, before the handler could grant
        // anything again.
        if (FindProcessed(unit, game.Id).TryGetValue(out var processed)) return processed;

        // Derived from the match alone, so that FindProcessed can compute the same id later and
        // find the transaction. It has to be set before either path saves.
        unit.SetTransactionId(TransactionId.For(game.Id));
        var (scoreline, transaction) = unit.IsBot ? HandleBot(unit, game, description, snapshot) : HandlePlayer(unit, game, description);
        unit.Lifecycle.Finish();
        // The player is left out of the participants: a match of four lists three ids.
        return new PlayerGameResult(game.Participants.Keys.Where(id => id != playerId), snapshot, scoreline, transaction);
    }

    /// <summary>A bot has no stored data: what the handler changes is thrown away, and so are the models made of it.</summary>
    private (PlayerGameResultScoreline Scoreline, Transaction Transaction) HandleBot(
        IUnitOfWork unit, IFinishedGame game, HandlerDescription description, PlayerSnapshot bot)
    {
        try
        {
            // The handler works on data built from the snapshot in the match, since nothing is
            // loaded for a bot.
            var scoreline = Invoke(unit, game, description, EngineCore.CreateBotData(unit, bot));
            core.Save(unit, DataToSave.BotGameResult(game, scoreline));
            return (scoreline, EmptyTransaction);
        }
        finally
        {
            // Detached after a failure as well, so that the next operation does not meet the
            // temporary data.
            unit.PlayerState.DetachPlayer();
        }
    }

    /// <summary>
    /// The order matters. The version is read first, as the start of the transaction; migrations
    /// come before the tasks and hooks that work on the migrated data; the post triggers run before
    /// the save, so that their changes and events are stored with the result.
    /// </summary>
    private (PlayerGameResultScoreline Scoreline, Transaction Transaction) HandlePlayer(
        IUnitOfWork unit, IFinishedGame game, HandlerDescription description)
    {
        var record = core.GetPlayerData(unit);
        var before = record.Version;
        core.ApplyMigrations(unit, record, newPlayer: false);
        core.ApplyBeforeTriggers(unit, record, newPlayer: false);
        var scoreline = Invoke(unit, game, description, record);
        core.ApplyPostTriggers(unit, record);
        var transaction = core.SaveTransaction(
            unit, before, (events, attributes) => DataToSave.PlayerGameResult(record, events, game, scoreline, attributes));
        return (scoreline, transaction);
    }

    private PlayerGameResultScoreline Invoke(IUnitOfWork unit, IFinishedGame game, HandlerDescription description, PlayerData record)
    {
        using var stage = unit.ProcessStage(OperationStage.HandleGameStatistics);
        unit.Lifecycle.InvokeHandler();
        // The handler is called untyped, and one that returns something other than a scoreline
        // fails at this cast.
        return (PlayerGameResultScoreline)core.InvokeHandler(description, unit, unit, record, unit, game)!;
    }

    /// <summary>
    /// An empty option means that no result is stored yet, which lets Handle go on.
    /// </summary>
    private Option<PlayerGameResult> FindProcessed(IUnitOfWork unit, GameId gameId)
    {
        unit.Lifecycle.CheckAlreadyProcessedGame();
        if (!core.LoadPlayerGameResult(unit, gameId).TryGetValue(out var stored))
        {
            unit.Lifecycle.GameDoesNotRegisteredYet();
            return default;
        }

        unit.Lifecycle.AlreadyProcessedGameDetected();
        // A person's stored result is returned even if its transaction can't be found; the empty
        // one then takes its place.
        var transaction = unit.IsBot
            ? EmptyTransaction
            : core.PlayerDataRepository.FindTransaction(unit, TransactionId.For(gameId)).GetOr(() => EmptyTransaction);
        return Option.Some(new PlayerGameResult(stored.Participants, stored.Snapshot, stored.Scoreline, transaction));
    }
}
