using Nexarch.Common;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure;
using Nexarch.Persistence.Sql;
using Nexarch.Sandbox;
using Nexarch.Serialization;
using Nexarch.TestGame;
using Nexarch.Tests.Domain;
using Nexarch.Tests.Engines;

namespace Nexarch.Tests.Persistence;

public sealed class HistoryTests : IDisposable
{
    private readonly TestBackend _backend = new(Game.CreateCatalog());

    public void Dispose() => _backend.Dispose();

    [Fact]
    public void APlayerIsTheSameWithoutHisHistory()
    {
        var player = _backend.SignIn("Ann");
        for (var change = 0; change < 130; change++) _backend.Do(player, scope => scope.Profile.Name = $"Ann {change}", $"change {change}");
        var before = _backend.Load(player);
        _backend.UtcNow = _backend.UtcNow.AddDays(1);
        _backend.Storage.History.ForgetDeeds(_backend.UtcNow);
        _backend.Do(player, scope => scope.Profile.Name = "Anna");
        Assert.Equal("Anna", _backend.Load(player).Profile.Name);
        TestPlayers.AssertEqual(before, _backend.Load(player) with { Profile = before.Profile });

        // What he is made of stays, and nothing else.
        var left = _backend.Engine.FindTransactions(player, OperationSource.ClientApi, new(0), new(int.MaxValue));
        Assert.InRange(left.Count, 1, 50);
    }

    /// <summary>One player alone could fill the disk, also with orders that change nothing.</summary>
    [Fact]
    public void AHistoryHasAnEnd()
    {
        var player = _backend.SignIn("Ann");
        _backend.SignIn("Bob");
        for (var change = 0; change < 70; change++) _backend.Do(player, scope => scope.Profile.Name = $"Ann {change}");
        _backend.Storage.Database.Write(session => session.Execute(
            """
            INSERT INTO transactions
            WITH RECURSIVE orders(number) AS (SELECT 1 UNION ALL SELECT number + 1 FROM orders WHERE number < 20000)
            SELECT p.player_id, 'order ' || number, version, version, 0, 0, '', events, attributes
            FROM orders, players p JOIN transactions t ON t.player_id = p.player_id AND version_after = 1 WHERE p.player_id = 'Ann'
            """));
        Assert.Equal(20_071, Count("Ann"));
        for (var order = 0; order < 64; order++) _backend.Do(player, _ => { });

        // Every now and then it is cut to 20,000. Of the first changes those after his last snapshot are left.
        Assert.InRange(Count("Ann"), 20_000, 20_063);
        Assert.Equal("Ann 69", _backend.Load(player).Profile.Name);
        Assert.Equal(1, Count("Bob"));

        int Count(string id) => _backend.Storage.Database.Read(session => session.Find(
            "SELECT count(*) FROM transactions WHERE player_id = $1", row => row.GetInt32(0), id)).Value;
    }

    /// <summary>Of many players much stays for ever, and after each start that comes first.</summary>
    [Fact]
    public void WhatStaysIsSoonPassedBy()
    {
        _backend.SignIn("Ann");
        _backend.Storage.Database.Write(session => session.Execute(
            """
            INSERT INTO transactions
            WITH RECURSIVE changes(number) AS (SELECT 2 UNION ALL SELECT number + 1 FROM changes WHERE number < 12000)
            SELECT player_id, 'change ' || number, number - 1, number, number, 0, '', events, attributes FROM changes, transactions
            """));
        _backend.Storage.History.ForgetDeeds(_backend.UtcNow);

        // He is made of these, and not of the oldest that his snapshot has.
        Assert.Equal((2, 11_999), _backend.Storage.Database.Read(session => session.Find(
            "SELECT min(version_after), count(*) FROM transactions", row => (row.GetInt32(0), row.GetInt32(1)))).Value);
    }

    /// <summary>Little is asked, and the answer could be long.</summary>
    [Fact]
    public void AHistoryIsReadPageByPage()
    {
        var player = _backend.SignIn("Ann");
        for (var device = 0; device < 30; device++)
        {
            _backend.Do(player, _ => { });
            _backend.SignIn(player, new(new(PushTokenType.Firebase, $"{device}".PadRight(4000)), null));
        }

        var (version, devices) = (new PlayerDataVersion(0), new List<string>());
        while (_backend.Engine.FindTransactions(player, OperationSource.ClientApi, version, new(int.MaxValue)) is { Count: > 0 } page)
        {
            Assert.InRange(page.Sum(transaction => Serializer.EventsToBytes(transaction.Events).Length), 1, 80_000);
            version = page.Last().VersionAfterExecution;
            devices.AddRange(page.SelectMany(transaction => transaction.Events).Select(change => change.Event).OfType<PushTokenAdded>()
                .Select(added => added.TokenId.DeviceRegistrationToken.Trim()));
        }

        Assert.Equal(Enumerable.Range(0, 30).Select(device => $"{device}"), devices);
    }

    [Fact]
    public void APaidReceiptIsKnownForEver()
    {
        _backend.Engine.AddHandlers(handlers => handlers.RegisterPurchaseHandler<Seller>());
        var player = _backend.SignIn("Ann");
        var receipt = new Receipt();
        var paid = Buy();
        for (var change = 0; change < 60; change++) _backend.Do(player, scope => scope.Profile.Name = $"Ann {change}");
        _backend.UtcNow = _backend.UtcNow.AddYears(1);
        _backend.Storage.History.ForgetDeeds(_backend.UtcNow);
        Assert.Equal(paid.VersionAfterExecution, Buy().VersionAfterExecution);
        Assert.Equal(Game.InitialGold + 5, _backend.Load(player).Wallet[Game.Gold]);

        Transaction Buy() => _backend.Engine.HandlePurchase(
            player, OperationSource.ClientApi, RequestId.Generate(), receipt, ReadonlyBundle.Empty);
    }

    /// <summary>The screen after a match shows everybody; a day later only what was won is worth keeping.</summary>
    [Fact]
    public void AMatchKeepsItsResultsAndNobodysLooks()
    {
        var engine = _backend.Engine.AddHandlersFrom<BuyCommand>()
            .SetDetermineBotStrategy(id => id.Value.StartsWith("bot:", StringComparison.Ordinal));
        var (ann, bot) = (_backend.SignIn("Ann"), Game.CreateState("bot:1"));
        var looks = _backend.Load(ann);
        var game = new FinishedGame<DuelStatistics>(
            new GameId("duel"), new[] { ann, bot }.Select(state => KeyValuePair.Create(state.PlayerId, looks)), new DuelStatistics("Ann"));
        Finish(ann);
        Finish(bot);
        _backend.Storage.History.ForgetLooks(_backend.UtcNow.AddTicks(-1));
        Assert.NotEmpty(Find(bot).Snapshot.Wallet.Money);

        _backend.Storage.History.ForgetLooks(_backend.UtcNow);
        Assert.Throws<NexarchException>(() => Find(bot));
        Assert.Equal((0, 100), (Find(ann).Snapshot.Wallet.Money.Count, Find(ann).Scoreline.Data["reward"].AsInt()));
        Finish(ann);
        Assert.Equal(Game.InitialGold + 100, _backend.Load(ann).Wallet[Game.Gold]);

        engine.ProtectPersonalData(ann);
        Assert.Empty(Find(ann).Snapshot.Wallet.Money);

        PlayerGameResult Find(PlayerState state) => engine.GetStoredPlayerGameResult(state, OperationSource.ClientApi, game.Id);

        void Finish(PlayerState state) =>
            engine.HandleFinishedGameResults(state, OperationSource.GameServerApi, RequestId.Generate(), game);
    }

    /// <summary>A match server may have been away for weeks.</summary>
    [Fact]
    public void AMatchWaitsForItsResultAndIsThenForgotten()
    {
        var games = _backend.Storage.Games;
        foreach (var state in Enum.GetValues<FoundGameState>())
            games.Add(new(new($"{state}"), "duels", "host", state, _backend.UtcNow, [1, 2]));
        _backend.Storage.History.ForgetLooks(_backend.UtcNow);
        Assert.Equal([2, 2, 0], Enum.GetValues<FoundGameState>().Select(state => games.Find(new($"{state}")).Value.Game.Length));
    }

    private sealed class Seller(IWallet wallet) : IPurchaseHandler
    {
        public void Handle(IPurchaseContext context, IPurchase purchase, IReadonlyBundle extraPayload) =>
            wallet.Grant(5, Game.Gold, CurrencySource.Paid, null);
    }

    private sealed record Receipt : IPurchase
    {
        public PurchaseId Id => new("receipt");

        public Platform Platform => new("test");

        public ProductId ProductId => new("gold5");

        public Option<string> OrderId => default;

        public Option<DateTime> PurchasedAt => default;
    }
}
