/*
 * Gathers in memory what one operation on one player produces while it runs. The factory reads the
 * clock once and builds the unit around the player's state and a catalog. Handlers' events are
 * stamped with the current stage and also noted in the player's state. Task and job contexts are
 * narrow views that read from the unit. The transaction id and the resource movement have to be
 * set before they are read.
 */
using Nexarch.Common;
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Domain.PushNotification;
using Nexarch.Infrastructure.Events;
using Nexarch.Infrastructure.Time;
using Nexarch.Sandbox;

namespace Nexarch.Infrastructure;

/// <summary>Makes units of work that live in memory; only storage makes something last.</summary>
public sealed class UnitOfWorkFactory(ITimeFactory time) : IUnitOfWorkFactory
{
    /// <summary>
    /// The description for the lifecycle carries the player id and the source, so its timing line
    /// can be told from those of other operations.
    /// </summary>
    public IUnitOfWork Create(
        PlayerState playerState,
        bool isBot,
        OperationSource operationSource,
        string operationDescription,
        ICatalog catalog,
        IReadOnlyCollection<TaskId> knownTaskIds,
        IComparer<CurrencySource> currencySourceWithdrawPriority) => new UnitOfWork(playerState, catalog, time.UtcNow)
        {
            IsBot = isBot,
            OperationSource = operationSource,
            OperationDescription = operationDescription,
            KnownTaskIds = knownTaskIds,
            CurrencySourceWithdrawPriority = currencySourceWithdrawPriority,
            Lifecycle = new UnitOfWorkLifecycle($"{operationDescription} (player_id={playerState.PlayerId},source={operationSource})"),
        };
}

/// <summary>
/// The player's state is passed in and outlives nothing here by itself, while the events, data,
/// attributes and analytics are made anew for each unit.
/// </summary>
internal sealed class UnitOfWork(PlayerState playerState, ICatalog catalog, DateTime createdAt) : IUnitOfWork
{
    private readonly List<EventEnvelope> _events = [];
    private readonly DetachedBundle _transactionAttributes = new();
    private TransactionId? _transactionId;
    private IResourceMovementAnalyticsAction? _resourceMovement;
    /// <summary>
    /// Holds the enum's default value until ProcessStage is first called.
    /// </summary>
    private OperationStage _stage;

    public required bool IsBot { get; init; }

    public required OperationSource OperationSource { get; init; }

    public required string OperationDescription { get; init; }

    public required IReadOnlyCollection<TaskId> KnownTaskIds { get; init; }

    public required IComparer<CurrencySource> CurrencySourceWithdrawPriority { get; init; }

    public required IUnitOfWorkLifecycle Lifecycle { get; init; }

    public PlayerState PlayerState => playerState;

    public IPlayerSession Session => playerState.Session;

    public PlayerId PlayerId => playerState.PlayerId;

    public ICatalog Catalog => catalog;

    public DateTime CreatedAt => createdAt;

    public AnalyticsImplementation Analytics { get; } = new(playerState.PlayerId, playerState, catalog);

    public PushNotificationImplementation PushNotificationImplementation { get; } = new(playerState);

    public IPushNotification PushNotification => PushNotificationImplementation;

    public UnitOfWorkData Data { get; } = new();

    public IReadOnlyCollection<EventEnvelope> RegisteredEvents => _events;

    /// <summary>
    /// An operation without a transaction throws here instead of handing out null, so read it only
    /// after SetTransactionId.
    /// </summary>
    public TransactionId TransactionId =>
        _transactionId ?? throw new NexarchException($"'{OperationDescription}' has no transaction.");

    public IMutableBundle TransactionAttributes => _transactionAttributes;

    public IResourceMovementAnalyticsAction ResourceMovement =>
        _resourceMovement ?? throw new NexarchException("Only the creation of a player has a resource movement of its own.");

    /// <summary>
    /// A later call replaces the earlier id.
    /// </summary>
    public void SetTransactionId(TransactionId id) => _transactionId = id;

    public void SetPlayerCreationResourceMovement(IResourceMovementAnalyticsAction action) => _resourceMovement = action;

    public ITaskContext CreateTaskContext(DateTimeOffset scheduledExecutionTime) => new TaskContext(this, scheduledExecutionTime);

    public IJobContext CreateJobContext() => new JobContext(this);

    public void RegisterEvent(EventPath path, IEvent @event)
    {
        // The stage is copied into the envelope now, so a later change of stage does not touch
        // events already registered.
        _events.Add(new EventEnvelope(_stage, path, @event));
        playerState.Note(@event);
    }

    /// <summary>Stages can be nested: when one ends, the one around it goes on.</summary>
    public IDisposable ProcessStage(OperationStage stage)
    {
        // The current stage must be captured before it is overwritten. With A current,
        // ProcessStage(B) remembers A and sets B; events then carry B until the returned object is
        // disposed, which brings A back.
        var outer = new OpenStage(this, _stage);
        _stage = stage;
        return outer;
    }

    private sealed class OpenStage(UnitOfWork unit, OperationStage outer) : IDisposable
    {
        /// <summary>
        /// Restores the remembered stage without looking at the current one, so nested stages must
        /// be disposed innermost first. If B is opened in A and C in B, disposing B's and then C's
        /// would leave B current.
        /// </summary>
        public void Dispose() => unit._stage = outer;
    }

    /// <summary>
    /// Values are read from the unit at each access, so a context may be made before the
    /// transaction id is set, though reading the id too early still throws.
    /// </summary>
    private class JobContext(UnitOfWork unit) : IJobContext
    {
        public ICatalog Catalog => unit.Catalog;

        public DateTime CreatedAt => unit.CreatedAt;

        public TransactionId TransactionId => unit.TransactionId;

        public IMutableBundle TransactionAttributes => unit.TransactionAttributes;
    }

    /// <summary>
    /// Keeps the moment the task was due apart from CreatedAt, which is when the unit was made.
    /// </summary>
    private sealed class TaskContext(UnitOfWork unit, DateTimeOffset scheduledExecutionTime) : JobContext(unit), ITaskContext
    {
        public DateTimeOffset ScheduledExecutionTime => scheduledExecutionTime;
    }
}
