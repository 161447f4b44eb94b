using Backend.Matches;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.GameGateway.Client.Domain.Model;
using Nexarch.Gateway.Client.Domain.Model;

namespace Backend.Tests;

/// <summary>A match server may tell players an address at which nobody finds it.</summary>
public sealed class UnreachableServerTests
{
    private const int Never = -1;

    private static readonly GameHost Good = new("10.0.0.1", "good", "arena", 7777);
    private static readonly GameHost Other = new("10.0.0.2", "other", "elsewhere", 7777);

    [Fact]
    public async Task ItsMatchesAreNobodysFaultAndGoToAnother()
    {
        await using var backend = new TestBackend(isService: true);
        using var unreachable = backend.ConnectMatchServer();
        using var good = backend.ConnectMatchServer();
        using var ann = backend.ConnectFromOutside();
        await ann.SignIn();
        unreachable.Attributes[HostAttributes.Unvisited] = Never;
        for (var match = 0; match < 4; match++)
        {
            var hosting = unreachable.Host();
            var found = Assert.IsType<ServerGameFoundResult>(await ann.FindGame());
            Assert.Equal((await hosting).Id, found.GameId);
            await ann.Api.CancelFindGameAsync();
        }

        await good.Connect();
        await good.Offer(room: 1);
        await TestClient.Search(ann);
        backend.Clock.Turn(1.5);
        Assert.Empty(await unreachable.Offer(room: 1));
        Assert.Single(await good.Offer(room: 1));
    }

    /// <param name="visitedAgo">So many seconds ago somebody was in a match there; null where the server doesn't say.</param>
    [Theory]
    [InlineData(Never, 3, 1, true, "nobody was ever there")]
    [InlineData(Never, 2, 1, false, "two may have changed their minds")]
    [InlineData(600, 100, 1, false, "somebody wants to bring it into disrepute")]
    [InlineData(600, 3, 3, true, "its address was good, and is no more")]
    [InlineData(0, 100, 100, false, "others play there")]
    [InlineData(null, 100, 100, false, "it is older")]
    [InlineData(Never, 100, 100, false, "it is too busy to say that they were there", 10)]
    public void ItIsAvoidedWhereOnlyItCanBeToBlame(
        int? visitedAgo, int players, int networks, bool isAvoided, string why, int silence = 0)
    {
        var now = DateTime.UtcNow;
        var servers = new MatchServers("duels", now);
        servers.Greet(Other, ReadonlyBundle.Empty, now);
        Greet(servers, visitedAgo, now);
        servers.NoteMatch(Good.Id, now);
        for (var player = 0; player < players; player++) Miss(servers, now.AddSeconds(silence), $"network {player % networks}");
        Assert.True(isAvoided != servers.IsNext(Good.Id, now.AddSeconds(1)), why);

        // Alone it still gets what there is.
        servers.Remove(Other.Id);
        Assert.True(servers.IsNext(Good.Id, now.AddSeconds(1)));
    }

    [Fact]
    public void ItComesBackOnceItsFaultIsMended()
    {
        var now = DateTime.UtcNow;
        var servers = new MatchServers("duels", now);
        for (var minute = 0; minute < 12; minute++, now = now.AddMinutes(1))
        {
            servers.Greet(Other, ReadonlyBundle.Empty, now);
            Greet(servers, Never, now);
            // One match in five minutes finds out.
            Assert.Equal(minute % 5 == 0, servers.IsNext(Good.Id, now));
            if (minute % 5 != 0) continue;
            servers.NoteMatch(Good.Id, now);
            for (var player = 0; player < 3; player++) Miss(servers, now, "home");
        }

        Greet(servers, 1, now);
        Assert.True(servers.IsNext(Good.Id, now));
    }

    private static void Greet(MatchServers servers, int? visitedAgo, DateTime now) => servers.Greet(
        Good,
        visitedAgo is { } seconds
            ? new ReadonlyBundle(new Dictionary<BundlePath, BundleValue> { [HostAttributes.Unvisited] = seconds }, copyOnWrite: false)
            : ReadonlyBundle.Empty,
        now);

    private static void Miss(MatchServers servers, DateTime now, string network)
    {
        var readyAt = now.AddSeconds(-30);
        var player = new Search("ann", "", new(() => null!), readyAt) { Network = network, ToldAt = readyAt };
        servers.NoteMissing(new OpenGame(GameId.Generate(), Good, [player], readyAt) { ReadyAt = readyAt }, player, now);
    }
}
