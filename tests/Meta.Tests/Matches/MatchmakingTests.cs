/*
 * Checks how players are matched: how settings are read, how the distance between players is
 * measured, how the smallest team grows with waiting, and when a match can be planned. Config and
 * Bundle turn pairs of path and value into settings for the parts tested alone. For whole plans,
 * Duels makes a catalog for one against one and Search makes a waiting player, and Plan gives null
 * when these may not meet yet. Heed is checked for which attributes it takes over from a player.
 */
using Nexarch.Infrastructure.Ephemeral;
using Nexarch.Sandbox;

namespace Tharn.Meta.Tests;

public sealed class MatchmakingTests
{
    [Fact]
    public void GroupsSayHowLongTheirPlayersWaitAndForWhom()
    {
        var config = Config(
            ("mm/hard_match_time", 20), ("mm/bot_match_time", "1m"), ("mm/unreachable_ping_time", "9s"), ("mm/drop_team_slot_k", "0.5, 2"));
        // A bare 20 is read as seconds, and "1m" as 60 of them. The 7 is the default for bad ping,
        // which is not set here.
        Assert.Equal([20, 60, 7, 9],
            new[] { config.HardMatchTime, config.BotMatchTime, config.BadPingWaitTime, config.UnreachablePingWaitTime }
            .Select(time => time.TotalSeconds));
        // Two factors are given; the remaining slots are filled with 1, which leaves their weight
        // unchanged.
        Assert.Equal([0.5, 2, 1, 1, 1], config.DropTeamSlotK);
        Assert.True(config.MaxDistanceSoft < config.MaxDistanceHard);
    }

    [Fact]
    public void PlayersStandByGearAndByWhatTheyWin()
    {
        var config = Config(("win_rate/matchmaking_vector_k", 2.0));
        var average = MatchmakingVector.Create(config, 1000, default);
        Assert.Equal([1000, 1000], average.Components);
        // The second component is the gear score times the factor times the win rate: 1003 * 2.0 *
        // 996 / 2006 = 996. A player without a win rate gets the plain score there, 1000. The
        // differences are thus 3 and 4, and the distance is the root of 9 + 16, which is 5.
        var loser = MatchmakingVector.Create(config, 1003, new WinRate(996 / 2006.0).AsOption());
        Assert.Equal(5, average.Distance(loser), 6);
        Assert.False(average.IsWithinDistance(loser, 4.9));
        Assert.StartsWith("Unexpected components count: (v1Dimensions=1,v2Dimensions=2)", Assert.Throws<ArgumentException>(
            () => MatchmakingVector.Distance([1], [1, 2])).Message);
    }

    [Theory]
    [InlineData(10, 3)]
    [InlineData(30, 4)]
    [InlineData(45, 4)]
    [InlineData(60, 6)]
    public void TheLeastTeamGrowsWithTheWait(int seconds, int size)
    {
        // A size applies from its second onwards, so 30 seconds already give 4. Size 5 has no
        // entry and is skipped: at 45 seconds it is still 4, and at 60 it becomes 6.
        var teams = TeamSizeConfig.Create(Bundle(
            ("mm/min_team_size", 3), ("mm/team_size_limit_seconds_3", 1), ("mm/team_size_limit_seconds_4", 30),
            ("mm/team_size_limit_seconds_6", 60)));
        Assert.Equal((size, 6), (teams.MinTeamSize(TimeSpan.FromSeconds(seconds)), teams.MaxTeamSize));
    }

    /// <summary>
    /// The smallest size must be above zero and the largest not below it. A largest size of
    /// int.MaxValue is refused too, so the setting can't be used to say "no limit".
    /// </summary>
    [Theory]
    [InlineData(0, 6, "Invalid min team size: (minTeamSize=0)")]
    [InlineData(3, 2, "Invalid max team size: 2")]
    [InlineData(3, int.MaxValue, "Invalid max team size: 2147483647")]
    public void NoTeamIsEmptyOrWithoutEnd(int min, int max, string mistake) => Assert.Equal(mistake, Assert.Throws<UnmetConditionException>(
        () => TeamSizeConfig.Create(Bundle(("mm/min_team_size", min), ("mm/max_team_size", max)))).Message);

    /// <param name="ping">To the region of the match server that asks; null for a player who has measured nothing.</param>
    [Theory]
    [InlineData(50L, 0, true)]
    [InlineData(150L, 4, false)]
    [InlineData(150L, 5, true)]
    [InlineData(MatchmakingAttributes.NoPing, 8, false)]
    [InlineData(MatchmakingAttributes.NoPing, 9, true)]
    [InlineData(null, 0, true)]
    public void PlayersWaitAWhileForANearServer(long? ping, int waited, bool plays)
    {
        // A ping of 150 is above the 100 allowed and has to wait 5 seconds, while NoPing has to
        // wait 9. A player with no ping at all is not held back. The other player's ping of 10 is
        // good, so only the first decides.
        Searcher[] two = [Search("one", 1, ping, waited), Search("other", 1, 10L, waited)];
        var server = Bundle((MatchmakingAttributes.Region, "north"));
        Assert.Equal(plays, new TharnMatchmaker().Plan(Duels(), two, server) is not null);
        // Without a region there is nothing to compare pings with, so the same two players are
        // matched whatever their ping or wait.
        Assert.NotNull(new TharnMatchmaker().Plan(Duels(), two, ReadonlyBundle.Empty));
        Assert.NotNull(new TharnMatchmaker().Plan(Duels(), two, server: null));
    }

    [Fact]
    public void ALeagueMayCountSomeSlotsForMore()
    {
        // Scores of 1 and 2 lie 1 apart, beyond the soft distance of 0.6 that holds for players
        // who have not waited. A factor of 0.5 on their only slot brings that down to 0.5, and
        // they may meet.
        Searcher[] two = [Search("one", 1, 10L, 0), Search("other", 2, 10L, 0)];
        Assert.Null(new TharnMatchmaker().Plan(Duels(), two, ReadonlyBundle.Empty));
        Assert.NotNull(new TharnMatchmaker().Plan(Duels(("mm/drop_team_slot_k", "0.5")), two, ReadonlyBundle.Empty));
    }

    /// <summary>Whatever can't be read later would keep everybody from playing.</summary>
    [Fact]
    public void NobodySaysOfHimselfWhatOthersCanNotReadOrHowStrongHeIs()
    {
        var matchmaker = new TharnMatchmaker();
        // An array of bools is no value for a ping or a seat key, so the whole message is refused
        // instead of the one attribute being dropped.
        foreach (var path in new[] { MatchmakingAttributes.RegionPingPrefix + "north", MatchmakingAttributes.SeatKey.Value })
            Assert.Throws<NexarchException>(() => matchmaker.Heed(Bundle((path, new[] { true }))));

        var said = Bundle(
            (MatchmakingAttributes.RegionPingPrefix + "north", 50L), (MatchmakingAttributes.SeatKey, "key"), ("wait_time", TimeSpan.Zero));
        // The win rate and the experiment group are left out without an error, whatever their
        // value, so a player can't set them himself. The rest comes back unchanged.
        Assert.Equal(said, matchmaker.Heed(Bundle([
            .. said.Select(one => (one.Key, one.Value)), (TharnMatchmakingInfoProvider.WinRateAttr, double.NaN),
            (TharnMatchmakingInfoProvider.SpawnTypeExperimentGroupAttr, 1)])));
    }

    /// <summary>One against one, and nobody meets whom he is no match for.</summary>
    private static ICatalog Duels(params (BundlePath, BundleValue)[] league) => new TestCatalog()
        .Set("mm/use_league_based_settings", true).Set("mm/max_ping", 100L)
        .With("bronze", [("mm/max_team_size", 1), ("mm/max_distance_soft", 0.6), ("mm/bad_ping_time", "5s"),
            (MatchingConfig.UnreachablePingTimePath, "9s"), .. league]).Raw();

    /// <summary>
    /// The score is given both as a total and as the only slot, so the two agree. A null ping
    /// leaves the attribute out altogether, which differs from NoPing. The region "north" has to
    /// match the one the server names.
    /// </summary>
    private static Searcher Search(string id, double gearScore, long? ping, int waited)
    {
        var about = new DetachedMutableBundle
        {
            [TharnMatchmakingInfoProvider.GearScoreAttr] = gearScore,
            [TharnMatchmakingInfoProvider.SlotsGearScoreAttr] = new[] { gearScore },
        };
        if (ping is { } milliseconds) about[MatchmakingAttributes.RegionPingPrefix + "north"] = milliseconds;
        var player = EphemeralPlayer.Create(Catalog.Empty, InventorySnapshot.Empty).CreateSnapshot();
        return new(new GameMemberPlayer(new(id), default, player, about.ToReadonly()), TimeSpan.FromSeconds(waited));
    }

    private static MatchingConfig Config(params (BundlePath, BundleValue)[] attributes) =>
        MatchingConfig.Create(ReadonlyBundle.Empty, Bundle(attributes));

    private static IReadonlyBundle Bundle(params (BundlePath Path, BundleValue Value)[] attributes)
    {
        var bundle = new DetachedMutableBundle();
        foreach (var (path, value) in attributes) bundle[path] = value;
        return bundle.ToReadonly();
    }
}
