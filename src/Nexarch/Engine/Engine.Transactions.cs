/*
 * Carries out changes to an existing player, nearly all of them through RunTransaction, which
 * looks for an earlier transaction with the same id, loads the player, runs the body and saves the
 * outcome. The methods in front of it differ in where the id comes from, what the body calls and
 * which steps they switch off. Purchases and refunds first settle their id with the purchase
 * repository, so that a repeat meets the same transaction. Sending a push message is the
 * exception: it loads the player but saves nothing.
 */
using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.PushNotification;
using Nexarch.Infrastructure;
using Nexarch.Persistence;
using Nexarch.Protocol;

namespace Nexarch.Sandbox;

// Operations that change a player who exists.

public sealed partial class Engine
{
    /// <summary>
    /// The unit is passed three times: as unit of work, as context for the factory and the hooks,
    /// and after the record as the first argument of the handle method, which therefore receives
    /// (unit, command).
    /// </summary>
    private Transaction HandleInternal(IUnitOfWork unit, TransactionId transactionId, HandlerDescription description, ICommand command) =>
        RunTransaction(unit, transactionId, record => _core.InvokeHandler(description, unit, unit, record, unit, command));

    private Transaction ExecuteInternal(
        IUnitOfWork unit, TransactionId transactionId, Action<ICatalog, ExecutionScope, PlayerScope> action)
    {
        // The hooks before a command note for those after it how things stood, as the game's own handlers do. An action doesn't.
        unit.PlayerState.BeforeCommandHooks.End();
        return RunTransaction(unit, transactionId, record => _core.InvokeAction(unit, unit, record, action));
    }

    /// <summary>
    /// The id is new on each call, so a repeated request is not recognised: it generates a name
    /// again and stores another transaction.
    /// </summary>
    private Transaction HandleResetNameInternal(IUnitOfWork unit, IPlayerNameGenerator generator) => ExecuteInternal(
        unit,
        TransactionId.Generate(),
        (catalog, _, player) => player.Profile.Name = generator.Generate(unit.PlayerId, catalog));

    /// <summary>
    /// The purchase is stored with its transaction id before anything is granted. Whoever brings it again continues with that id, and what
    /// could not be granted stays on the list of <see cref="IUndeliveredPurchasesQuery"/>.
    /// </summary>
    private Transaction HandlePurchaseInternal(
        IUnitOfWork unit, HandlerDescription handler, IPurchase purchase, IReadonlyBundle extraPayload)
    {
        // Only a proposal. Say the first attempt stores the purchase with id A and its handler
        // fails; the second proposes B, TrySavePurchase returns false, A is loaded, and the grant
        // is tried again under A. Had A been completed, RunTransaction would return its stored
        // transaction.
        var transactionId = TransactionId.Generate();
        unit.Lifecycle.TrySavePurchase();
        if (!_playerPurchaseRepository.TrySavePurchase(unit, purchase, transactionId))
        {
            unit.Lifecycle.GetPurchaseTransaction();
            // A receipt that somebody else has brought before is refused, and no operator need hear of it.
            Refusal.Obey(() => transactionId = _playerPurchaseRepository.LoadPurchaseTransaction(unit, purchase.Id));
        }

        return RunTransaction(unit, transactionId, record =>
        {
            // Covers the handler alone. The rethrow makes RunTransaction stop before
            // SaveTransaction, so nothing of a half-finished grant is stored.
            try
            {
                _core.InvokeHandler(handler, unit, unit, record, unit, purchase, extraPayload);
            }
            catch (Exception error)
            {
                Log.Warn(
                    "Paid for, and not delivered "
                    + $"(player_id={unit.PlayerId},purchase_id={LogQuote.Of(purchase.Id.Value)},product_id={LogQuote.Of(purchase.ProductId.Value)}): "
                    + LogQuote.Of(error.Message));
                throw;
            }
        });
    }

    private Transaction HandleRefundInternal(IUnitOfWork unit, HandlerDescription handler, PurchaseId purchaseId, DateTime refundDate)
    {
        var purchase = _playerPurchaseRepository.GetPlayerPurchase(unit, purchaseId);
        // Checked before a refund id is stored, so a purchase without attributes leaves no refund
        // behind.
        var attributes = purchase.PurchaseTransactionAttributes.GetOrThrow(
            () => new NexarchException($"Purchase transaction not exist for purchase {purchaseId}"));
        var refund = new Refund(purchase, attributes, refundDate);
        var transactionId = purchase.RefundTransactionId.GetOr(() =>
        {
            var newId = TransactionId.Generate();
            unit.Lifecycle.SaveRefund();
            // Can be false although the purchase read above had no refund id, for example when
            // another call stored the refund in between. The id stored first then counts, and
            // newId is dropped.
            if (_playerPurchaseRepository.TrySaveRefund(unit, refund, newId)) return newId;

            unit.Lifecycle.GetRefundTransaction();
            return _playerPurchaseRepository.LoadRefundTransaction(unit, purchase.Id);
        });
        return RunTransaction(unit, transactionId, record => _core.InvokeHandler(handler, unit, unit, record, unit, refund));
    }

    private Transaction ExecuteBackgroundTaskInternal(IUnitOfWork unit, TransactionId transactionId, TaskId taskId)
    {
        // Filled by the check and read by the body; the body may rely on it because RunTransaction
        // calls the check first.
        Schedule.Task? task = null;
        return RunTransaction(
            unit,
            transactionId,
            record =>
            {
                _core.ProcessTask(unit, record, task!);
                // Cancelled in the same transaction as the task's effects, so both are stored
                // together or not at all.
                record.Schedule.Cancel(taskId);
            },
            invokesHandler: false,
            sendsNotifications: true,
            check: record =>
            {
                // Runs only after the lookup of processed transactions. A repeat with the same id
                // thus gets the stored transaction, though its task is already cancelled, and not
                // a TaskNotFoundException.
                task = record.Schedule.FindById(taskId).GetOrThrow(() => new TaskNotFoundException(taskId));
                if (!task.ExecuteInBackground) throw new NexarchException($"Task '{taskId}' is not background");
            });
    }

    /// <summary>
    /// The job's id doubles as transaction id, so the same job brought again for this player is not
    /// run twice.
    /// </summary>
    private Transaction ExecuteJobHandlerInternal(
        IUnitOfWork unit, JobId jobId, JobHandlerId handlerId, Option<JobParameter> parameter) => RunTransaction(
            unit,
            new TransactionId(jobId.Value),
            record =>
            {
                // With triggers off, RunTransaction applies no migrations itself; for this
                // built-in job they are the whole body.
                if (handlerId.Value == MigrationJobHandlerId) _core.ApplyMigrations(unit, record, newPlayer: false);
                else _core.ProcessJob(unit, record, handlerId, parameter);
            },
            triggers: false,
            sendsNotifications: true);

    private Transaction RegisterPushTokenInternal(IUnitOfWork unit, TransactionId transactionId, PushTokenId pushTokenId) => RunTransaction(
        unit, transactionId, record => record.PushTokenStorage.Register(pushTokenId), triggers: false, invokesHandler: false);

    private bool SendPushNotificationInternal(
        IUnitOfWork unit, PushNotificationDescriptionId descriptionId, IReadOnlyDictionary<string, string> payload)
    {
        // No transaction id is set or looked up here, so a repeated call sends the message again.
        var record = _core.GetPlayerData(unit);
        using (unit.ProcessStage(OperationStage.HandleCommand))
        {
            var description = unit.Catalog.PushNotificationMessages.GetOptional(descriptionId);
            Refusal.Obey(() => _ = description.GetOrThrow(
                () => new NexarchException($"Push notification description not found in catalog (id={descriptionId})")));
            unit.PushNotification.Send(description.Value.ToNotification(record.Profile, payload: payload));
            ProcessPushNotifications(unit);
        }

        if (unit.RegisteredEvents.Count > 0)
        {
            // A device turned out to be dead. Nothing is stored here, so the player in memory must not know it either.
            unit.PlayerState.DetachPlayer();
        }

        // The value carries no meaning: _core.Execute wants a result, and SendPushNotification
        // discards it.
        return true;
    }

    private void ProcessPushNotifications(IUnitOfWork unit)
    {
        if (unit.PushNotificationImplementation.HasPendingNotifications)
        {
            using var stage = unit.ProcessStage(OperationStage.SendPushNotifications);
            unit.Lifecycle.SendPushNotifications();
            unit.PushNotificationImplementation.ProcessNotifications(_pushNotificationService);
        }
    }

    /// <summary>The course of every change: once for each transaction id, on a player who is up to date, stored as a whole.</summary>
    private Transaction RunTransaction(
        IUnitOfWork unit,
        TransactionId transactionId,
        Action<PlayerData> body,
        bool triggers = true,
        bool invokesHandler = true,
        bool sendsNotifications = false,
        Action<PlayerData>? check = null)
    {
        // Must come first, because the lookup on the next line receives only the unit and takes
        // the id from there.
        unit.SetTransactionId(transactionId);
        if (TryGetAlreadyProcessedTransaction(unit).TryGetValue(out var processed)) return processed;

        var record = _core.GetPlayerData(unit);
        // Placed ahead of migrations and hooks, so a failing check ends the operation before they
        // touch the player.
        check?.Invoke(record);
        if (triggers)
        {
            _core.ApplyMigrations(unit, record, newPlayer: false);
            _core.ApplyBeforeTriggers(unit, record, newPlayer: false);
        }

        // Read before the body runs, so that SaveTransaction gets the version from ahead of the
        // command.
        var before = record.Version;
        using (unit.ProcessStage(OperationStage.HandleCommand))
        {
            if (invokesHandler) unit.Lifecycle.InvokeHandler();

            // Tasks and jobs are nobody's order.
            if (invokesHandler && triggers) Refusal.Obey(() => body(record));
            else body(record);
        }

        // Comes before the save, so what these triggers change belongs to the same transaction as
        // the command.
        if (triggers) _core.ApplyPostTriggers(unit, record);

        // Sending may register events, as when a device proves dead; done before the save, they
        // can still be stored with it.
        if (sendsNotifications) ProcessPushNotifications(unit);

        var transaction = _core.SaveTransaction(
            unit, before, (events, attributes) => DataToSave.CommandResult(record, events, attributes));
        unit.Lifecycle.Finish();
        return transaction;
    }

    private Option<Transaction> TryGetAlreadyProcessedTransaction(IUnitOfWork unit)
    {
        unit.Lifecycle.CheckAlreadyProcessedTransaction();
        var transaction = _core.PlayerDataRepository.FindAttachedTransaction(unit);
        transaction.Just(_ => unit.Lifecycle.AlreadyProcessedTransactionDetected());
        return transaction;
    }
}
