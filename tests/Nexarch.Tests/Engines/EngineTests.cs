/*
 * Drives an Engine through a TestBackend and checks what it stores, returns, reports to analytics
 * and pushes to devices. Typically a test signs a player in, runs an operation with _backend.Do or
 * a direct Engine call, and reads the stored result back with _backend.Load. The PlayerState from
 * the sign-in keeps a loaded player between calls, so some tests also check when it is reused and
 * when it is dropped. The handlers, hooks and providers nested at the end must be registered
 * before the call that triggers them. Time passes when a test sets UtcNow.
 */
using Nexarch.Common;
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;
using Nexarch.Domain.Model.Migrations;
using Nexarch.Domain.Model.News;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Profiles;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Domain.PersonalData;
using Nexarch.Domain.PushNotification;
using Nexarch.Infrastructure;
using Nexarch.Persistence;
using Nexarch.Persistence.Sql;
using Nexarch.Protocol;
using Nexarch.Sandbox;
using Nexarch.Tests.Domain;

namespace Nexarch.Tests.Engines;

public sealed class EngineTests : IDisposable
{
    private static readonly Currency Gold = TestCatalog.Gold;

    /// <summary>
    /// 30 is the gold a new player starts with, so the balances below are 30 plus or minus what a
    /// test moves. The Soft type matters to the analytics test, whose property names begin with it.
    /// </summary>
    private readonly TestBackend _backend = new(TestCatalog.Data(
        blueprints: [TestCatalog.Blueprint("sword")], currencies: [new CurrencyDescription(Gold, 30, default, CurrencyType.Soft)]));

    private Engine Engine => _backend.Engine;

    public void Dispose() => _backend.Dispose();

    [Fact]
    public void ANewPlayerComesWithMoneyANameAndNoMigrations()
    {
        Engine.AddHandlers(handlers => handlers
            .RegisterCreationHandler<Outfitter>()
            .RegisterAuthenticationHandler<Doorman>()
            .RegisterMigrationHandler<SecondMigration>());
        var state = TestGame.Game.CreateState("0f3c9a1b");
        var first = _backend.SignIn(state);
        Assert.Equal(("Chosen at creation", 30), (first.Player.Profile.Name, first.Player.Wallet.GetAmountOf(Gold)));
        // Sorting makes the check independent of the attribute order; reversed, visits comes
        // before outfit. The lack of a "migrated" entry shows that a migration registered before
        // the player was created is not run for them.
        Assert.Equal([("visits", 1), ("outfit", 30)], Attributes(first.Player).Order().Reverse());
        // Creation and the first login share one transaction: the version goes from 0 to 1, not to
        // 2.
        Assert.Equal((0, 1), (first.Transaction.VersionBeforeExecution.Value, first.Transaction.VersionAfterExecution.Value));
        Assert.Equal(["server/server_install", "server/server_login"], Events());
        Assert.All(
            _backend.Analytics.OfType<TrackAnalyticsEventAction>(),
            action => Assert.Contains(KeyValuePair.Create<string, object>("$deviceKey", "phone"), action.Properties));

        _backend.UtcNow += TimeSpan.FromDays(1);
        var again = _backend.SignIn(state);
        Assert.Equal(Option.Some(_backend.UtcNow), again.Player.Profile.LastLogin);
        Assert.Contains(("visits", 2), Attributes(again.Player));
        // With isAuth false the player is opened without a login: visits stays 2, LastLogin keeps
        // its value and no third login event is tracked.
        var quiet = _backend.SignIn(state, isAuth: false);
        Assert.Equal(again.Player.Profile, quiet.Player.Profile);
        Assert.Empty(quiet.Transaction.Events);
        Assert.Equal(["server/server_install", "server/server_login", "server/server_login"], Events());

        static IEnumerable<(string, int)> Attributes(PlayerSnapshot player) =>
            player.Profile.Attributes.Select(attribute => (attribute.Key.Value, attribute.Value.AsInt()));

        IEnumerable<string> Events() => _backend.Analytics.OfType<TrackAnalyticsEventAction>().Select(action => action.EventName);
    }

    [Fact]
    public void AFailedOperationLeavesNoTrace()
    {
        var player = _backend.SignIn("Ann");
        var before = _backend.Load(player);
        // The first withdrawal leaves 30 - 10 = 20, the amount the failing one reports. By then
        // the money and the name are both changed in memory, so the check afterwards proves that
        // neither change survives.
        var error = Assert.Throws<NotEnoughtFunds>(() => _backend.Do(player, scope =>
        {
            scope.Wallet.Withdraw(10, Gold, null);
            scope.Profile.Name = "Thief";
            scope.Wallet.Withdraw(100, Gold, null);
        }));
        Assert.Equal(20, error.ActualAmount);
        // The changed player may not be used again: the state drops it, and the next operation has
        // to load the stored one. The operation after that reuses what was loaded, so Steps, which
        // tells of the latest operation, has no load in it.
        Assert.Null(player.Player);
        _backend.Do(player, scope => Assert.Equal((30, before.Profile.Name), (scope.Wallet[Gold], scope.Profile.Name)));
        Assert.Contains("LoadPlayerData", _backend.Steps);
        _backend.Do(player, _ => { });
        Assert.DoesNotContain("LoadPlayerData", _backend.Steps);

        // What was made with one catalog is not used with the next.
        _backend.SetCatalog(TestCatalog.Data(currencies: [new CurrencyDescription(Gold, 30, default)]));
        _backend.Do(player, _ => { });
        Assert.Contains("LoadPlayerData", _backend.Steps);
        Assert.Equal(_backend.Storage.Catalog.GetLatest().Version, _backend.Load(player).Profile.LastUsedCatalog);
        Assert.Throws<PlayerNotFoundException>(() => _backend.Do(TestGame.Game.CreateState("Nobody"), _ => { }));
    }

    [Fact]
    public void ASecondOperationAtTheSameTimeIsRefused()
    {
        var player = _backend.SignIn("Ann");
        _backend.Do(player, scope =>
        {
            // The inner call uses the same state while the outer operation still holds it. It must
            // be refused without harming the outer one, whose change of name comes afterwards and
            // is still stored.
            Assert.Throws<InvalidOperationException>(() => _backend.Do(player, _ => { }));
            scope.Profile.Name = "Still whole";
        });
        Assert.Equal("Still whole", _backend.Load(player).Profile.Name);
    }

    /// <summary>
    /// The last value lists the commands that may run, split by spaces. A client needs a test
    /// environment to send a cheat, the administration panel does not. Of the sources tried, only
    /// the panel may send TrackMatchedGameCommand.
    /// </summary>
    [Theory]
    [InlineData(OperationSource.ClientApi, false, "")]
    [InlineData(OperationSource.ClientApi, true, "cheat")]
    [InlineData(OperationSource.GameServerApi, true, "cheat")]
    [InlineData(OperationSource.AdministrationPanel, false, "cheat admin")]
    public void CommandsRunOnlyForThoseWhoMaySendThem(OperationSource source, bool isTestEnvironment, string allowed)
    {
        using var backend = new TestBackend(isTestEnvironment: isTestEnvironment);
        backend.Engine.AddHandlers(handlers => handlers.RegisterCommandHandler<CheatHandler, CheatCommand>());
        var player = backend.SignIn("Ann");
        // Counting starts after the sign-in, whose units do not matter here. Each allowed command
        // must add one unit, and a refused one must add none.
        var operations = backend.Units.Count;
        var commands = new Dictionary<string, ICommand> { ["cheat"] = new CheatCommand(), ["admin"] = new TrackMatchedGameCommand() };
        foreach (var (name, command) in commands)
        {
            void Send() => backend.Engine.Handle(player, source, RequestId.Generate(), TransactionId.Generate(), command);
            if (allowed.Split(' ').Contains(name))
            {
                Send();
                operations++;
            }
            else
            {
                Assert.Equal("Command execution was restricted.", Assert.Throws<NexarchException>(Send).Message);
            }
        }

        Assert.Equal(operations, backend.Units.Count);
    }

    [Fact]
    public void OperatorsMoveSeveralCurrenciesTogetherOrNotAtAll()
    {
        var player = _backend.SignIn("Ann");
        Administrate(new AddManyCurrenciesCommand([new AddCurrencyCommand("gold", 100), new AddCurrencyCommand("gold", -5)]));
        Assert.Equal(125, _backend.Load(player).Wallet[Gold]);
        // Each of these must fail as a whole. In the first, a valid 100 comes before the blank
        // currency and may not stay behind. -126 is one more than the 125 held, from 30 + 100 - 5.
        // int.MinValue has no positive int counterpart, so it cannot simply be negated into an
        // amount to withdraw.
        ICommand[] refused =
        [
            new AddManyCurrenciesCommand([new AddCurrencyCommand("gold", 100), new AddCurrencyCommand(" ", 1)]),
            new AddManyCurrenciesCommand([]),
            new AddCurrencyCommand("gold", -126),
            new AddCurrencyCommand("gold", int.MinValue),
        ];
        Assert.All(refused, command => Assert.ThrowsAny<Exception>(() => Administrate(command)));
        Assert.Equal(125, _backend.Load(player).Wallet[Gold]);

        void Administrate(ICommand command) =>
            Engine.Handle(player, OperationSource.AdministrationPanel, RequestId.Generate(), TransactionId.Generate(), command);
    }

    [Fact]
    public void APurchaseIsGrantedOnceToOnePlayer()
    {
        Engine.AddHandlers(handlers => handlers.RegisterPurchaseHandler<Shop>().RegisterRefundHandler<Shop>());
        var (ann, bob) = (_backend.SignIn("Ann"), _backend.SignIn("Bob"));
        var receipt = new Receipt("r1");

        // The first try fails after the purchase was stored: the operator sees it until the next one grants it.
        var undelivered = (IUndeliveredPurchasesQuery)_backend.Storage.Queries;
        Assert.Throws<NexarchException>(() => Purchase(ann, receipt, fail: true));
        Assert.Equal((ann.PlayerId, receipt.Id), undelivered.Execute(5).Select(purchase => (purchase.PlayerId, purchase.Id)).Single());
        // This try grants 100, and the next with the same receipt returns the version it reached
        // instead of running the handler again. Ann therefore ends at 130; 230 would mean a second
        // grant, or a failed try that left its money behind.
        var granted = Purchase(ann, receipt);
        Assert.Empty(undelivered.Execute(5));
        Assert.Equal(granted.VersionAfterExecution, Purchase(ann, receipt).VersionAfterExecution);
        Assert.True(Refusal.Is(Assert.Throws<NexarchException>(() => Purchase(bob, receipt))));
        Assert.Equal((130, 30), (_backend.Load(ann).Wallet[Gold], _backend.Load(bob).Wallet[Gold]));

        // A refund belongs to the buyer, so Bob's attempt fails. Ann's second one does nothing:
        // she has 130 - 100 = 30 left, and another withdrawal of 100 would throw.
        Assert.Throws<NexarchException>(() => Refund(bob));
        Refund(ann);
        Refund(ann);
        Assert.Equal(30, _backend.Load(ann).Wallet[Gold]);

        var queries = _backend.Storage.Queries;
        Assert.Equal(Option.Some(ann.PlayerId), ((IFindPlayerByOrderIdQuery)queries).Execute("order r1"));
        var stored = ((ILatestPlayerPurchasesQuery)queries).Execute(ann.Session, 0, 5);
        Assert.Equal((1, receipt.PurchasedAt), (stored.TotalCount, stored.Purchases.Single().PurchasedAt));
        Assert.True(stored.Purchases.Single() is { Transaction.IsExists: true, RefundTransaction.IsExists: true });

        Transaction Purchase(PlayerState player, IPurchase purchase, bool fail = false) => Engine.HandlePurchase(
            player, OperationSource.ClientApi, RequestId.Generate(), purchase, new DetachedBundle { ["fail"] = fail }.ToReadonly());

        void Refund(PlayerState player) => Engine.HandleRefund(player, OperationSource.Job, receipt.Id, _backend.UtcNow);
    }

    [Fact]
    public void AFinishedGameCountsOnceForEveryParticipant()
    {
        Engine.AddHandlers(handlers => handlers.RegisterGameStatisticsHandler<Referee, Score>())
            .SetDetermineBotStrategy(id => id.Value.StartsWith("bot:", StringComparison.Ordinal));
        var (ann, bob, bot) = (_backend.SignIn("Ann"), _backend.SignIn("Bob"), TestGame.Game.CreateState("bot:1"));
        var game = new FinishedGame<Score>(
            new GameId("g1"),
            new[] { bob, ann, bot }.Select(state => KeyValuePair.Create(state.PlayerId, TestPlayers.Create().CreateSnapshot())),
            new Score(7));
        foreach (var player in new[] { ann, bob, bot })
        {
            // The second report of the same game must return the first result unchanged, with the
            // same version. 7 points less 6 give the expected 1. The stored result can be read
            // back as well, even for the bot.
            var result = Finish(player);
            var again = Finish(player);
            Assert.Equal(1, result.Scoreline.Data["points"].AsInt() - 6);
            Assert.Equal(result.Scoreline.Data, again.Scoreline.Data);
            Assert.Equal(game.Participants.Keys.Where(id => id != player.PlayerId), result.Participants);
            Assert.Equal(result.Participants, again.Participants);
            Assert.Equal(result.Transaction.VersionAfterExecution, again.Transaction.VersionAfterExecution);
            Assert.Equal(again.Scoreline.Data, Engine.GetStoredPlayerGameResult(player, OperationSource.ClientApi, game.Id).Scoreline.Data);
        }

        // Two reports each, yet 30 + 7 = 37: the handler's grant was kept once. The bot, which
        // never signed in, got its result without a player being stored.
        Assert.Equal((37, 37), (_backend.Load(ann).Wallet[Gold], _backend.Load(bob).Wallet[Gold]));
        Assert.Throws<PlayerNotFoundException>(() => _backend.Load(bot));
        Assert.Contains("(player_id=Eve)", Assert.Throws<NexarchException>(() => Finish(_backend.SignIn("Eve"))).Message);
        var latest = ((ILatestPlayerGamesQuery)_backend.Storage.Queries).Execute(ann.Session, 0, 5);
        Assert.Equal((1, true), (latest.TotalCount, latest.Games.Single().Transaction.IsExists));

        PlayerGameResult Finish(PlayerState player) =>
            Engine.HandleFinishedGameResults(player, OperationSource.GameServerApi, RequestId.Generate(), game);
    }

    /// <summary>
    /// The first value is the newest migration id at creation, the second the ids already applied.
    /// Creation at 1 and an applied 1 both leave just migration 2 to run. With 2 applied and 1 not,
    /// running 1 would break the order, so the engine refuses.
    /// </summary>
    [Theory]
    [InlineData("", "", "first second")]
    [InlineData("1", "", "second")]
    [InlineData("", "1", "second")]
    [InlineData("", "1 2", "")]
    [InlineData("", "2", "Unable to process migration 1 because migration with greater id 2 already applied")]
    public void MigrationsRunInOrderAndOnce(string newestAtCreation, string applied, string expected)
    {
        var player = _backend.SignIn("Ann");
        var snapshot = _backend.Load(player) with
        {
            Migrations = new ProfileMigrationsSnapshot(
                newestAtCreation.Length > 0 ? Option.Some<MigrationId>(int.Parse(newestAtCreation)) : default,
                applied.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                    .Select(id => new AppliedMigration(int.Parse(id), _backend.UtcNow))),
        };
        Engine.ReplacePlayer(player, snapshot);
        // SecondMigration is registered first, so the order has to come from the ids in the
        // Migration attributes. Run in the order of registration, FirstMigration would overwrite
        // the text and leave "first".
        Engine.AddHandlers(handlers => handlers.RegisterMigrationHandler<SecondMigration>().RegisterMigrationHandler<FirstMigration>());
        var job = new JobHandlerId(Engine.MigrationJobHandlerId);
        if (expected.StartsWith("Unable", StringComparison.Ordinal))
        {
            Assert.Equal(expected, Assert.Throws<NexarchException>(() => _backend.Do(player, _ => { })).Message);
            return;
        }

        // The job runs the pending migrations, and the operation after it must find them done.
        // Another run of SecondMigration would show as one more "second" in the text.
        Engine.ExecuteJobHandler(player, new JobId("j"), job, default);
        Assert.Equal(expected, _backend.Load(player).Profile.Attributes.GetString("migrated", "").Trim());
        _backend.Do(player, scope => Assert.Equal(expected, scope.Profile.Attributes.GetString("migrated", "").Trim()));
    }

    [Fact]
    public void TasksRunWhenTheyAreDue()
    {
        Engine.AddHandlers(handlers => handlers.RegisterTaskHandler<Alarm>());
        var player = _backend.SignIn("Ann");
        var due = _backend.UtcNow.AddHours(1);
        // The task is scheduled as "alarm" and the handler is registered as "Alarm", so the name
        // is matched without regard to case.
        _backend.Do(player, scope => scope.Schedule.ScheduleTask("alarm", ReadonlyBundle.Empty, due));
        _backend.Do(player, scope => Assert.False(scope.Profile.Attributes.GetOptional("alarm").IsExists));
        _backend.UtcNow = due.AddHours(3);
        // The task ran before this operation's own work, which already sees its attribute. It
        // holds the time the task was due, not the moment three hours later when it ran.
        _backend.Do(player, scope => Assert.Equal(new DateTimeOffset(due), scope.Profile.Attributes["alarm"].AsDateTime()));

        // A background task waits for the scheduler.
        _backend.Do(player, scope => scope.Schedule.ScheduleBackgroundTask("alarm", ReadonlyBundle.Empty, _backend.UtcNow.AddHours(1)));
        Assert.Empty(_backend.Storage.Tasks.FindDue(_backend.UtcNow, 9));
        _backend.UtcNow += TimeSpan.FromHours(2);
        _backend.Do(player, _ => { });
        var (playerId, taskId, _) = Assert.Single(_backend.Storage.Tasks.FindDue(_backend.UtcNow, 9));
        Assert.Equal(player.PlayerId, playerId);
        // The repeat with transaction t1 is taken as already done and passes quietly. Under the
        // new id t2 the engine looks for the task again, and it is gone.
        Engine.ExecuteBackgroundTask(player, OperationSource.Job, new TransactionId("t1"), taskId);
        Engine.ExecuteBackgroundTask(player, OperationSource.Job, new TransactionId("t1"), taskId);
        Assert.Empty(_backend.Storage.Tasks.FindDue(_backend.UtcNow, 9));
        Assert.Equal(
            new DateTimeOffset(_backend.UtcNow.AddHours(-1)), _backend.Load(player).Profile.Attributes["alarm"].AsDateTime());
        Assert.Throws<TaskNotFoundException>(
            () => Engine.ExecuteBackgroundTask(player, OperationSource.Job, new TransactionId("t2"), taskId));
    }

    [Fact]
    public void ReplacedDataStaysReplaced()
    {
        var player = _backend.SignIn("Ann", new ProfileAttributes(Device("secret"), new Locale("de")));
        _backend.Do(player, scope => scope.Profile.Name = "Ann Smith", "named");
        Engine.ProtectPersonalData(player);
        // This writes the player once more after the protection. A plain name still held in memory
        // would be stored again here.
        _backend.Do(player, scope => scope.Wallet.Withdraw(1, Gold, null));
        var stored = _backend.Load(player);
        Assert.Equal(PersonalDataGuard.HashValue(stored.ProtectedPersonalDataInfo.Value.Salt, "Ann Smith"), stored.Profile.Name);
        Assert.Equal(29, stored.Wallet[Gold]);
        Assert.Equal([player.PlayerId], ((IProtectedPlayersQuery)_backend.Storage.Queries).Execute().Select(found => found.Id));
        // The renaming used the same id, "named", so the body must not run a second time and the
        // returned transaction has no events.
        Assert.Empty(_backend.Do(player, _ => Assert.Fail("It ran already."), "named").Events);

        var rich = _backend.SignIn("Bob");
        _backend.Do(rich, scope => scope.Wallet.Grant(500, Gold, CurrencySource.Free, null));
        _backend.UtcNow += TimeSpan.FromDays(1);
        // Ann's id takes Bob's data: 530 gold, then 529 after the withdrawal. Two things do not
        // come from Bob: the name stays the hashed one, and the registration time becomes the
        // moment of the replacement, a day later.
        Engine.ReplacePlayer(player, _backend.Load(rich));
        _backend.Do(player, scope => scope.Wallet.Withdraw(1, Gold, null));
        Assert.Equal((529, stored.Profile.Name), (_backend.Load(player).Wallet[Gold], _backend.Load(player).Profile.Name));
        Assert.Equal(_backend.UtcNow, _backend.Load(player).Profile.RegisteredAt.UtcDateTime);
    }

    [Fact]
    public void PushMessagesReachTheDevicesThatStillExist()
    {
        var description = new PushNotificationDescription(
            new PushNotificationDescriptionId("chest"), Option.Some("chest.png"), default, default, ReadonlyBundle.Empty);
        _backend.SetCatalog(TestCatalog.Data(messages: [description]));
        Engine.AddHandlers(handlers => handlers.RegisterJobHandler<Broadcast>());
        var player = _backend.SignIn("Ann", new ProfileAttributes(Device("old"), null));
        Engine.RegisterPushToken(player, OperationSource.ClientApi, new TransactionId("new"), Device("new"));
        _backend.DeadDevices.Add("old");

        // The message goes to both devices although "old" is dead. The stored and the in-memory
        // player must still agree on the number of tokens, so a token may not be dropped in memory
        // alone.
        Engine.SendPushNotification(player, OperationSource.AdministrationPanel, description.Id, new Dictionary<string, string>());
        _backend.Do(player, _ => { });
        Assert.Equal(["old", "new"], _backend.PushedTo);
        Assert.Equal(_backend.Load(player).PushTokenStorage.Tokens.Count, player.Player!.PushTokenStorage.Tokens.Count);

        // A job has a transaction, which stores that the old device is gone.
        var job = new JobHandlerId("broadcast");
        Engine.ExecuteJobHandler(player, new JobId("j1"), job, Option.Some(JobParameter.PushNotification(description)));
        // The job id is the same again, so nothing is sent: PushedTo grows by two entries in all.
        Engine.ExecuteJobHandler(player, new JobId("j1"), job, Option.Some(JobParameter.PushNotification(description)));
        Assert.Equal(["old", "new", "old", "new"], _backend.PushedTo);
        Assert.Equal([Device("new")], _backend.Load(player).PushTokenStorage.Tokens.Select(token => token.Id));
        Assert.Throws<NexarchException>(() => Engine.ExecuteJobHandler(player, new JobId("j2"), new JobHandlerId("Broadcast"), default));
    }

    [Fact]
    public void HooksSeeWhatHandlersAdd()
    {
        var log = new List<string>();
        // The cast gives AddHook its type argument, so each instance serves one hook point
        // although TestHook implements them all. The model binder builds the Model that InitWith
        // receives.
        Engine
            .AddHook(() => new TestHook("before", log) as IBeforeCommandExecuteHook)
            .AddHook(() => new TestHook("after", log) as IAfterCommandExecuteHook)
            .AddHook(() => new TestHook("1", log) as IAfterItemAddedToInventoryHook)
            .AddHook(() => new TestHook("2", log) as IAfterItemAddedToInventoryHook)
            .AddHook(() => new TestHook("3", log) as ICustomThingAddsToInventoryHook)
            .AddHook(() => new TestHook("4", log) as ICustomThingAddsToInventoryHook)
            .AddModelBinder(context => new Model(context.Wallet));
        _backend.SetCatalog(TestCatalog.Data(
            blueprints: [TestCatalog.Blueprint("sword")],
            currencies: [new CurrencyDescription(Gold, 30, default)],
            lootBoxes:
            [
                new LootBox(TestCatalog.Chest, [], default,
                [
                    new LootBoxGroup(
                        new LootBoxGroupId("g"),
                        1,
                        [new LootBoxGroup.Entry(new LootBoxThingCustom("exp", 5, 5, 1, ReadonlyBundle.Empty), 1, 1)]),
                ]),
            ]));
        var player = _backend.SignIn("Ann");
        log.Clear();
        LootBoxOpeningResult? opened = null;
        _backend.Do(player, scope =>
        {
            scope.Inventory.GrantItem(TestCatalog.Sword, checkBlueprint: true);
            opened = scope.Inventory.OpenLootBox(TestCatalog.Chest, scope.Wallet, null, null, null);
        });

        // A hook adds an item too, which no other hook hears of.
        Assert.Equal(["before 30", "1 sword", "2 sword", "3 exp 5", "4 exp 5", "after 30"], log);
        Assert.Equal(["3", "4"], opened!.Things);
        // Five swords in all: one from the operation and one each from its before and after hooks,
        // plus two from the same hooks around the sign-in.
        Assert.Equal(3, _backend.Load(player).Inventory.Items.Count(item => item.BlueprintId == TestCatalog.Sword) - 2);
        // Bound models are kept in the state, so a further operation on the same loaded player
        // gets the same ones.
        var models = player.DomainModels[typeof(Model)];
        _backend.Do(player, _ => { });
        Assert.Same(models, player.DomainModels[typeof(Model)]);
    }

    [Fact]
    public void NewsAreInThePlayersLanguage()
    {
        // Builds a bundle keyed by the first letter of each text: "b:de" is stored under b. Texts
        // with the same letter in two bundles are thus two versions of one attribute.
        IReadonlyBundle Texts(params string[] texts) => texts.Aggregate(
            new DetachedBundle(), (bundle, text) => (DetachedBundle)bundle.Set(text[..1], text)).ToReadonly();
        var news = new NewsItemDescription(
            new NewsItemId("n"), new Dictionary<Locale, IReadonlyBundle> { [new Locale("de")] = Texts("b:de", "c:de") }, Texts("a", "b"));
        _backend.SetCatalog(TestCatalog.Data(news: [news]));
        var player = _backend.SignIn("Ann", new ProfileAttributes(null, new Locale("de")));
        // Without a locale in the request the player's own, de, is used: b and c come from it, and
        // a from the default texts. There are no texts for fr, so only the defaults remain.
        Assert.Equal(Texts("a", "b:de", "c:de"), Engine.GetNews(player, default).Single().Attributes);
        Assert.Equal(Texts("a", "b"), Engine.GetNews(player, Option.Some(new Locale("fr"))).Single().Attributes);
    }

    [Fact]
    public void TheMatchmakerCountsAndWeighsPlayers()
    {
        var player = _backend.SignIn("Ann");
        Assert.True(Engine.GetMatchmakingInfo(player).Data.IsEmpty);
        Engine.SetMatchmakingInfoProvider(() => new Scales());
        Assert.Equal(30, Engine.GetMatchmakingInfo(player).Data["weight"].AsInt());
        Assert.Equal((1, 2), (Engine.TrackMatchedGame(player), Engine.TrackMatchedGame(player)));
        Assert.Contains(
            KeyValuePair.Create<string, object>("battle_count_start", 2), _backend.Analytics.OfType<AttachProperties>().Last().Properties);
        Assert.Throws<UnmetConditionException>(() => Engine.GetPlayerWithTriggersAvoiding(player, OperationSource.ClientApi));
    }

    [Fact]
    public void AnalyticsKnowsTheBalancesThatChanged()
    {
        var player = _backend.SignIn("Ann");
        _backend.Analytics.Clear();
        _backend.Do(player, scope => scope.Wallet.Grant(7, Gold, CurrencySource.Paid, null));
        // soft_context is the whole balance, 30 + 7 = 37, and soft_paid_context only the Paid
        // share. Single() also requires that the operation causes one analytics action and no
        // more.
        Assert.Equal(
            new Dictionary<string, object> { ["soft_context"] = 37, ["soft_paid_context"] = 7 },
            _backend.Analytics.Single().Properties.ToDictionary());
    }

    /// <summary>An operation that could not be stored runs again, and counts then.</summary>
    [Fact]
    public async Task AnalyticsHearOnlyOfWhatIsStored()
    {
        // Two states of one player. The second sign-in and Earn(second) move the stored version
        // on, which leaves this state behind, so Earn(first) later fails with a lock error and
        // must add nothing to the analytics.
        var first = _backend.SignIn("Ann");
        var second = _backend.SignIn("Ann");
        _backend.Analytics.Clear();
        await Earn(second);
        Assert.Single(_backend.Analytics);
        await Assert.ThrowsAsync<OptimisticLockException>(() => Earn(first));
        Assert.Single(_backend.Analytics);

        // Returns IsStored, so that awaiting it covers the storing and not just the run of the
        // operation.
        Task Earn(PlayerState player) => SqlStorage.WithoutWaiting(
            () => _backend.Do(player, scope => scope.Wallet.Grant(7, Gold, CurrencySource.Paid, null))).IsStored;
    }

    [Fact]
    public void AttributesAreIndexedOnce()
    {
        Engine.AddIndexedAttribute("a", TimeSpan.Zero);
        // The name differs from the one already indexed only in case and a trailing slash, and is
        // refused. A time of zero is accepted above, while one tick less is not.
        Assert.Throws<ArgumentException>(() => Engine.AddIndexedAttribute("A/", TimeSpan.Zero));
        Assert.Throws<ArgumentException>(() => Engine.AddIndexedAttribute("b", TimeSpan.FromTicks(-1)));
    }

    private static PushTokenId Device(string token) => new(PushTokenType.Firebase, token);

    private sealed record CheatCommand : ICheatCommand;

    private sealed class CheatHandler : CommandHandler<CheatCommand>
    {
        protected override void Execute(CheatCommand command) => Player.Wallet.Grant(1, Gold, CurrencySource.Free, null);
    }

    private sealed class Outfitter(IProfile profile, IWallet wallet) : ICreationHandler
    {
        public void Handle(ICreationContext context, IReadonlyBundle parameters)
        {
            profile.Name = "Chosen at creation";
            // The starting money is already in the wallet when a creation handler runs, so this
            // records 30.
            profile.Attributes["outfit"] = wallet[Gold];
            Assert.NotNull(context.ResourceMovement);
        }
    }

    private sealed class Doorman(IProfile profile) : IAuthHandler
    {
        /// <summary>
        /// The default of 0 makes the first login count as 1.
        /// </summary>
        public void Handle(IAuthContext context, IReadonlyBundle parameters) =>
            profile.Attributes["visits"] = profile.Attributes.GetInt("visits", 0) + 1;
    }

    private sealed class Shop(IWallet wallet) : IPurchaseHandler, IRefundHandler
    {
        public void Handle(IPurchaseContext context, IPurchase purchase, IReadonlyBundle extraPayload)
        {
            wallet.Grant(100, Gold, CurrencySource.Paid, null);
            // Kept with the purchase transaction and read back by the refund handler, so that a
            // refund takes exactly what was granted.
            context.TransactionAttributes["granted"] = 100;
            if (extraPayload["fail"].AsBool()) throw new NexarchException("out of order");
        }

        public void Handle(IRefundContext context, IRefund refund) =>
            wallet.Withdraw(refund.PurchaseTransactionAttributes["granted"].AsInt(), Gold, null);
    }

    /// <summary>
    /// The id comes from the text alone, so a receipt names the same purchase whoever sends it. The
    /// date is fixed and in UTC so that it can be compared with what the storage gives back.
    /// </summary>
    private sealed record Receipt(string Text) : IPurchase
    {
        public PurchaseId Id => new(Text);

        public Platform Platform => new("test");

        public ProductId ProductId => new("gold100");

        public Option<string> OrderId => Option.Some($"order {Text}");

        public Option<DateTime> PurchasedAt => Option.Some(new DateTime(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc));
    }

    private sealed record Score(int Points) : IGameStatistics;

    private sealed class Referee(IWallet wallet, IAnalytics analytics) : IFinishedGameHandler<Score>
    {
        public PlayerGameResultScoreline Handle(ICommandContext context, FinishedGame<Score> game)
        {
            wallet.Grant(game.Statistics.Points, Gold, CurrencySource.Farm, analytics.CreateResourceMovement("game"));
            return new PlayerGameResultScoreline(new DetachedBundle { ["points"] = game.Statistics.Points }.ToReadonly());
        }
    }

    [Migration(1)]
    private sealed class FirstMigration(IProfile profile) : IMigrationHandler
    {
        /// <summary>
        /// Overwrites the text, where SecondMigration appends to it, so the result shows both which
        /// migrations ran and in what order.
        /// </summary>
        public void Handle(IMigrationContext context) => profile.Attributes["migrated"] = "first";
    }

    [Migration(2)]
    private sealed class SecondMigration(IProfile profile) : IMigrationHandler
    {
        public void Handle(IMigrationContext context) =>
            profile.Attributes["migrated"] = profile.Attributes.GetString("migrated", "") + " second";
    }

    [TaskHandler("Alarm")]
    private sealed class Alarm(IProfile profile) : ITaskHandler
    {
        public void Handle(ITaskContext context, IReadonlyBundle parameters) =>
            profile.Attributes["alarm"] = context.ScheduledExecutionTime;
    }

    [JobHandler("broadcast")]
    private sealed class Broadcast(IPushNotification push) : IJobHandler, IJobParameterVisitor<bool>
    {
        /// <summary>
        /// Accept calls the Visit overload for the kind of parameter. One must be given, as Value
        /// is read without a check. The tests run this job with push notifications, so the overload
        /// for bundles just throws.
        /// </summary>
        public void Handle(IJobContext context, Option<JobParameter> parameter) => parameter.Value.Accept(this);

        public bool Visit(BundleJobParameter parameter) => throw new NotSupportedException();

        public bool Visit(PushNotificationJobParameter parameter)
        {
            push.Send(parameter.Value);
            return true;
        }
    }

    private sealed record Model(IWallet Wallet);

    private sealed class TestHook(string name, List<string> log) :
        HandlerBase,
        IInitWith<Model>,
        IBeforeCommandExecuteHook,
        IAfterCommandExecuteHook,
        IAfterItemAddedToInventoryHook,
        ICustomThingAddsToInventoryHook
    {
        /// <summary>
        /// Set through InitWith, which has to come before the parameterless Execute reads it.
        /// </summary>
        private Model? _model;

        public void InitWith(Model model) => _model = model;

        /// <summary>
        /// Serves the before and the after hook alike, as both interfaces ask for the same method.
        /// Each run also adds a sword, which makes the runs countable in the inventory and must not
        /// trigger the item hooks.
        /// </summary>
        public void Execute()
        {
            Player.Inventory.GrantItem(TestCatalog.Sword, checkBlueprint: true);
            log.Add($"{name} {_model!.Wallet[Gold]}");
        }

        public void Execute(IItem item, Option<LootBoxThingItem> lootBoxSource) => log.Add($"{name} {item.BlueprintId}");

        /// <summary>
        /// The returned name ends up among the Things of the opening result, which joins what the
        /// custom hooks return.
        /// </summary>
        public IReadOnlyCollection<object> Execute(string customThingName, int quantity)
        {
            log.Add($"{name} {customThingName} {quantity}");
            return [name];
        }
    }

    private sealed class Scales : IMatchmakingInfoProvider
    {
        public IReadonlyBundle GetMatchmakingInfo(IOperationContext context, ICatalog catalog, PlayerSnapshot player) =>
            new DetachedBundle { ["weight"] = player.Wallet[Gold] }.ToReadonly();
    }
}
