using System.Diagnostics;
using Nexarch.Domain.Model.Matchmaking.Exceptions;
using Nexarch.Gateway.Client.Domain.Model;
using Session.Models;

namespace Session.Tests;

public sealed class SquadTests
{
    [Fact]
    public void FriendsAreASquadAfterTheLongestMatchUntilOneOfThemClosesTheGame()
    {
        using var service = new TestService();
        using var ann = new TestPlayer(service.Link);
        using var bob = new TestPlayer(service.Link, beside: ann);
        foreach (var friend in new[] { ann, bob }) friend.Until(() => friend.State == ApplicationState.Idle);
        var catalog = ann.Meta.Catalog;
        var longest = TimeSpan.FromSeconds(catalog.Raw.Settings.GetInt("match_MaxCombatDurationS", 0));
        Assert.True(catalog.SquadConfig.InactivityTimeout > 2 * longest && catalog.SquadConfig.IdLifeTimeAfterLeave > 2 * longest);

        ann.Wait(ann.Meta.CreateAndJoinSquad());
        var squad = ann.Meta.Squad!;
        bob.Wait(bob.Meta.JoinSquad(squad.SquadId.Value));
        ann.Wait(ann.Meta.UpdateSquad());
        Assert.Equal([ann.Meta.PlayerId, bob.Meta.PlayerId], squad.Snapshot.Players.Select(member => member.PlayerId.Value));
        bob.Dispose();
        // On a busy machine his goodbye takes a while. Without one the backend misses him after 30 seconds.
        var waited = Stopwatch.StartNew();
        do ann.Wait(ann.Meta.UpdateSquad());
        while (squad.Snapshot.Players.Count() > 1 && waited.Elapsed.TotalSeconds < 25);
        Assert.Equal([ann.Meta.PlayerId], squad.Snapshot.Players.Select(member => member.PlayerId.Value));
    }

    [Fact]
    public void WhoeverClosesTheGameWhileHisSquadSearchesLetsNobodyWait()
    {
        using var service = new TestService();
        using var ann = new TestPlayer(service.Link);
        using var bob = new TestPlayer(service.Link, beside: ann);
        foreach (var friend in new[] { ann, bob }) friend.Until(() => friend.State == ApplicationState.Idle);
        ann.Wait(ann.Meta.CreateAndJoinSquad());
        bob.Wait(bob.Meta.JoinSquad(ann.Meta.Squad!.SquadId.Value));
        var ticket = ann.Wait(ann.Meta.CreateMatchmakingTicket()).TicketId;
        bob.Session.Model.Execute.StartSquadGameSearching(ticket);
        bob.Until(() => bob.State == ApplicationState.GameSearching);
        Assert.IsType<InProgressResult>(ann.Wait(ann.Meta.FindSquadGameAsync(TimeSpan.Zero, ticket)));

        bob.Session.Model.Execute.Dispose();
        // On a busy machine he is gone before his goodbye has arrived. This comes after it.
        bob.Wait(bob.Meta.UpdateSquad());
        Assert.IsType<MatchmakingTicketNotFound>(
            Assert.Throws<AggregateException>(() => ann.Wait(ann.Meta.FindSquadGameAsync(TimeSpan.Zero, ticket))).InnerException);
    }

    /// <summary>On a busy machine the client is signed in again before it hears that its order was lost.</summary>
    [Fact]
    public void AnOrderThatWentWithItsLinkIsLostAlsoWhenThereIsAnotherOne()
    {
        using var service = new TestService();
        using var ann = new TestPlayer(service.Link);
        ann.Until(() => ann.State == ApplicationState.Idle);
        Assert.True(ann.Wait(LateAnswers.Ask(ann, () => ann.Meta.JoinSquad("ABC123"))).IsLost);
    }
}
