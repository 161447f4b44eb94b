using System.Collections.Concurrent;
using Session.Analytics;
using Session.Models;

namespace Session.Tests;

public sealed class LostLinkTests
{
    /// <summary>The seconds are what the player's clock shows; nobody waits for them.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(20)]
    public void WhoeverLosesTheBackendIsBackWhenItIs(double seconds)
    {
        using var service = new TestService(isRemote: true);
        using var player = new TestPlayer(service.Link, name: "Runa");
        player.Until(() => player.State == ApplicationState.Idle);
        var id = player.Meta.PlayerId;

        service.Stop();
        player.Until(() => player.State == ApplicationState.ConnectingToMeta);
        Assert.Null(player.Wait(player.Meta.GetMatchResultAsync("lost")));
        Assert.True(player.Meta.IsValidSinceLastRequest);
        var lost = player.Wait(player.Meta.SetNameAsync("Nobody"));
        Assert.Equal((false, "Runa"), (lost.IsSuccess, lost.Player!.Profile.Name));
        Assert.False(player.Meta.IsValidSinceLastRequest);
        player.Pass(seconds);
        Assert.Equal((ApplicationState.ConnectingToMeta, "Runa"), (player.State, player.Meta.PlayerName));

        service.Start();
        player.Until(() => player.State == ApplicationState.Idle);
        Assert.Equal(id, player.Meta.PlayerId);
        Assert.True(player.Wait(player.Meta.SetNameAsync("Tavi")).IsSuccess);
        Assert.Equal("Tavi", player.Meta.PlayerName);
    }

    /// <summary>Whoever can't play may soon close the game.</summary>
    [Fact]
    public void ThatTheBackendIsOutOfReachIsReportedAtOnce()
    {
        using var service = new TestService(isRemote: true);
        service.Stop();
        var (last, sent) = ("", new ConcurrentBag<string>());
        using var player = new TestPlayer(
            service.Link, analytics: new AnalyticsService((name, _) => last = name) { Flush = () => sent.Add(last) });
        player.Until(() => sent.Contains("connection_to_meta_error"));
        service.Start();
    }

    /// <summary>The player's clock runs ahead of the device's here, as it does where somebody has set the device's back.</summary>
    [Fact]
    public void TheBackendsTimeGoesOnWhileTheLinkIsLostAndIsThenAskedForAnew()
    {
        using var service = new TestService(isRemote: true);
        using var player = new TestPlayer(service.Link);
        player.Until(() => player.State == ApplicationState.Idle);
        player.Pass(100);
        player.Until(() => Ahead() > 50);
        service.Stop();
        player.Until(() => player.State == ApplicationState.ConnectingToMeta);
        player.Pass(10);
        Assert.True(Ahead() > 50);

        service.Start();
        player.Until(() => player.State == ApplicationState.Idle);
        player.Until(() => Ahead() < 50);

        double Ahead() => (player.Meta.MetaServerTime - DateTimeOffset.UtcNow).TotalSeconds;
    }

    /// <summary>Nothing tells a machine that has slept whether somebody is at the other end still.</summary>
    [Fact]
    public void WhoeverWakesUpHasANewLinkAtOnce()
    {
        using var service = new TestService(isRemote: true);
        using var player = new TestPlayer(service.Link);
        player.Until(() => player.State == ApplicationState.Idle);
        player.Leap(3600);
        player.Until(() => player.State == ApplicationState.ConnectingToMeta);
        player.Until(() => player.State == ApplicationState.Idle);
    }

    [Fact]
    public void WhatWasOrderedBeforeTheLinkWasLostIsDoneOnceAndAnswered()
    {
        using var service = new TestService(isRemote: true);
        using var line = new LossyLine(service.Port);
        using var player = new TestPlayer(service.LinkAt(line.Port));
        player.Until(() => player.State == ApplicationState.Idle);
        var spin = player.Meta.LatestPlayerSnapshot!.Gacha.First();
        var before = spin.TotalSpinsCount;

        line.LosesAnswers = true;
        var spun = player.Meta.GachaSpinPayed(spin.Kind.Value, spin.NextSpin.Id.ToString());
        player.Pass(2);
        using (var other = new TestPlayer(service.Link, beside: player)) other.Until(() => other.State == ApplicationState.Idle);
        Assert.False(spun.IsCompleted);
        line.LosesAnswers = false;
        line.Break();

        var answer = player.Wait(spun);
        Assert.True(answer.IsSuccess);
        Assert.NotEmpty(answer.Events);
        Assert.Equal(before + 1, player.Wait(player.Meta.GetPlayerSnapshot(true)).Player!.Gacha.First().TotalSpinsCount);
    }

    [Fact]
    public void WhatWasOrderedIsDoneAlsoWhenItsLossIsHeardOnlyOnTheNextLink()
    {
        using var service = new TestService();
        using var player = new TestPlayer(service.Link);
        player.Until(() => player.State == ApplicationState.Idle);
        Assert.True(player.Wait(LateAnswers.Ask(player, () => player.Meta.SetNameAsync("Tavi"))).IsSuccess);
    }

    /// <summary>The player has come further than the older database knows, and what he has paid for is granted there anew.</summary>
    [Fact]
    public void WhatWasBoughtWhileAnOlderDatabaseCameBackIsShown()
    {
        const string Receipt = """{ "Store": "Test", "TransactionID": "12ff90dd", "Payload": "amber_100" }""";
        using var service = new TestService(isRemote: true);
        using var line = new LossyLine(service.Port);
        using var player = new TestPlayer(service.LinkAt(line.Port));
        player.Until(() => player.State == ApplicationState.Idle);
        var copy = service.Copy();
        player.Until(() => player.State == ApplicationState.ConnectingToMeta);
        player.Until(() => player.State == ApplicationState.Idle);
        foreach (var name in (string[])["Ann", "Bea", "Cleo"]) Assert.True(player.Wait(player.Meta.SetNameAsync(name)).IsSuccess);

        line.LosesAnswers = true;
        var lost = player.Meta.HandleReceipt(Receipt);
        service.Restore(copy);
        line.LosesAnswers = false;
        line.Break();
        Assert.False(player.Wait(lost).IsSuccess);
        player.Until(() => player.State == ApplicationState.Idle);
        Assert.Single(player.Wait(player.Meta.HandleReceipt(Receipt)).PurchaseTransactions);
        Assert.Empty(player.Wait(player.Meta.HandleReceipt(Receipt)).PurchaseTransactions);
    }

    [Fact]
    public void ABackendThatIsGoneForGoodIsAskedForEverAndNothingHangs()
    {
        using var service = new TestService(isRemote: true);
        var player = new TestPlayer(service.Link);
        player.Until(() => player.State == ApplicationState.Idle);
        var asked = player.Meta.GetPlayerSnapshot(reloadFromServer: true);
        service.Stop();
        Assert.NotNull(player.Wait(asked));
        player.Pass(600);
        Assert.Equal(ApplicationState.ConnectingToMeta, player.State);
        player.Dispose();
        service.Start();
    }

    [Fact]
    public void ANewCatalogIsTakenOverAndMayEndAnOldClient()
    {
        using var service = new TestService(isRemote: true);
        using var player = new TestPlayer(service.Link);
        player.Until(() => player.State == ApplicationState.Idle);
        var old = player.Meta.Catalog;

        service.Restart("news_of_the_day", "none");
        player.Until(() => player.State == ApplicationState.ConnectingToMeta);
        player.Until(() => player.State == ApplicationState.Idle);
        Assert.True(player.Meta.Catalog.Raw.Version.Value > old.Raw.Version.Value);
        Assert.True(player.Wait(player.Meta.SetNameAsync("Tavi")).IsSuccess);

        service.Restart("obsolete_version_android/0", "https://example.org/new");
        player.Until(() => player.State == ApplicationState.VersionIsObsolete);
        Assert.Equal("https://example.org/new", player.Session.Model.Execute.UpdateURL);
    }

    /// <summary>His catalog may come from those who run a service, too.</summary>
    [Fact]
    public void NobodysVersionEndsInAWorldOfHisOwn()
    {
        using var service = new TestService();
        service.Restart("obsolete_version_android/0", "https://example.org/new");
        using var player = new TestPlayer(service.Link);
        player.Until(() => player.State == ApplicationState.Idle);
    }

    [Fact]
    public void ANumberForAnOldBuildKeepsNobodyOut()
    {
        using var service = new TestService(isRemote: true);
        using var player = new TestPlayer(service.Link);
        player.Until(() => player.State == ApplicationState.Idle);
        service.Restart("obsolete_version_android/0", 8);
        player.Until(() => player.State == ApplicationState.ConnectingToMeta);
        player.Until(() => player.State == ApplicationState.Idle);
    }
}
