using Nexarch.Domain.Analytics;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Domain.PushNotification;
using Nexarch.Sandbox;

namespace Nexarch.Infrastructure;

/// <summary>One operation on one player, from its begin to the save; it is also every context that handlers ask for.</summary>
public interface IUnitOfWork
    : IOperationContext, ICommandContext, ICreationContext, IAuthContext, IMigrationContext, IPurchaseContext, IRefundContext
{
    IPlayerSession Session { get; }

    PlayerState PlayerState { get; }

    IUnitOfWorkLifecycle Lifecycle { get; }

    AnalyticsImplementation Analytics { get; }

    PushNotificationImplementation PushNotificationImplementation { get; }

    UnitOfWorkData Data { get; }

    ITaskContext CreateTaskContext(DateTimeOffset scheduledExecutionTime);

    IJobContext CreateJobContext();

    void SetTransactionId(TransactionId id);

    void SetPlayerCreationResourceMovement(IResourceMovementAnalyticsAction action);
}

/// <summary>Makes the units of work; the program that hosts the backend supplies it.</summary>
public interface IUnitOfWorkFactory
{
    IUnitOfWork Create(
        PlayerState playerState,
        bool isBot,
        OperationSource operationSource,
        string operationDescription,
        ICatalog catalog,
        IReadOnlyCollection<TaskId> knownTaskIds,
        IComparer<CurrencySource> currencySourceWithdrawPriority);
}

/// <summary>Notes which steps an operation reached and when; its text form is what is logged of a slow or failed operation.</summary>
public interface IUnitOfWorkLifecycle
{
    TimeSpan ElapsedTime { get; }

    void Begin();

    void CheckAlreadyProcessedTransaction();

    void AlreadyProcessedTransactionDetected();

    void CheckAlreadyProcessedGame();

    void AlreadyProcessedGameDetected();

    void GameDoesNotRegisteredYet();

    void LoadPlayerGameResult();

    void TrySavePurchase();

    void GetPurchaseTransaction();

    void LoadPlayerData();

    void ResolveExperiments();

    void ProcessTasks();

    void BeforeCommandExecuteHook();

    void AfterCommandExecuteHook();

    void PreInitPlayer();

    void InvokeHandler();

    void UpdateLastUsedCatalog();

    void SavePlayerData();

    void OptimisticLockFailed();

    void ProtectPlayerPersonalData();

    void ReplacePlayerData();

    void Finish();

    void SendAnalytics();

    void SendPushNotifications();

    void ProcessMigrations();

    void End();

    void SaveRefund();

    void GetPurchase();

    void GetRefundTransaction();
}
