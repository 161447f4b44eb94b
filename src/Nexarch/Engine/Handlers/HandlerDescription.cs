using System.Reflection;
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Migrations;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Infrastructure;
using Nexarch.Persistence;

namespace Nexarch.Sandbox;

/// <summary>Makes a handler for one call.</summary>
public delegate object HandlerFactory(
    IUnitOfWork unit, ICatalogBoundContext catalogContext, ITimeBoundContext timeContext, PlayerData player);

/// <summary>A handler class: how to make an instance, and which method to call.</summary>
public class HandlerDescription(Type handlerType, MethodInfo handleMethod, HandlerFactory factory)
{
    public Type HandlerType { get; } = handlerType;

    public MethodInfo HandleMethod { get; } = handleMethod;

    public HandlerFactory Factory { get; } = factory;
}

/// <summary>A handler of the commands of one type.</summary>
public sealed class CommandHandlerDescription(Type handlerType, MethodInfo handleMethod, HandlerFactory factory, Type commandType)
    : HandlerDescription(handlerType, handleMethod, factory)
{
    public Type CommandType { get; } = commandType;
}

/// <summary>A handler of one scheduled task.</summary>
public sealed class TaskHandlerDescription(Type handlerType, MethodInfo handleMethod, HandlerFactory factory, TaskId taskId)
    : HandlerDescription(handlerType, handleMethod, factory)
{
    public TaskId TaskId { get; } = taskId;
}

/// <summary>A handler of one kind of job.</summary>
public sealed class JobHandlerDescription(Type handlerType, MethodInfo handleMethod, HandlerFactory factory, JobHandlerId handlerId)
    : HandlerDescription(handlerType, handleMethod, factory)
{
    public JobHandlerId HandlerId { get; } = handlerId;
}

/// <summary>A handler of finished matches with one type of statistics.</summary>
public sealed class FinishedGameHandlerDescription(
    Type handlerType, MethodInfo handleMethod, HandlerFactory factory, Type gameType, Type gameStatisticsType)
    : HandlerDescription(handlerType, handleMethod, factory)
{
    /// <summary><see cref="FinishedGame{T}"/> of the statistics type.</summary>
    public Type GameType { get; } = gameType;

    public Type GameStatisticsType { get; } = gameStatisticsType;
}

/// <summary>One migration of player data.</summary>
public sealed class MigrationDescription(Type handlerType, MethodInfo handleMethod, HandlerFactory factory, MigrationId migrationId)
    : HandlerDescription(handlerType, handleMethod, factory)
{
    public MigrationId MigrationId { get; } = migrationId;
}

public sealed class PurchaseHandlerDescription(Type handlerType, MethodInfo handleMethod, HandlerFactory factory)
    : HandlerDescription(handlerType, handleMethod, factory);

public sealed class RefundHandlerDescription(Type handlerType, MethodInfo handleMethod, HandlerFactory factory)
    : HandlerDescription(handlerType, handleMethod, factory);

/// <summary>Where the arguments of a handler's constructor come from, in the order of its parameters.</summary>
public sealed class HandlerRequirements(IEnumerable<HandlerRequirementEntry> entries)
{
    private readonly List<HandlerRequirementEntry> _entries = [.. entries];

    public IReadOnlyList<HandlerRequirementEntry> Entries => _entries;

    public int Count => _entries.Count;
}

/// <summary>One argument: a part of the player or of the operation, or a model of the game.</summary>
public sealed record HandlerRequirementEntry(
    int ArgumentOrder, Either<Func<IUnitOfWork, PlayerData, object>, Func<ModelBindingContext, object>> Bind);
