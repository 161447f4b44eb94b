using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Protocol;

namespace Nexarch.Sandbox;

// A game implements these. The engine finds the classes, makes a new instance for every operation, hands its constructor the parts of
// the player that it asks for, and calls it once.

/// <summary>Carries out one kind of command.</summary>
public interface ICommandHandler<in TCommand>
    where TCommand : ICommand
{
    void Handle(ICommandContext context, TCommand command);
}

/// <summary>Turns the statistics of a finished match into rewards for one player; the result line is stored and shown.</summary>
public interface IFinishedGameHandler<T>
    where T : class, IGameStatistics
{
    PlayerGameResultScoreline Handle(ICommandContext context, FinishedGame<T> game);
}

/// <summary>Outfits a new player.</summary>
public interface ICreationHandler
{
    void Handle(ICreationContext context, IReadonlyBundle parameters);
}

/// <summary>Runs when a player signs in.</summary>
public interface IAuthHandler
{
    void Handle(IAuthContext context, IReadonlyBundle parameters);
}

/// <summary>Runs a scheduled task of a player; a <see cref="TaskHandlerAttribute"/> names it.</summary>
public interface ITaskHandler
{
    void Handle(ITaskContext context, IReadonlyBundle parameters);
}

/// <summary>Runs one player's share of a job; a <see cref="JobHandlerAttribute"/> names it.</summary>
public interface IJobHandler
{
    void Handle(IJobContext context, Option<JobParameter> parameter);
}

/// <summary>Brings older player data up to date; a <see cref="MigrationAttribute"/> numbers it.</summary>
public interface IMigrationHandler
{
    void Handle(IMigrationContext context);
}

/// <summary>Grants what was bought in a store.</summary>
public interface IPurchaseHandler
{
    void Handle(IPurchaseContext context, IPurchase purchase, IReadonlyBundle extraPayload);
}

/// <summary>Takes back what a purchase granted.</summary>
public interface IRefundHandler
{
    void Handle(IRefundContext context, IRefund refund);
}

/// <summary>Names new players, and players whose name was taken away.</summary>
public interface IPlayerNameGenerator
{
    string Generate(PlayerId playerId, ICatalog catalog);
}
