/*
 * Holds the handler descriptions by command type, task id, job id or match type, with single slots
 * for creation, sign-in, purchase and refund. Register methods fill it one entry at a time, and
 * AddFrom merges another registry under the same rules. A key or slot that is taken raises an
 * exception and keeps its first holder; only the default name generator gives way. The Get methods
 * throw when nothing is registered, while the search for a statistics type by name returns an
 * option. Nothing here locks, so filling has to be over before threads share the registry.
 */
using Nexarch.Common;
using Nexarch.Domain.Model.Schedule;

namespace Nexarch.Sandbox;

/// <summary>Everything that can run against a player. It is filled while the engine is set up, and only read afterwards.</summary>
public sealed class Handlers
{
    private readonly Dictionary<Type, HandlerDescription> _commandHandlers = [];
    private readonly Dictionary<TaskId, HandlerDescription> _taskHandlers = [];
    private readonly Dictionary<JobHandlerId, HandlerDescription> _jobHandlers = [];
    /// <summary>
    /// The key is the closed FinishedGame&lt;T&gt;, not T itself. The values are
    /// FinishedGameHandlerDescription objects, because AddGameStatisticsHandler is the one place
    /// that adds them, and the cast in AddFrom relies on that.
    /// </summary>
    private readonly Dictionary<Type, HandlerDescription> _gameStatisticsHandlers = [];
    /// <summary>
    /// Keyed by the type's short name, without its namespace, and case-sensitive. It is filled
    /// together with _gameStatisticsHandlers.
    /// </summary>
    private readonly Dictionary<string, Type> _gameStatisticsTypes = new(StringComparer.Ordinal);
    /// <summary>
    /// Kept sorted by number and free of duplicates by RegisterMigrationHandler.
    /// </summary>
    private readonly List<MigrationDescription> _migrationHandlers = [];
    private readonly List<string> _mistakes = [];
    private Option<HandlerDescription> _creationHandler;
    private Option<HandlerDescription> _authenticationHandler;
    private Option<HandlerDescription> _purchaseHandler;
    private Option<HandlerDescription> _refundHandler;

    public Option<HandlerDescription> CreationHandler => _creationHandler;

    /// <summary>
    /// Stays null until a generator is registered.
    /// </summary>
    public IPlayerNameGenerator? PlayerNameGenerator { get; private set; }

    public Option<HandlerDescription> AuthenticationHandler => _authenticationHandler;

    public IReadOnlyDictionary<Type, HandlerDescription> CommandHandlers => _commandHandlers;

    public IReadOnlyDictionary<TaskId, HandlerDescription> TaskHandlers => _taskHandlers;

    public IReadOnlyDictionary<JobHandlerId, HandlerDescription> JobHandlers => _jobHandlers;

    public Option<HandlerDescription> PurchaseHandler => _purchaseHandler;

    public Option<HandlerDescription> RefundHandler => _refundHandler;

    public IReadOnlyDictionary<Type, HandlerDescription> GameStatisticsHandlers => _gameStatisticsHandlers;

    /// <summary>In the order of their numbers.</summary>
    public IReadOnlyList<MigrationDescription> MigrationHandlers => _migrationHandlers;

    /// <summary>By the names under which game servers report them.</summary>
    public IReadOnlyDictionary<string, Type> GameStatisticsTypes => _gameStatisticsTypes;

    /// <summary>Classes that were meant to be handlers, and why they can't be.</summary>
    public IReadOnlyList<string> Mistakes => _mistakes;

    /// <summary>
    /// Copies the keys into a new collection at every read, so a result that a caller holds doesn't
    /// follow later registrations.
    /// </summary>
    public IReadOnlyCollection<TaskId> KnownTaskIds => [.. _taskHandlers.Keys];

    public void RegisterMistake(string mistake) => _mistakes.Add(mistake);

    public void RegisterCreationHandler(HandlerDescription description) => Occupy(ref _creationHandler, description, "Creation");

    public void RegisterAuthenticationHandler(HandlerDescription description) =>
        Occupy(ref _authenticationHandler, description, "Authentication");

    public void RegisterPurchaseHandler(HandlerDescription description) => Occupy(ref _purchaseHandler, description, "Purchase");

    public void RegisterRefundHandler(HandlerDescription description) => Occupy(ref _refundHandler, description, "Refund");

    /// <summary>Only the default one can be replaced.</summary>
    public void RegisterPlayerNameGenerator(IPlayerNameGenerator generator)
    {
        // The test is on the exact type: a subclass of the default generator already counts as a
        // custom one and can't be replaced. Order matters too, since registering the default after
        // a custom one throws.
        if (PlayerNameGenerator is { } registered && registered.GetType() != typeof(DefaultPlayerNameGenerator))
            throw new NexarchException($"Reset Name handler with type {registered.GetType().FullName} already registered");

        PlayerNameGenerator = generator;
    }

    public void RegisterCommandHandler(CommandHandlerDescription description) => Add(
        _commandHandlers,
        description.CommandType,
        description,
        $"Command handler for command with type {description.CommandType.Name} already registered.");

    public void RegisterTaskHandler(TaskHandlerDescription description) => Add(
        _taskHandlers, description.TaskId, description, $"Task handler for task with id '{description.TaskId}' already registered.");

    public void RegisterJobHandler(JobHandlerDescription description) => Add(
        _jobHandlers, description.HandlerId, description, $"Job handler with id '{description.HandlerId}' already registered.");

    public void RegisterGameStatisticsHandler(FinishedGameHandlerDescription description) => AddGameStatisticsHandler(
        description, $"Game statistics handler for game with type {description.GameType.Name} already registered.");

    public void RegisterMigrationHandler(MigrationDescription description)
    {
        var id = description.MigrationId;
        // Zero and negative numbers are refused, but gaps are not: 1, 2, 5 is accepted.
        if (id.Value < 1) throw new NexarchException($"Migration version should be greater then zero: {description.HandlerType.FullName}");

        if (_migrationHandlers.Exists(registered => registered.MigrationId == id))
        {
            throw new NexarchException(
                $"Migration with version {id.Value} already registered. "
                + $"Registered migration type is '{description.HandlerType.FullName}'");
        }

        _migrationHandlers.Add(description);
        // Migrations may be registered in any order: 3, 1, 2 ends as 1, 2, 3. List.Sort isn't
        // stable, which doesn't matter because equal numbers were refused above.
        _migrationHandlers.Sort((x, y) => x.MigrationId.CompareTo(y.MigrationId));
    }

    /// <summary>Takes over the handlers of another registry. What came before a failure stays.</summary>
    public void AddFrom(Handlers other)
    {
        _mistakes.AddRange(other.Mistakes);
        // The same check applies as in direct registration, so a slot that is filled on both sides
        // throws.
        other.CreationHandler.Just(RegisterCreationHandler);
        // A custom generator held here makes this throw even when the other registry brings only
        // the default one.
        if (other.PlayerNameGenerator is { } generator) RegisterPlayerNameGenerator(generator);

        other.AuthenticationHandler.Just(RegisterAuthenticationHandler);
        other.RefundHandler.Just(RegisterRefundHandler);
        foreach (var (type, description) in other.CommandHandlers)
        {
            Add(
                _commandHandlers,
                type,
                description,
                $"Command handler for command with type {type.FullName} already registered. {Incoming(description)}");
        }

        foreach (var (id, description) in other.TaskHandlers)
            Add(_taskHandlers, id, description, $"Task handler for task with id '{id}' already registered. {Incoming(description)}");

        foreach (var (id, description) in other.JobHandlers)
            Add(_jobHandlers, id, description, $"Job handler with id '{id}' already registered. {Incoming(description)}");

        foreach (var (type, description) in other.GameStatisticsHandlers)
        {
            // Going through the helper also fills _gameStatisticsTypes, so the name table of the
            // other registry needs no separate copy. The cast is needed because the dictionary
            // exposes the base type.
            AddGameStatisticsHandler(
                (FinishedGameHandlerDescription)description,
                $"Game results handler '{type.FullName}' already registered. {Incoming(description)}");
        }

        // Follows the rule of Occupy with a message of its own: the throw comes before the
        // assignment, so a purchase handler already held here stays.
        other.PurchaseHandler.Just(description => _purchaseHandler = _purchaseHandler.TryGetValue(out var registered)
            ? throw new NexarchException(
                $"Purchase handler already registered. Registered handler type is '{registered.HandlerType.FullName}'.")
            : Option.Some(description));
        foreach (var migration in other.MigrationHandlers) RegisterMigrationHandler(migration);
    }

    /// <summary>Subclasses of a command need handlers of their own.</summary>
    public HandlerDescription GetCommandHandlerDescription(Type commandType) => _commandHandlers.GetOptional(commandType)
        .GetOrThrow(() => new NexarchException($"Handler for command with type '{commandType.FullName}' was not found."));

    /// <summary>
    /// Takes the statistics type and builds the key from it: for DuelStats it looks up
    /// FinishedGame&lt;DuelStats&gt;.
    /// </summary>
    public HandlerDescription GetGameStatisticsHandlerDescription(Type statisticsType) =>
        _gameStatisticsHandlers.GetOptional(typeof(FinishedGame<>).MakeGenericType(statisticsType))
            .GetOrThrow(() => new NexarchException($"Handler for game statistics with type '{statisticsType.FullName}' was not found."));

    /// <summary>
    /// Expects the short class name in its exact letter case, without a namespace.
    /// </summary>
    public Option<Type> FindFinishedGameStatisticsTypeByName(string typeName) => _gameStatisticsTypes.GetOptional(typeName);

    private static string Incoming(HandlerDescription description) =>
        $"Registered handler type is '{description.HandlerType.FullName}'";

    /// <summary>
    /// The slot is passed by reference so that one method can serve all four. When it is taken, the
    /// exception comes before the assignment and the first description stays.
    /// </summary>
    private static void Occupy(ref Option<HandlerDescription> slot, HandlerDescription description, string kind) =>
        slot = slot.TryGetValue(out var registered)
            ? throw new NexarchException($"{kind} handler with type {registered.HandlerType.FullName} already registered")
            : Option.Some(description);

    private static void Add<TKey>(
        Dictionary<TKey, HandlerDescription> handlers, TKey key, HandlerDescription description, string duplicateMessage)
        where TKey : notnull
    {
        // TryAdd leaves an existing entry alone, so the first registration survives a duplicate.
        if (!handlers.TryAdd(key, description)) throw new NexarchException(duplicateMessage);
    }

    private void AddGameStatisticsHandler(FinishedGameHandlerDescription description, string duplicateMessage)
    {
        // Tested first so that a repeated match type raises the caller's message and not the
        // dictionary's own ArgumentException.
        if (_gameStatisticsHandlers.ContainsKey(description.GameType)) throw new NexarchException(duplicateMessage);

        // The name goes in before the handler. Two statistics types with the same short name, such
        // as Duel.Score and Race.Score, make this Add throw an ArgumentException while the handler
        // is not yet stored, so the two dictionaries stay in step.
        _gameStatisticsTypes.Add(description.GameStatisticsType.Name, description.GameStatisticsType);
        _gameStatisticsHandlers.Add(description.GameType, description);
    }
}
