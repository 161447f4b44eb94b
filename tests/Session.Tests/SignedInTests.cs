using Engine;
using Session.Analytics;
using Session.Models;

namespace Session.Tests;

public sealed class SignedInTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhatAPlayerBuysAndImprovesIsHisAfterARestart(bool isRemote)
    {
        using var service = new TestService(isRemote);
        var installation = new StoredPreferences();
        string id, kind;
        using (var player = new TestPlayer(service.Link, installation, "Runa"))
        {
            player.Until(() => player.State == ApplicationState.Idle);
            Assert.Equal(("Runa", true), (player.Meta.PlayerName, player.Meta.IsNewUser));
            (id, kind) = (player.Meta.PlayerId, player.BuySomebody());
            var (changes, bought) = (0, player.Find(kind)!);
            player.Meta.PlayerChanged += () => changes++;
            Assert.True(player.Wait(player.Meta.AddTharnExp(bought.Id.Value, bought.ExpToNextLevel)).IsSuccess);
            var improved = player.Wait(player.Meta.UpgradeTharn(bought.Id.Value));
            Assert.True(improved.IsSuccess);
            Assert.NotEmpty(improved.Events);
            Assert.Equal(2, changes);
        }

        service.Stop();
        service.Start();
        using var again = new TestPlayer(service.Link, installation);
        again.Until(() => again.State == ApplicationState.Idle);
        Assert.Equal((id, false), (again.Meta.PlayerId, again.Meta.IsNewUser));
        Assert.Equal(2, again.Find(kind)!.Level);
    }

    /// <summary>Only a catalog that came whole says how long that takes.</summary>
    [Fact]
    public void TheStatisticsHearHowEachStartWent()
    {
        using var service = new TestService(isRemote: true);
        var link = service.Link with { CatalogStorage = new CatalogStorage(service.Folder, "test") };
        foreach (var isWhole in new[] { true, false })
        {
            var events = new Dictionary<string, IReadOnlyDictionary<string, object?>>();
            using var player = new TestPlayer(link, analytics: new AnalyticsService((name, figures) => events[name] = figures));
            player.Until(() => player.State == ApplicationState.Idle);
            Assert.Equal(isWhole, events["tech/player_catalog_load"].ContainsKey("time_ms"));
            Assert.Equal(true, events["tech/catalog_creation"]["success"]);
            Assert.Equal(1, events["connection_to_meta_success"]["attempt"]);
        }
    }

    /// <summary>However rich he is: a level that the catalog asks for holds for everybody.</summary>
    [Fact]
    public void ANewPlayerHasThreePlacesInHisTeamAndOneCreatureToBuy()
    {
        using var service = new TestService();
        using var player = new TestPlayer(service.Link);
        player.Until(() => player.State == ApplicationState.Idle);
        var (snapshot, first) = (player.Meta.LatestPlayerSnapshot!, 1);
        Assert.Equal([1, 2, 3], snapshot.DropTeam.FindAllOpenSlots().Select(slot => slot.Number));
        Assert.Equal(["quillback"], player.Meta.Catalog.Tharns
            .Where(tharn =>
                tharn.ShowcaseOrder.IsExists && tharn.RequiredPlayerLevel.Resolve(snapshot.Experiments).GetOrElse(first) <= first)
            .Select(tharn => tharn.BalancePrefix.Value)
            .Except(snapshot.Inventory.FindAllTharn().Select(tharn => tharn.BalancePrefix.Value)));
    }

    [Fact]
    public void AToolGetsTheCatalogWithoutAPlayer()
    {
        using var service = new TestService(isRemote: true);
        var loader = new SimpleCatalogLoader(service.Link);
        loader.LoadCatalogAsync();
        Waiting.Until(() => loader.Status is SimpleCatalogStatus.Ready or SimpleCatalogStatus.Error);
        Assert.NotNull(loader.Catalog);
    }

    [Fact]
    public void TwoClientsOfOneProcessAreTwoPlayers()
    {
        using var service = new TestService();
        using var first = new TestPlayer(service.Link, name: "Runa");
        using var second = new TestPlayer(service.Link, name: "Tavi", beside: first);
        first.Until(() =>
        {
            second.Step();
            return (first.State, second.State) == (ApplicationState.Idle, ApplicationState.Idle);
        });
        Assert.Equal(("Runa", "Tavi"), (first.Meta.PlayerName, second.Meta.PlayerName));
        Assert.NotEqual(first.Session.DeviceId, second.Session.DeviceId);

        Assert.Null(second.Find(first.BuySomebody()));
    }

    /// <summary>Whoever runs one of them could else take the player's place at the others.</summary>
    [Fact]
    public void EachBackendAndEachServerWithoutOneKnowsAnInstallationByASecretOfItsOwn()
    {
        var installation = new StoredPreferences();
        var secrets = new (string Backend, string? Server)[]
        {
            ("one", null), ("one", null), ("other", null), ("one", "friend's"), ("one", "stranger's"),
        }.Select(place =>
        {
            using var player = new TestPlayer(new RemoteBackend(place.Backend, 1), installation, matchServer: place.Server);
            return player.Session.DeviceId;
        }).ToList();
        Assert.Equal(secrets[0], secrets[1]);
        Assert.Equal(4, secrets.Distinct().Count());
        Assert.DoesNotContain(installation.GetString("DeviceKey"), secrets);
    }

    [Fact]
    public void ARefusalIsToldAndChangesNothing()
    {
        using var service = new TestService();
        using var player = new TestPlayer(service.Link);
        player.Until(() => player.State == ApplicationState.Idle);
        var version = player.Meta.LatestPlayerSnapshot!.Version;
        var refused = player.Wait(player.Meta.UpgradeTharn(12345));
        Assert.Equal((false, false), (refused.IsSuccess, refused.IsLost));
        Assert.Equal(version, refused.Player!.Version);
        Assert.Throws<ArgumentException>(() => player.Meta.SetNameAsync(" ").IsFaulted);
    }
}
