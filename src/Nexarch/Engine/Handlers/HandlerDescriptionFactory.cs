/*
 * Turns a handler class into a description: a delegate that makes an instance, and the method to
 * call on it. Each public method first has CreateFactory check the constructor and resolve its
 * parameters, then picks the Handle method and, for commands, matches, tasks, jobs and migrations,
 * the key to register it under. HandleOf serves the plain interfaces, while FindHandleMethod
 * searches the classes that implement a generic one. Reflection over the class is thus done up
 * front; the delegate later fills the arguments, invokes the constructor and initialises the
 * handler.
 */
using System.Reflection;
using Nexarch.Common;
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Migrations;
using Nexarch.Domain.Model.Profiles;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Domain.PushNotification;
using Nexarch.Infrastructure;
using Nexarch.Persistence;

namespace Nexarch.Sandbox;

/// <summary>Examines handler classes once, when they are registered: whatever is wrong with their shape shows then.</summary>
public static class HandlerDescriptionFactory
{
    /// <summary>
    /// The lookup is by exact parameter type, so a constructor gets a part of the player by
    /// declaring the interface itself, such as IWallet, and not a class that implements it. Five
    /// entries read from the player and the last two from the unit of work, which is why the
    /// functions take both and ignore one.
    /// </summary>
    private static readonly Dictionary<Type, Func<IUnitOfWork, PlayerData, object>> PlayerParts = new()
    {
        [typeof(IProfile)] = (_, player) => player.Profile,
        [typeof(IWallet)] = (_, player) => player.Wallet,
        [typeof(IInventory)] = (_, player) => player.Inventory,
        [typeof(IExperiments)] = (_, player) => player.Experiments,
        [typeof(ISchedule)] = (_, player) => player.Schedule,
        [typeof(IAnalytics)] = (unit, _) => unit.Analytics,
        [typeof(IPushNotification)] = (unit, _) => unit.PushNotification,
    };

    public static HandlerDescription CreateCreationHandlerDescription(Type handlerType, ModelBindersCollection modelBinders)
    {
        var factory = CreateFactory(handlerType, modelBinders);
        return new HandlerDescription(handlerType, HandleOf<ICreationHandler>(handlerType), factory);
    }

    public static HandlerDescription CreateAuthenticationHandlerDescription(Type handlerType, ModelBindersCollection modelBinders)
    {
        var factory = CreateFactory(handlerType, modelBinders);
        return new HandlerDescription(handlerType, HandleOf<IAuthHandler>(handlerType), factory);
    }

    public static CommandHandlerDescription CreateCommandHandlerDescription(Type handlerType, ModelBindersCollection modelBinders)
    {
        var factory = CreateFactory(handlerType, modelBinders);
        var method = FindHandleMethod(handlerType, typeof(void), typeof(ICommand).IsAssignableFrom);
        // The key is read from the second parameter of the method that was found. For
        // Handle(ICommandContext, BuyItem) it is BuyItem.
        return new CommandHandlerDescription(handlerType, method, factory, method.GetParameters()[1].ParameterType);
    }

    public static FinishedGameHandlerDescription CreateFinishedGameHandlerDescription(Type handlerType, ModelBindersCollection modelBinders)
    {
        var factory = CreateFactory(handlerType, modelBinders);
        // The second parameter has to be FinishedGame<> closed over some type. A subclass of it
        // has a different generic definition, or none, and doesn't match.
        var method = FindHandleMethod(
            handlerType,
            typeof(PlayerGameResultScoreline),
            type => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(FinishedGame<>));
        // A parameter of type FinishedGame<DuelStats> gives that same type as the game type and
        // DuelStats as the statistics type. The registry needs both: the first is the handler's
        // key, the second is found by its name.
        var gameType = method.GetParameters()[1].ParameterType;
        return new FinishedGameHandlerDescription(handlerType, method, factory, gameType, gameType.GetGenericArguments()[0]);
    }

    public static TaskHandlerDescription CreateTaskHandlerDescription(Type handlerType, ModelBindersCollection modelBinders)
    {
        var factory = CreateFactory(handlerType, modelBinders);
        var method = HandleOf<ITaskHandler>(handlerType);
        // The search for the attribute includes base classes, so a subclass without one of its own
        // takes the id of its parent, and registering both then ends in a duplicate. The same
        // holds for the job and migration attributes below.
        var attribute = handlerType.GetCustomAttribute<TaskHandlerAttribute>() ?? throw new NexarchException(
            $"Task handler '{handlerType.Name}' doesn't have 'TaskHandlerAttribute' attribute");
        return new TaskHandlerDescription(handlerType, method, factory, TaskId.ValueOf(attribute.Id));
    }

    public static JobHandlerDescription CreateJobHandlerDescription(Type handlerType, ModelBindersCollection modelBinders)
    {
        var factory = CreateFactory(handlerType, modelBinders);
        var method = HandleOf<IJobHandler>(handlerType);
        var attribute = handlerType.GetCustomAttribute<JobHandlerAttribute>() ?? throw new NexarchException(
            $"Job handler '{handlerType.Name}' doesn't have JobHandlerAttribute attribute");
        return new JobHandlerDescription(handlerType, method, factory, new JobHandlerId(attribute.HandlerId));
    }

    public static MigrationDescription CreateMigrationDescription(Type handlerType, ModelBindersCollection modelBinders)
    {
        var factory = CreateFactory(handlerType, modelBinders);
        var method = HandleOf<IMigrationHandler>(handlerType);
        var attribute = handlerType.GetCustomAttribute<MigrationAttribute>() ?? throw new NexarchException(
            $"Migration handler '{handlerType.Name}' doesn't have 'MigrationAttribute' attribute");
        // No range check is made in this method; Handlers.RegisterMigrationHandler refuses a value
        // below 1 when the description is registered.
        return new MigrationDescription(handlerType, method, factory, MigrationId.ValueOf(attribute.Version));
    }

    public static PurchaseHandlerDescription CreatePurchaseHandlerDescription(Type handlerType, ModelBindersCollection modelBinders)
    {
        var factory = CreateFactory(handlerType, modelBinders);
        return new PurchaseHandlerDescription(handlerType, HandleOf<IPurchaseHandler>(handlerType), factory);
    }

    public static RefundHandlerDescription CreateRefundHandlerDescription(Type handlerType, ModelBindersCollection modelBinders)
    {
        var factory = CreateFactory(handlerType, modelBinders);
        return new RefundHandlerDescription(handlerType, HandleOf<IRefundHandler>(handlerType), factory);
    }

    private static HandlerFactory CreateFactory(Type handlerType, ModelBindersCollection modelBinders)
    {
        Ensure.NotNull(handlerType, nameof(handlerType));
        var constructor = FindConstructor(handlerType);
        // HandlerRequirements copies the sequence into a list, so CreateRequirement runs for each
        // parameter right now. A parameter that nothing can supply therefore throws while the
        // handler is described, not during the first operation.
        var requirements = new HandlerRequirements(constructor.GetParameters().Select(CreateRequirement));
        // The delegate captures the constructor, the requirements and the binders, and can be
        // called repeatedly. What belongs to one operation comes in through its parameters, and
        // each call gives a new handler.
        return (unit, catalogContext, timeContext, player) =>
        {
            // One scope serves the whole call: the models bound for the constructor and
            // InitHandler below get the same one.
            var scope = player.CreateScope();
            var arguments = new object[requirements.Count];
            foreach (var (position, bind) in requirements.Entries)
            {
                // Left holds a function for a part of the player or the unit, Right one for a
                // model bound from the catalog. The index is the parameter's zero-based position,
                // so for a constructor (IWallet, IProfile) the wallet goes to 0 and the profile to
                // 1.
                arguments[position] = bind.IsLeft
                    ? bind.LeftValue(unit, player)
                    : bind.RightValue(new ModelBindingContext(catalogContext.Catalog, scope));
            }

            // Without DoNotWrapExceptions, an exception from the constructor would arrive inside a
            // TargetInvocationException; with it, callers see the handler's own exception.
            // InitHandler needs the finished object, so a constructor can't rely on anything that
            // is set up there.
            var handler = constructor.Invoke(BindingFlags.DoNotWrapExceptions, null, arguments, null);
            HandlerUtils.InitHandler(
                handler,
                unit.PlayerState,
                modelBinders,
                catalogContext.Catalog,
                new ExecutionScope(timeContext.CreatedAt, unit.Data),
                scope,
                unit.Analytics);
            return handler;
        };

        HandlerRequirementEntry CreateRequirement(ParameterInfo parameter)
        {
            var type = parameter.ParameterType;
            // PlayerParts is asked first, so a model binder configured for one of its interfaces
            // would not be used.
            return new HandlerRequirementEntry(
                parameter.Position,
                PlayerParts.TryGetValue(type, out var part) ? part
                : modelBinders.TryGetBindFunction(type, out var model) ? model
                : throw new NexarchException(
                    $"Unexpected argument type {type.Name} in command handler {handlerType.Name} constructor. Argument can be IProfile, "
                    + "IWallet, IInventory, IPushNotification or model binder should be configured."));
        }
    }

    private static ConstructorInfo FindConstructor(Type handlerType)
    {
        const string Rule = "Handler should have only one constructor that should be public, but ";
        // Non-public constructors are fetched so that they count: a class with one public and one
        // private constructor has two and is refused. The Instance flag leaves static constructors
        // out. A non-abstract class that declares none passes, because C# gives it a public one
        // without parameters.
        return handlerType.GetConstructors(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic) switch
        {
            [] => throw new NexarchException($"{Rule}nothing was found (handler_type={handlerType.FullName}"),
            [{ IsPublic: true } constructor] => constructor,
            [_] => throw new NexarchException(
                $"Handler constructor should be public, but private constructor was found (handler_type={handlerType.FullName}"),
            { Length: var count } => throw new NexarchException($"{Rule}{count} was found (handler_type={handlerType.FullName}"),
        };
    }

    /// <summary>Finds an explicit implementation too, which may be private to a base class.</summary>
    private static MethodInfo FindHandleMethod(Type handlerType, Type returnType, Func<Type, bool> isArgument)
    {
        const string Rule =
            "Command handler should have only one Handle method with ICommandContext -> TCommand: ICommand -> Void signature";
        var methods = new List<MethodInfo>();
        // GetMethods doesn't return the private methods of base classes, and an explicit interface
        // implementation is private. So each level of the hierarchy is asked for the methods it
        // declares itself, from the class up to object.
        for (var type = handlerType; type is not null; type = type.BaseType)
        {
            // An explicit implementation has a name like
            // Game.ICommandHandler<Game.BuyItem>.Handle, hence the test of the ending. The return
            // type and the context type have to match exactly, while the caller's isArgument
            // decides on the second parameter.
            methods.AddRange(type
                .GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                .Where(method => method.Name is "Handle" || method.Name.EndsWith(".Handle", StringComparison.Ordinal))
                .Where(method => method.ReturnType == returnType
                    && method.GetParameters() is [var context, var argument]
                    && context.ParameterType == typeof(ICommandContext)
                    && isArgument(argument.ParameterType)));
        }

        // An override and the virtual method it replaces share a base definition and count as one;
        // the most derived one is kept because it was added first. Separate Handle methods, for
        // instance for two commands in one class, stay two and are refused.
        return methods.DistinctBy(method => method.GetBaseDefinition()).ToList() switch
        {
            [] => throw new NexarchException($"{Rule} (command_handler_type={handlerType.FullName}"),
            [var method] => method,
            { Count: var count } => throw new NexarchException(
                $"{Rule} but {count} was found (command_handler_type={handlerType.FullName}"),
        };
    }

    /// <summary>
    /// Returns the method of the interface, not of the class. Invoking it on an instance dispatches
    /// to the implementation, even an explicit or inherited one, so the class needn't be searched.
    /// THandler has to declare exactly one method named Handle itself.
    /// </summary>
    private static MethodInfo HandleOf<THandler>(Type handlerType)
    {
        var type = typeof(THandler);
        Ensure.That(type.IsInterface, $"{type} is not an interface type");
        Ensure.That(type.IsAssignableFrom(handlerType), $"{type.Name} is not implemented by {handlerType.Name}");
        return type.GetMethod("Handle")!;
    }
}
