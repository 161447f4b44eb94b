using Nexarch.Domain.Analytics;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.PushNotification;
using Nexarch.Infrastructure;

namespace Nexarch.Sandbox;

/// <summary>What works on one player and may send push messages to them.</summary>
public interface IPlayerBoundContext
{
    PlayerId PlayerId { get; }

    IPushNotification PushNotification { get; }
}

/// <summary>What is stored as one transaction.</summary>
public interface ITransactionBoundContext
{
    TransactionId TransactionId { get; }

    /// <summary>Stored with the transaction and sent to the client.</summary>
    IMutableBundle TransactionAttributes { get; }
}

/// <summary>Given to the handlers of a player's commands and finished games.</summary>
public interface ICommandContext : IPlayerBoundContext, ICatalogBoundContext, ITimeBoundContext, ITransactionBoundContext;

/// <summary>Given to the handler that outfits a new player.</summary>
public interface ICreationContext : IPlayerBoundContext, ICatalogBoundContext, ITimeBoundContext, ITransactionBoundContext
{
    /// <summary>Reports what the new player starts with.</summary>
    IResourceMovementAnalyticsAction ResourceMovement { get; }
}

/// <summary>Given to the handler that runs when a player signs in.</summary>
public interface IAuthContext : IPlayerBoundContext, ICatalogBoundContext, ITimeBoundContext, ITransactionBoundContext;

/// <summary>Given to migrations of player data.</summary>
public interface IMigrationContext : IPlayerBoundContext, ICatalogBoundContext, ITimeBoundContext, ITransactionBoundContext;

/// <summary>Given to the handler of purchases.</summary>
public interface IPurchaseContext : IPlayerBoundContext, ICatalogBoundContext, ITimeBoundContext, ITransactionBoundContext;

/// <summary>Given to the handler of refunds.</summary>
public interface IRefundContext : IPlayerBoundContext, ICatalogBoundContext, ITimeBoundContext, ITransactionBoundContext;

/// <summary>Given to the handlers of a player's scheduled tasks.</summary>
public interface ITaskContext : ICatalogBoundContext, ITimeBoundContext, ITransactionBoundContext
{
    /// <summary>When the task was due, which can be long before it runs.</summary>
    DateTimeOffset ScheduledExecutionTime { get; }
}

/// <summary>Given to the handlers of jobs that run over many players.</summary>
public interface IJobContext : ICatalogBoundContext, ITimeBoundContext, ITransactionBoundContext;
