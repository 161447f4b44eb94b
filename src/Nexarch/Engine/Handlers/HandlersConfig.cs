/*
 * Describes handler classes through HandlerDescriptionFactory and stores the results in the
 * Handlers registry it was given, which the caller can go on using. Except for name generators,
 * the public methods pick a pair of functions, one to describe and one to store, and hand them to
 * the private Register. The generic constraints let the compiler check that a class implements the
 * right interface. A wrong shape or a duplicate is thrown straight to the caller.
 */
namespace Nexarch.Sandbox;

/// <summary>Registers handlers one by one; calls can be chained.</summary>
public sealed class HandlersConfig(ModelBindersCollection modelBinders, Handlers handlers)
{
    private readonly ModelBindersCollection _modelBinders = modelBinders;
    private readonly Handlers _handlers = handlers;

    public HandlersConfig RegisterCreationHandler<THandler>()
        where THandler : ICreationHandler =>
        Register<THandler, HandlerDescription>(
            HandlerDescriptionFactory.CreateCreationHandlerDescription, _handlers.RegisterCreationHandler);

    public HandlersConfig RegisterAuthenticationHandler<THandler>()
        where THandler : IAuthHandler =>
        Register<THandler, HandlerDescription>(
            HandlerDescriptionFactory.CreateAuthenticationHandlerDescription, _handlers.RegisterAuthenticationHandler);

    /// <summary>
    /// TCommand serves the compiler's check alone; the key comes from the parameter of Handle.
    /// Because ICommandHandler is contravariant, a handler of a base command also compiles here
    /// with a derived command class, yet it is registered under the base command.
    /// </summary>
    public HandlersConfig RegisterCommandHandler<THandler, TCommand>()
        where THandler : ICommandHandler<TCommand>
        where TCommand : ICommand =>
        Register<THandler, CommandHandlerDescription>(
            HandlerDescriptionFactory.CreateCommandHandlerDescription, _handlers.RegisterCommandHandler);

    public HandlersConfig RegisterTaskHandler<THandler>()
        where THandler : ITaskHandler =>
        Register<THandler, TaskHandlerDescription>(
            HandlerDescriptionFactory.CreateTaskHandlerDescription, _handlers.RegisterTaskHandler);

    public HandlersConfig RegisterJobHandler<THandler>()
        where THandler : IJobHandler =>
        Register<THandler, JobHandlerDescription>(
            HandlerDescriptionFactory.CreateJobHandlerDescription, _handlers.RegisterJobHandler);

    public HandlersConfig RegisterPurchaseHandler<THandler>()
        where THandler : IPurchaseHandler =>
        Register<THandler, PurchaseHandlerDescription>(
            HandlerDescriptionFactory.CreatePurchaseHandlerDescription, _handlers.RegisterPurchaseHandler);

    public HandlersConfig RegisterRefundHandler<THandler>()
        where THandler : IRefundHandler =>
        Register<THandler, RefundHandlerDescription>(
            HandlerDescriptionFactory.CreateRefundHandlerDescription, _handlers.RegisterRefundHandler);

    public HandlersConfig RegisterMigrationHandler<THandler>()
        where THandler : IMigrationHandler =>
        Register<THandler, MigrationDescription>(
            HandlerDescriptionFactory.CreateMigrationDescription, _handlers.RegisterMigrationHandler);

    /// <summary>
    /// TStatistics isn't passed on either: the factory reads the statistics type from the
    /// FinishedGame parameter of Handle.
    /// </summary>
    public HandlersConfig RegisterGameStatisticsHandler<THandler, TStatistics>()
        where THandler : IFinishedGameHandler<TStatistics>
        where TStatistics : class, IGameStatistics =>
        Register<THandler, FinishedGameHandlerDescription>(
            HandlerDescriptionFactory.CreateFinishedGameHandlerDescription, _handlers.RegisterGameStatisticsHandler);

    public HandlersConfig RegisterPlayerNameGenerator<THandler>()
        where THandler : IPlayerNameGenerator, new()
    {
        // No description is made. The generator is created once, here, and the registry keeps that
        // instance, so it can't ask for parts of a player or models in its constructor.
        _handlers.RegisterPlayerNameGenerator(new THandler());
        return this;
    }

    private HandlersConfig Register<THandler, TDescription>(
        Func<Type, ModelBindersCollection, TDescription> describe, Action<TDescription> register)
    {
        // The description is complete before the registry is touched, so a class that fails the
        // examination leaves nothing behind there.
        register(describe(typeof(THandler), _modelBinders));
        return this;
    }
}
