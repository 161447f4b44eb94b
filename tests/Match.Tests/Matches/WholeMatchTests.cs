using Engine;
using Tharn.Common;
using Tharn.Sim.Systems;
using Xunit.Abstractions;

namespace Match.Tests.Matches;

public sealed class WholeMatchTests(ITestOutputHelper output)
{
    [Theory]
    [InlineData(MatchMode.Elimination)]
    [InlineData(MatchMode.Conquest)]
    public void Two_teams_of_bots_fight_to_the_end(MatchMode mode)
    {
        using var runtime = new Runtime();
        using var game = ArenaGame.Create(mode, seed: 7);
        var gs = game.CurrentGameState;
        while (game.MatchState != MatchState.PostCombat && gs.Time < 13_000) game.Tick();

        var match = gs.WorldState.Match[SingletonUtils.EntityId]!;
        var kills = 0u;
        foreach (var statistic in gs.WorldState.AvatarStatistic.Values) kills += statistic.Kills;
        output.WriteLine($"{match.EndReason} winner {match.WinnerTeamId} after {gs.Time} ticks, {kills} kills");
        Assert.Equal(MatchState.PostCombat, match.StateId);
        Assert.NotEqual(0u, kills);
    }
}
