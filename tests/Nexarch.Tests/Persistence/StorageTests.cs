using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Squads;
using Nexarch.Domain.Model.Squads.Events;
using Nexarch.Infrastructure;
using Nexarch.Persistence;
using Nexarch.Persistence.Sql;
using Nexarch.Sandbox;
using Nexarch.Serialization;
using Nexarch.TestGame;
using Nexarch.Tests.Domain;
using Nexarch.Tests.Engines;

namespace Nexarch.Tests.Persistence;

public sealed class StorageTests : IDisposable
{
    private readonly TestBackend _backend = new(Game.CreateCatalog());

    public void Dispose() => _backend.Dispose();

    [Fact]
    public void AnotherProcessFindsTheSamePlayer()
    {
        var engine = _backend.Engine.AddHandlersFrom<BuyCommand>();
        var player = engine.SignIn("Ann");
        engine.Handle(
            player,
            OperationSource.AdministrationPanel,
            RequestId.Generate(),
            new TransactionId("grant"),
            new AddCurrencyCommand("gold", 50));
        var bought = engine.Handle(player, "buy", new BuyCommand("sword"));
        engine.Handle(player, "rename", new RenameCommand("Ann the Brave"));
        var live = engine.GetPlayerWithTriggersAvoiding(player, OperationSource.AdministrationPanel);

        var repeated = engine.Handle(player, "buy", new BuyCommand("sword"));
        Assert.Equal(bought.Events.Select(change => change.Event), repeated.Events.Select(change => change.Event));
        Assert.Equal(
            (bought.VersionAfterExecution, bought.CreatedAt, bought.Attributes),
            (repeated.VersionAfterExecution, repeated.CreatedAt, repeated.Attributes));

        using var process = Game.Start("show", _backend.Database, "Ann");
        var shown = Serializer.PlayerFromBytes(Convert.FromHexString(process.StandardOutput.ReadToEnd().Trim()));
        TestPlayers.AssertEqual(live.Player, shown);
        Assert.Equal(("Ann the Brave", Game.InitialGold + 49), (shown.Profile.Name, shown.Wallet[Game.Gold]));
        Assert.Equal([Game.Sword], shown.Inventory.Items.Select(item => item.BlueprintId));
    }

    [Fact]
    public void WhatIsStoredIsTheLivePlayerWhateverHappened()
    {
        _backend.SetCatalog(TestCatalog.Instance);
        _backend.Engine.AddHandlers(handlers => handlers.RegisterTaskHandler<TaskA>().RegisterTaskHandler<TaskB>());
        for (var seed = 0; seed < 10; seed++)
        {
            var random = new Random(seed);
            var player = _backend.SignIn($"player{seed}");
            for (var operation = 0; operation < 60; operation++)
            {
                _backend.UtcNow += TimeSpan.FromMinutes(random.Next(90));
                _backend.Do(player, _ =>
                {
                    for (var step = random.Next(4); step > 0; step--)
                    {
                        try
                        {
                            TestPlayers.DoSomething(player.Player!, random);
                        }
                        catch (Exception refused) when (refused is NexarchException or ArgumentException or InvalidOperationException)
                        {
                        }
                    }
                });
                var live = player.Player!.CreateSnapshot();
                TestPlayers.AssertEqual(live, _backend.Load(player));
                Assert.Equal(
                    live.Schedule.Tasks.Where(task => task.ExecuteInBackground).Select(task => task.Id.Value).Order(),
                    _backend.Storage.Tasks.FindDue(DateTime.MaxValue, 1000)
                        .Where(task => task.PlayerId == player.PlayerId).Select(task => task.TaskId.Value).Order());
            }
        }
    }

    [Fact]
    public void OfTwoWritersOneStartsAgain()
    {
        var first = _backend.SignIn("Ann");
        var second = _backend.SignIn("Ann");
        Assert.Throws<OptimisticLockException>(() => _backend.Do(first, player => player.Profile.Name = "First"));
        _backend.Do(first, player => player.Profile.Name = "First again");
        Assert.Throws<OptimisticLockException>(() => _backend.Do(second, _ => { }));
        Assert.Equal("First again", _backend.Load(second).Profile.Name);
    }

    /// <summary>The operation is over before the disk has it, and only the promise tells what became of it.</summary>
    [Fact]
    public async Task WhatNobodyWaitedForIsStoredOrThePromiseFails()
    {
        var first = _backend.SignIn("Ann");
        var second = _backend.SignIn("Ann");
        await Rename(second, "Second");
        Assert.Equal("Second", _backend.Load(second).Profile.Name);
        await Assert.ThrowsAsync<OptimisticLockException>(() => Rename(first, "First"));
        Assert.Equal("Second", _backend.Load(second).Profile.Name);

        Task Rename(PlayerState player, string name) =>
            SqlStorage.WithoutWaiting(() => _backend.Do(player, scope => scope.Profile.Name = name)).IsStored;
    }

    [Fact]
    public void NobodyWaitsForWhatAnotherOneReads()
    {
        using var together = new Barrier(4);
        var met = Enumerable.Range(0, 4).Select(_ => Task.Factory.StartNew(Read, TaskCreationOptions.LongRunning)).ToArray();
        Assert.All(met, one => Assert.True(one.Result));

        bool Read() => _backend.Storage.Database.Read(_ => together.SignalAndWait(TimeSpan.FromMinutes(1)));
    }

    [Fact]
    public void OnlyEventsMakeANewVersion()
    {
        var player = _backend.SignIn("Ann");
        var silent = _backend.Do(player, _ => { }, "silent");
        Assert.Equal(silent.VersionBeforeExecution, silent.VersionAfterExecution);
        Assert.Equal(silent.CreatedAt, _backend.Do(player, _ => Assert.Fail("It ran already."), "silent").CreatedAt);
        var loud = _backend.Do(player, scope => scope.Profile.Name = "Loud");
        Assert.Equal(silent.VersionAfterExecution, loud.VersionBeforeExecution);
        Assert.Equal(silent.VersionAfterExecution.Next(), loud.VersionAfterExecution);

        var since = _backend.Engine.FindTransactions(
            player, OperationSource.ClientApi, silent.VersionAfterExecution, loud.VersionAfterExecution);
        Assert.Equal(loud.Events.Select(change => change.Event), since.SelectMany(change => change.Events).Select(change => change.Event));
    }

    [Fact]
    public void ACatalogGrowsPartByPart()
    {
        var catalog = _backend.Storage.Catalog;
        var before = catalog.GetLatest();
        Assert.Same(before, catalog.GetLatest());
        var part = CatalogPartId.ValueOf("more");
        var saved = catalog.Save(part, TestCatalog.Data(blueprints: [TestCatalog.Blueprint("shield")]));
        Assert.True(saved.CompareTo(before.Version) > 0);
        Assert.Equal((saved, 2), (catalog.GetLatest().Version, catalog.GetLatest().ItemBlueprints.Count()));

        // Another program may change it, and clients hear of deletions by the version.
        using var other = SqlStorage.Open(_backend.Database);
        var deleted = other.Catalog.Delete(part);
        Waiting.Until(() => catalog.GetLatest().Version == deleted);
        var latest = catalog.GetLatest();
        Assert.Equal((deleted, 1), (latest.Version, latest.ItemBlueprints.Count()));
        Assert.True(latest.Parts.Single(found => found.Id == part).Deleted);
    }

    [Fact]
    public void PartsThatDoNotFitTogetherAreNeverPublished()
    {
        var catalog = _backend.Storage.Catalog;
        var main = (CatalogPartId.ValueOf("main"), (ICatalogData)Game.CreateCatalog());
        var before = catalog.GetLatest().Version;
        Assert.ThrowsAny<Exception>(() => catalog.Save(CatalogPartId.ValueOf("copy"), Game.CreateCatalog()));
        Assert.Equal(before, catalog.Publish(new[] { main }.ToDictionary()));

        // An item that moves to another part is in one of them at any time.
        var moved = CatalogPartId.ValueOf("other");
        catalog.Publish(new[] { (moved, main.Item2) }.ToDictionary());
        Assert.Equal([Game.Sword], catalog.GetLatest().ItemBlueprints.Select(item => item.Id));
        Assert.Equal([moved], catalog.GetLatest().Parts.Where(part => !part.Deleted).Select(part => part.Id));
        _backend.SignIn("Ann");
    }

    [Fact]
    public void ATokenOpensOnePlayer()
    {
        var tokens = _backend.Storage.InstallTokens;
        var ann = new PlayerId("Ann");
        var (first, second) = (tokens.Create(ann), tokens.Create(ann));
        Assert.Equal((Option.Some(ann), Option.Some(ann)), (tokens.FindPlayer(first), tokens.FindPlayer(second)));
        Assert.True(tokens.FindPlayer(first.ToUpperInvariant()).IsEmpty);
    }

    [Fact]
    public void MembersOfASquadFollowItsEvents()
    {
        var squads = _backend.Storage.Squads;
        var id = new SquadId("abc");
        var now = _backend.UtcNow;
        var squad = new SquadSnapshot(now, new PlayerId("Ann"), new LobbyId("duo"), []);
        Assert.Equal(1, squads.Save(id, 0, squad, [], now));
        Assert.Throws<OptimisticLockException>(() => squads.Save(id, 0, squad, [], now));
        ISquadEvent[] events = [new LobbyIdChanged(new LobbyId("trio")), new PlayerLeft(new PlayerId("Ann"))];
        Assert.Equal(2, squads.Save(id, 1, squad with { LobbyId = new LobbyId("trio") }, events[..1], now));
        Assert.Equal(3, squads.Save(id, 2, squad, events[1..], now.AddMinutes(1)));
        Assert.Throws<OptimisticLockException>(() => squads.Save(id, 2, squad, events, now));

        Assert.Equal(3, squads.Load(id).Value.Version);
        var (version, since) = squads.FindEvents(id, 1);
        Assert.Equal(3, version);
        Assert.Equal(events, Serializer.SquadEventsFromBytes(since));
        for (var change = 3; change < 600; change++) squads.Save(id, change, squad, events[..1], now.AddMinutes(1));
        Assert.Equal((1, 0), (squads.FindEvents(id, 1).Version, squads.FindEvents(id, 1).Events.Length));
        Assert.Equal(600, squads.FindEvents(id, 590).Version);
        Assert.Equal(0, squads.DeleteInactive(now.AddMinutes(1)));
        Assert.Equal(1, squads.DeleteInactive(now.AddMinutes(2)));
        Assert.True(squads.Load(id).IsEmpty);
        Assert.Empty(squads.FindEvents(id, 0).Events);
    }

    [Fact]
    public void OperatorsFindPlayers()
    {
        var ann = _backend.SignIn("Ann");
        _backend.UtcNow += TimeSpan.FromHours(1);
        var bob = _backend.SignIn("Bob");
        _backend.Do(ann, player =>
        {
            player.Profile.Name = "100% Ann Анна";
            player.Profile.Attributes["level"] = 7;
            player.Profile.Attributes["title"] = "text";
        });
        var queries = _backend.Storage.Queries;
        Assert.Equal([ann.PlayerId], ((IFindPlayersByNameQuery)queries).Execute("0% a", 9).Select(found => found.Id));
        Assert.Equal([ann.PlayerId], ((IFindPlayersByNameQuery)queries).Execute("анна", 9).Select(found => found.Id));
        Assert.Equal([bob.PlayerId], ((IFindPlayersByNameQuery)queries).Execute("player b", 9).Select(found => found.Id));
        Assert.Equal([_backend.UtcNow], ((IPlayerLastActiveQuery)queries).Execute(1).Select(found => found.LastActionAt.UtcDateTime));

        var byAttributes = (IFindPlayersByAttributesQuery)queries;
        Assert.Equal([ann.PlayerId], byAttributes.Execute([new IntRangeAttributeFilter("level", 7, 9)], 9));
        Assert.Equal([ann.PlayerId], byAttributes.Execute([new IntAttributeFilter("level", 8, ComparisonOperator.LessThan)], 9));
        Assert.Empty(byAttributes.Execute([new IntAttributeFilter("title", 8, ComparisonOperator.NotEquals)], 9));

        var page = ((IPlayerTransactionsPageQuery)queries).Execute(ann.Session, Option.Some(_backend.UtcNow), default, 0, 1);
        Assert.Equal((1, "Execute custom action."), (page.TotalItemsCount, page.Items.Single().Description));
        Assert.Equal(2, ((IPlayerTransactionsPageQuery)queries).Execute(ann.Session, default, default, 1, 1).TotalItemsCount);
    }

    [TaskHandler("a")]
    private sealed class TaskA : ITaskHandler
    {
        public void Handle(ITaskContext context, IReadonlyBundle parameters)
        {
        }
    }

    [TaskHandler("b")]
    private sealed class TaskB : ITaskHandler
    {
        public void Handle(ITaskContext context, IReadonlyBundle parameters)
        {
        }
    }
}
