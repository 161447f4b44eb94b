using System.Numerics;
using Tharn.Common;
using Tharn.Net.Metrics;
using Tharn.Sim.Systems;

namespace Tharn.Tests.Systems;

public sealed class TowerTests : IDisposable
{
    private static readonly Vector3 AtTower = new(0, 0, -8), Away = new(0, 0, -50), Opposite = new(0, 0, 8);
    private readonly RulesMatch _match = new();

    public void Dispose() => _match.Dispose();

    private uint TowerId => _match.Rows.CaptureTower.IdAt(0);

    private Tharn.Common.WorldState.CaptureTower Tower => _match.Rows.CaptureTower.CmpAt(0);

    [Fact]
    public void ATowerIsTakenBrokenAndTakenByTheOthers()
    {
        var settings = _match.Rules.GamePlay[1]!;
        (settings.CapturePointProgressPerTick, settings.TowerMaxHealth) = (0.1f, 1000);
        var (tokens, score) = (_match.Rules.Tokens[1]!, _match.Rules.Score[1]!);
        (tokens.TokensPerPointCapture, tokens.TokensPerTowerKill, tokens.TokensPerTowerWeakSpotKill) = (100, 30, 7);
        (tokens.TokensPerCapturedPointPerTick, tokens.TokenAddingInterval, _match.Match.TokenAddingTick) = (0, 1000, 1000);
        (score.TeamScorePerPointCapture, score.TeamScorePerCapturePointPerTick, score.PointAddingInterval) = (500, 2, 10);
        _match.Rules.Match[1]!.MaxScore = 1e6f;
        var owner = _match.Add(0, AtTower);
        var teamMate = _match.Add(0, Away);
        var enemy = _match.Add(1, new Vector3(30, 0, 50));
        foreach (var id in (uint[])[owner, teamMate, enemy]) _match.Rows.Avatar[id]!.GameJoinTick = 0;

        _match.Tick(9);
        Assert.Equal((CapturePointState.Capturing, _match.Team(0)), (Tower.State, Tower.CaptureTeamId));
        Assert.Equal("", MatchAnalyticsHelper.GetTeamBeacons(_match.Team(0), _match.State));
        _match.TickUntil(() => Tower.State == CapturePointState.Captured, 3);
        Assert.NotEqual("", MatchAnalyticsHelper.GetTeamBeacons(_match.Team(0), _match.State));
        Assert.Equal((100, 0), (_match.Rows.AvatarTokens[owner]!.TokenCount, _match.Rows.AvatarTokens[teamMate]!.TokenCount));
        Assert.Equal(500, _match.Rows.TeamScore.CmpAt(0).Score);
        Assert.Equal(1u, _match.Rows.AvatarStatistic[owner]!.CapturedTowers);
        Assert.Equal(_match.Team(0), _match.Rows.TeamRef[TowerId + 1]!.TeamId);
        _match.Tick(20);
        Assert.InRange(_match.Rows.TeamScore.CmpAt(0).Score, 520, 540);
        _match.Health(TowerId + 1).CurrentHealth = 300;
        _match.Tick();
        Assert.Equal(800, _match.Health(TowerId).CurrentHealth);

        _match.MoveTo(owner, Away with { X = 20 });
        _match.Hit(enemy, TowerId + 1, 400);
        _match.Tick();
        Assert.Equal(400, _match.Health(TowerId).CurrentHealth);
        Assert.Null(_match.Rows.Health[TowerId + 1]);
        Assert.Equal(7, _match.Rows.AvatarTokens[enemy]!.TokenCount);
        _match.Hit(enemy, TowerId + 2, 600);
        _match.Tick(2);
        Assert.Equal((CapturePointState.Neutral, 0u), (Tower.State, _match.Rows.TeamRef[TowerId]!.TeamId));
        Assert.Equal(7 + 7 + 30, _match.Rows.AvatarTokens[enemy]!.TokenCount);
        Assert.Equal(1, _match.Rows.AvatarStatisticVolatile[enemy]!.TowersDestroyed);

        _match.MoveTo(enemy, Opposite);
        _match.TickUntil(() => Tower.State == CapturePointState.Captured, 15);
        Assert.Equal(_match.Team(1), _match.Rows.TeamRef[TowerId]!.TeamId);
        Assert.Equal(1000, _match.Health(TowerId).CurrentHealth);
        Assert.Equal(2, _match.Rows.CaptureEvents[1]!.Count);
        Assert.Empty(_match.Errors);
    }

    [Fact]
    public void TwoTeamsHoldUpACaptureAndWhoeverHeldOutInItIsRewarded()
    {
        var settings = _match.Rules.GamePlay[1]!;
        (settings.CapturePointProgressPerTick, settings.NeutralizePointProgressPerTick, settings.ResetPointProgressPerTick) = (0.05f,
            0.25f, 0.01f);
        var tokens = _match.Rules.Tokens[1]!;
        (tokens.TokensForTowerContest, tokens.TokensForTowerContestTicks, tokens.TokensPerPointCapture) = (60, 5, 0);
        (tokens.TokensPerCapturedPointPerTick, _match.Match.TokenAddingTick) = (0, 1000);
        var holder = _match.Add(0, AtTower);
        var enemy = _match.Add(1, Away);
        var late = _match.Add(0, Away with { X = 20 });
        foreach (var id in (uint[])[holder, enemy, late]) _match.Rows.Avatar[id]!.GameJoinTick = 0;
        _match.Tick(11);
        var progress = Tower.CaptureProgress;

        _match.MoveTo(enemy, Opposite);
        _match.Tick(2);
        _match.MoveTo(late, AtTower with { X = 5 });
        _match.Tick(6);
        Assert.Equal(CaptureContestState.MultipleTeams, Tower.Contest);
        Assert.Equal(progress, Tower.CaptureProgress, 2);
        Assert.False(_match.Rows.HealingArea[TowerId]!.IsEnabled);

        _match.MoveTo(enemy, Away);
        _match.TickUntil(() => Tower.State == CapturePointState.Captured, 20);
        Assert.Equal((60, 0), (_match.Rows.AvatarTokens[holder]!.TokenCount, _match.Rows.AvatarTokens[late]!.TokenCount));
    }

    /// <param name="enemyComes">Otherwise everybody just leaves.</param>
    [Theory]
    [InlineData(false, 50)]
    [InlineData(true, 2)]
    public void ACaptureLeftHalfDoneRunsBack(bool enemyComes, int ticks)
    {
        var settings = _match.Rules.GamePlay[1]!;
        (settings.CapturePointProgressPerTick, settings.NeutralizePointProgressPerTick, settings.ResetPointProgressPerTick) = (0.05f,
            0.25f, 0.01f);
        var first = _match.Add(0, AtTower);
        var second = _match.Add(1, Away);
        _match.TickUntil(() => Tower.CaptureProgress > 0.49f, 15);
        _match.MoveTo(first, Away with { X = 20 });
        if (enemyComes) _match.MoveTo(second, Opposite);
        _match.Tick(ticks - 1);
        Assert.Equal(CapturePointState.Neutralizing, Tower.State);
        _match.Tick(2);
        Assert.Equal(
            enemyComes ? (CapturePointState.Capturing, _match.Team(1)) : (CapturePointState.Neutral, 0u),
            (Tower.State, Tower.CaptureTeamId));
    }

    [Fact]
    public void ATeamHealsAtItsTowerOnceItHadSomeQuiet()
    {
        var settings = _match.Rules.GamePlay[1]!;
        (settings.CapturePointProgressPerTick, settings.TicksToStartHeal) = (1, 10);
        var area = _match.Rows.HealingArea[TowerId]!;
        (area.HealPerInterval, area.HealIntervalTicks) = (0.1f, 5);
        var own = _match.Add(0, AtTower);
        _match.Tick(3);
        _match.Health(own).CurrentHealth = 500;
        _match.Tick(9);
        Assert.Equal(500, _match.Health(own).CurrentHealth);
        _match.Tick(8);
        Assert.True(_match.Health(own).CurrentHealth >= 600);

        _match.Hit(own, own, 1);
        _match.Tick();
        var hurt = _match.Health(own).CurrentHealth;
        _match.Tick(9);
        Assert.Equal(hurt, _match.Health(own).CurrentHealth);
    }

    [Theory]
    [InlineData(10, 100)]
    [InlineData(700, 80)]
    [InlineData(1200, 60)]
    public void WhoJoinsLaterStartsWithWhatTheOthersHadTimeToEarn(int tick, float expected)
    {
        (_match.Rules.Tokens[1]!.TokensOnGameJoinTime, _match.Rules.Tokens[1]!.TokensOnGameJoinValue) = ([0, 600, 1200], [100, 80, 60]);
        _match.State.Time = tick - 1;
        var player = _match.Join(0);
        _match.Tick();
        Assert.Equal(expected, _match.Rows.AvatarTokens[player]!.TokenCount);
    }

    [Fact]
    public void ATeamThatHoldsEveryTowerScoresMoreAfterAWhile()
    {
        var rules = _match.Rules.Score[1]!;
        (rules.ScoreDominationDelayTicks, rules.ScoreDominationMultiplier) = (5, 3);
        _match.Rules.GamePlay[1]!.CapturePointProgressPerTick = 1;
        _match.Add(0, AtTower);
        _match.Tick(3);
        var team = _match.Rows.TeamScore.CmpAt(0);
        Assert.Equal(1, ScoreUtils.GetScoreDominationMultiplier(team, _match.State));
        _match.Tick(5);
        Assert.Equal(3, ScoreUtils.GetScoreDominationMultiplier(team, _match.State));
        _match.Health(TowerId).CurrentHealth = 0;
        _match.Tick();
        Assert.Equal(-1, team.ScoreDominationStartTick);
    }
}
