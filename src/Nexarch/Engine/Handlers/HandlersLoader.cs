/*
 * Scans an assembly by reflection and returns a new Handlers registry. It works in two phases:
 * Find goes through the types for one kind of handler after another and describes those that
 * qualify, and then all descriptions are registered. An exception while a class is described
 * becomes a log entry and a mistake, and the scan goes on. An exception outside that step, such as
 * a duplicate on registration or a name generator that can't be created, ends the load without a
 * result.
 */
using System.Reflection;
using Nexarch.Common.Logging;

namespace Nexarch.Sandbox;

/// <summary>Finds all handler classes of an assembly, which is how a game plugs into the engine.</summary>
public static class HandlersLoader
{
    private static readonly ILog Log = LastingLog.Of(typeof(HandlersLoader));

    public static Handlers LoadFromAssemblyWithType<T>(ModelBindersCollection? modelBinders) => LoadFrom(typeof(T).Assembly, modelBinders);

    /// <summary>
    /// A class that looks like a handler but can't be one is logged, left out and named in <see cref="Handlers.Mistakes"/>.
    /// </summary>
    public static Handlers LoadFrom(Assembly module, ModelBindersCollection? modelBinders)
    {
        // The factories keep a reference to this collection, so all handlers of one load share it.
        modelBinders ??= new ModelBindersCollection();
        Log.Info($"Start load command handlers from assembly: {module.FullName}");
        Log.Debug($"Get types from assembly: {module.FullName}");
        // Non-public and nested types are included. GetTypes throws a ReflectionTypeLoadException
        // when a type can't be loaded, and nothing here catches it.
        var types = module.GetTypes();
        Log.Debug($"{types.Length} types was found.");

        var mistakes = new List<string>();
        const string Failed = "potentially can be a handler but error has occured.";
        const string FailedGeneric = "potential can be a handler but error was occured.";
        var creation = Find(
            "creation handlers", "handler", Plain<ICreationHandler>, HandlerDescriptionFactory.CreateCreationHandlerDescription, Failed);
        var authentication = Find(
            "authentication handlers",
            "handler",
            Plain<IAuthHandler>,
            HandlerDescriptionFactory.CreateAuthenticationHandlerDescription,
            Failed);
        // Generators are made here instead of being described, and need a public constructor
        // without parameters. ToList creates them once; a lazy query would create new ones for the
        // count and again for the registration.
        var nameGenerators = types
            .Where(type => !type.IsInterface && typeof(IPlayerNameGenerator).IsAssignableFrom(type))
            .Select(type => (IPlayerNameGenerator)Activator.CreateInstance(type)!)
            .ToList();
        Finish("player name generators", "handler", nameGenerators.Count);
        var commands = Find(
            "command handlers",
            "handler",
            type => Generic(type, typeof(ICommandHandler<>)),
            HandlerDescriptionFactory.CreateCommandHandlerDescription,
            FailedGeneric);
        var tasks = Find(
            "task handlers", "handler", Plain<ITaskHandler>, HandlerDescriptionFactory.CreateTaskHandlerDescription, Failed);
        var jobs = Find("job handlers", "handler", Plain<IJobHandler>, HandlerDescriptionFactory.CreateJobHandlerDescription, Failed);
        var games = Find(
            "game statistics handlers",
            "handlers",
            type => Generic(type, typeof(IFinishedGameHandler<>)),
            HandlerDescriptionFactory.CreateFinishedGameHandlerDescription,
            FailedGeneric);
        var purchases = Find(
            "purchase handlers", "handler", Plain<IPurchaseHandler>, HandlerDescriptionFactory.CreatePurchaseHandlerDescription, Failed);
        var refunds = Find(
            "refund handlers", "handler", Plain<IRefundHandler>, HandlerDescriptionFactory.CreateRefundHandlerDescription, Failed);
        var migrations = Find(
            "migrations", "migrations", Plain<IMigrationHandler>, HandlerDescriptionFactory.CreateMigrationDescription, Failed);

        var handlers = new Handlers();
        // The searches are all done by now, so the list of mistakes is complete.
        mistakes.ForEach(handlers.RegisterMistake);
        // Limits on number show here, not in Find: two creation handlers in one assembly are both
        // described, and the second one throws when it is registered.
        creation.ForEach(handlers.RegisterCreationHandler);
        nameGenerators.ForEach(handlers.RegisterPlayerNameGenerator);
        authentication.ForEach(handlers.RegisterAuthenticationHandler);
        // The order in which the types were found doesn't matter, since the registry sorts
        // migrations by number.
        migrations.ForEach(handlers.RegisterMigrationHandler);
        commands.ForEach(handlers.RegisterCommandHandler);
        tasks.ForEach(handlers.RegisterTaskHandler);
        jobs.ForEach(handlers.RegisterJobHandler);
        games.ForEach(handlers.RegisterGameStatisticsHandler);
        purchases.ForEach(handlers.RegisterPurchaseHandler);
        refunds.ForEach(handlers.RegisterRefundHandler);
        return handlers;

        List<TDescription> Find<TDescription>(
            string kind, string noun, Func<Type, bool> qualifies, Func<Type, ModelBindersCollection, TDescription> describe, string failed)
        {
            var found = new List<TDescription>();
            // IsAbstract is also true for interfaces and static classes, so they drop out here. A
            // class that implements two handler interfaces, such as ITaskHandler and IJobHandler,
            // is found by both searches.
            foreach (var type in types.Where(type => !type.IsAbstract && qualifies(type)))
            {
                try
                {
                    found.Add(describe(type, modelBinders));
                }
                catch (Exception error)
                {
                    Log.Error($"Type {type.FullName} {failed}", error);
                    // Goes to the local list because the registry is created only after the
                    // searches.
                    mistakes.Add($"{type.FullName}: {error.Message}");
                }
            }

            // Counts the descriptions that succeeded: three candidates with one mistake are logged
            // as 2.
            Finish(kind, noun, found.Count);
            return found;
        }

        void Finish(string kind, string noun, int count) =>
            Log.Info($"Finish load {kind} from assembly '{module.FullName}'. {count} {noun} was found.");
    }

    /// <summary>
    /// A private nested class is passed over silently, without a log entry or a mistake.
    /// </summary>
    private static bool Plain<THandler>(Type type) => !type.IsNestedPrivate && typeof(THandler).IsAssignableFrom(type);

    /// <summary>
    /// Compares generic definitions, so a class that implements ICommandHandler&lt;BuyItem&gt;
    /// matches ICommandHandler&lt;&gt;. GetInterfaces also lists what base classes implement, so an
    /// inherited interface is enough.
    /// </summary>
    private static bool Generic(Type type, Type handlerType) =>
        type.GetInterfaces().Any(candidate => candidate.IsGenericType && candidate.GetGenericTypeDefinition() == handlerType);
}
