/*
 * Checks how handlers are described, loaded and registered, and that a faulty one is refused at
 * that moment with a message that names the fault. The first tests pass the private handler types
 * at the bottom to HandlerDescriptionFactory. Later tests load the handlers of the TestGame
 * assembly or fill a Handlers registry by hand, then try a second registration. Binders added in
 * one test do not reach another, because xUnit builds a new instance of the class, and so a new
 * _binders, for each test case.
 */
using System.Security;
using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Sandbox;
using Nexarch.TestGame;

namespace Nexarch.Tests.Engines;

/// <summary>Whatever is wrong with a handler shows when it is registered, not when a player needs it.</summary>
public class HandlerTests
{
    private readonly ModelBindersCollection _binders = new();

    /// <summary>
    /// Each message is a fragment, since Assert.Contains looks for it anywhere in the text.
    /// TwoCommands and Answering both fail on the Handle signature, but only the first message
    /// holds a count: two matches give "but 2 was found", none gives no number.
    /// </summary>
    [Theory]
    [InlineData(typeof(TwoConstructors), "public, but 2 was found (handler_type=Nexarch.Tests.Engines.HandlerTests+TwoConstructors")]
    [InlineData(typeof(PrivateConstructor), "Handler constructor should be public, but private constructor was found")]
    [InlineData(typeof(UnknownArgument), "Unexpected argument type String in command handler UnknownArgument constructor.")]
    [InlineData(typeof(TwoCommands), "signature but 2 was found (command_handler_type=")]
    [InlineData(typeof(Answering), "signature (command_handler_type=")]
    public void AMisshapenHandlerIsRefused(Type handler, string message) => Assert.Contains(
        message,
        Assert.Throws<NexarchException>(() => HandlerDescriptionFactory.CreateCommandHandlerDescription(handler, _binders)).Message);

    [Fact]
    public void AHandlerIsFoundByWhatItsMethodTakes()
    {
        // Derived names no command itself: Hello comes from the CommandHandler<Hello> that it
        // inherits through Simple. Its IWallet constructor argument is accepted without a binder,
        // unlike the String of UnknownArgument.
        Assert.Equal(typeof(Hello), HandlerDescriptionFactory.CreateCommandHandlerDescription(typeof(Derived), _binders).CommandType);
        // The attribute says "Alarm" and the id reads "alarm", so it is lower-cased on the way.
        Assert.Equal("alarm", HandlerDescriptionFactory.CreateTaskHandlerDescription(typeof(Task), _binders).TaskId.Value);
        // Task also implements IJobHandler, yet that alone does not make it a job handler: it
        // carries only the TaskHandler attribute.
        Assert.Throws<NexarchException>(() => HandlerDescriptionFactory.CreateJobHandlerDescription(typeof(Task), _binders));
    }

    [Fact]
    public void AModuleBringsAllItsHandlers()
    {
        var handlers = HandlersLoader.LoadFromAssemblyWithType<BuyCommand>(null);
        Assert.Equal([typeof(BuyCommand), typeof(RenameCommand), typeof(SowCommand)],
            handlers.CommandHandlers.Keys.OrderBy(type => type.Name));
        Assert.Throws<NexarchException>(() => handlers.GetCommandHandlerDescription(typeof(Hello)));

        // The second load finds the same command types, so merging it collides with keys already
        // present and throws instead of replacing them.
        var twice = Assert.Throws<NexarchException>(() => handlers.AddFrom(HandlersLoader.LoadFromAssemblyWithType<BuyCommand>(null)));
        Assert.Matches("^Command handler for command with type Nexarch.TestGame.* Registered handler type is '", twice.Message);
    }

    [Fact]
    public void OnlyTheDefaultNameGeneratorCanBeReplaced()
    {
        var handlers = new Handlers();
        handlers.RegisterPlayerNameGenerator(new DefaultPlayerNameGenerator());
        // Replacing works once, from the default to Namer; after that even the default generator
        // is refused, because the current one is no longer the default.
        handlers.RegisterPlayerNameGenerator(new Namer());
        Assert.Throws<NexarchException>(() => handlers.RegisterPlayerNameGenerator(new DefaultPlayerNameGenerator()));
    }

    [Fact]
    public void MigrationsAreSortedAndUnique()
    {
        var handlers = new Handlers();
        // Registering 9 before 2 means that the order 2, 9 below can only come from sorting by id.
        var config = new HandlersConfig(_binders, handlers).RegisterMigrationHandler<Nine>().RegisterMigrationHandler<Two>();
        Assert.Equal([2, 9], handlers.MigrationHandlers.Select(migration => migration.MigrationId.Value));
        var twice = Assert.Throws<NexarchException>(() => config.RegisterMigrationHandler<Two>());
        Assert.StartsWith("Migration with version 2 already registered", twice.Message);
        var unnumbered = Assert.Throws<NexarchException>(() => config.RegisterMigrationHandler<Zero>());
        Assert.StartsWith("Migration version should be greater", unnumbered.Message);
    }

    [Fact]
    public void AModelHasOneBinder()
    {
        // The lambda returns a string, so this binds the type String, and UnknownArgument, refused
        // elsewhere for its string parameter, can be described below.
        _binders.Bind(context => context.Catalog.Version.ToString());
        Assert.Equal("Type String already bind.", Assert.Throws<SecurityException>(() => _binders.Bind(_ => "")).Message);
        Assert.NotNull(HandlerDescriptionFactory.CreateCommandHandlerDescription(typeof(UnknownArgument), _binders));
    }

    private sealed record Hello : ICommand;

    private sealed record Bye : ICommand;

    private class Simple : CommandHandler<Hello>
    {
        protected override void Execute(Hello command)
        {
        }
    }

    private sealed class Derived(IWallet wallet) : Simple
    {
        protected override void Execute(Hello command) => wallet.ToString();
    }

    private sealed class TwoConstructors : Simple
    {
        public TwoConstructors()
        {
        }

        private TwoConstructors(int number) => number.ToString();
    }

    private sealed class PrivateConstructor : Simple
    {
        private PrivateConstructor()
        {
        }
    }

    private sealed class UnknownArgument(string text) : Simple
    {
        public override string ToString() => text;
    }

    private sealed class TwoCommands : ICommandHandler<Hello>, ICommandHandler<Bye>
    {
        public void Handle(ICommandContext context, Hello command)
        {
        }

        public void Handle(ICommandContext context, Bye command)
        {
        }
    }

    /// <summary>
    /// Has a Handle method with the right parameters but a bool result and no handler interface, so
    /// no signature matches.
    /// </summary>
    private sealed class Answering
    {
        public bool Handle(ICommandContext context, Hello command) => command is null;
    }

    [TaskHandler("Alarm")]
    private sealed class Task : ITaskHandler, IJobHandler
    {
        public void Handle(ITaskContext context, IReadonlyBundle parameters)
        {
        }

        public void Handle(IJobContext context, Option<Nexarch.Protocol.JobParameter> parameter)
        {
        }
    }

    private sealed class Namer : IPlayerNameGenerator
    {
        public string Generate(PlayerId playerId, ICatalog catalog) => "Name";
    }

    private abstract class NoMigration : IMigrationHandler
    {
        public void Handle(IMigrationContext context)
        {
        }
    }

    [Migration(9)]
    private sealed class Nine : NoMigration;

    [Migration(2)]
    private sealed class Two : NoMigration;

    [Migration(0)]
    private sealed class Zero : NoMigration;
}
