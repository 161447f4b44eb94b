namespace Tharn.Meta.Tests;

public sealed class MatchmakingTests
{
    [Fact]
    public void GroupsSayHowLongTheirPlayersWaitAndForWhom()
    {
        var config = Config(
            ("mm/hard_match_time", 20), ("mm/bot_match_time", "1m"), ("mm/unreachable_ping_time", "9s"), ("mm/drop_team_slot_k", "0.5, 2"));
        Assert.Equal([20, 60, 7, 9],
            new[] { config.HardMatchTime, config.BotMatchTime, config.BadPingWaitTime, config.UnreachablePingWaitTime }
            .Select(time => time.TotalSeconds));
        Assert.Equal([0.5, 2, 1, 1, 1], config.DropTeamSlotK);
        Assert.True(config.MaxDistanceSoft < config.MaxDistanceHard);
    }

    [Fact]
    public void PlayersStandByGearAndByWhatTheyWin()
    {
        var config = Config(("win_rate/matchmaking_vector_k", 2.0));
        var average = MatchmakingVector.Create(config, 1000, default);
        Assert.Equal([1000, 1000], average.Components);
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
        var teams = TeamSizeConfig.Create(Bundle(
            ("mm/min_team_size", 3), ("mm/team_size_limit_seconds_3", 1), ("mm/team_size_limit_seconds_4", 30),
            ("mm/team_size_limit_seconds_6", 60)));
        Assert.Equal((size, 6), (teams.MinTeamSize(TimeSpan.FromSeconds(seconds)), teams.MaxTeamSize));
    }

    [Theory]
    [InlineData(0, 6, "Invalid min team size: (minTeamSize=0)")]
    [InlineData(3, 2, "Invalid max team size: 2")]
    public void NoTeamIsEmpty(int min, int max, string mistake) => Assert.Equal(mistake, Assert.Throws<UnmetConditionException>(
        () => TeamSizeConfig.Create(Bundle(("mm/min_team_size", min), ("mm/max_team_size", max)))).Message);

    private static MatchingConfig Config(params (BundlePath, BundleValue)[] attributes) =>
        MatchingConfig.Create(ReadonlyBundle.Empty, Bundle(attributes));

    private static IReadonlyBundle Bundle(params (BundlePath Path, BundleValue Value)[] attributes)
    {
        var bundle = new DetachedMutableBundle();
        foreach (var (path, value) in attributes) bundle[path] = value;
        return bundle.ToReadonly();
    }
}
