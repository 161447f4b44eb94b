using System.Numerics;
using Tharn.Common;
using Tharn.Sim.Systems;

namespace Tharn.Tests.Systems;

public sealed class MatchFlowTests
{
    /// <param name="players">So many have come; the rules want two.</param>
    [Theory]
    [InlineData(1, 11)]
    [InlineData(2, 1)]
    public void AMatchWaitsForItsPlayersCountsDownAndClosesAfterTheResult(int players, int expectedWait)
    {
        using var match = new RulesMatch();
        var rules = match.Rules.Match[1]!;
        (rules.MinPlayersToStartMatch, rules.MaxCombatPreparationDurationTicks, rules.MaxCombatDurationTicks,
            rules.PostCombatDurationTicks) =
            (2, 5, 20, 7);
        (match.Match.StateId, match.Match.StateTimeout) = (MatchState.PreCombat, match.State.Time + 10);
        for (var i = 0; i < players; i++) match.Join(i);

        var durations = new List<int>();
        for (var state = MatchState.PreCombat; state < MatchState.ReadyToDispose; state++)
        {
            var start = match.State.Time;
            match.TickUntil(() => match.Match.StateId != state);
            durations.Add(match.State.Time - start);
            Assert.Equal(state + 1, match.Match.StateId);
        }

        Assert.Equal([expectedWait, 6, 21, 8], durations);
    }

    [Theory]
    [InlineData(3, 3, true, MatchEndReason.Timeout, 0)]
    [InlineData(5, 3, true, MatchEndReason.Timeout, 1)]
    [InlineData(100, 40, false, MatchEndReason.Score, 1)]
    [InlineData(40, 80, false, MatchEndReason.Score, 2)]
    [InlineData(90, 95, false, MatchEndReason.Score, 0)]
    [InlineData(79, 40, false, MatchEndReason.None, 0)]
    public void TheScoreDecidesAtTheLimitOrWhenTheTimeIsUp(
        float first, float second, bool isTimeUp, MatchEndReason reason, int winner)
    {
        using var match = new RulesMatch();
        match.Rules.Match[1]!.MaxScore = 80;
        match.Rows.TeamScore.CmpAt(0).Score = first;
        match.Rows.TeamScore.CmpAt(1).Score = second;
        if (isTimeUp) match.Match.StateTimeout = match.State.Time;
        match.Tick();

        Assert.Equal((reason, winner), (match.Match.EndReason, match.Rows.TeamScore.Ids.IndexOf(match.Match.WinnerTeamId) + 1));
        Assert.True(match.Rows.TeamScore.CmpAt(0).Score <= 80);
    }

    /// <param name="victims">Of four players, two in each team.</param>
    [Theory]
    [InlineData(new[] { 0 }, MatchState.Combat, 0)]
    [InlineData(new[] { 0, 2 }, MatchState.PostCombat, 2)]
    [InlineData(new[] { 0, 1, 2, 3 }, MatchState.PostCombat, 0)]
    public void EliminationEndsWhenOneTeamAtMostHasLivesLeft(int[] victims, MatchState state, int winner)
    {
        using var match = new RulesMatch(MatchMode.Elimination);
        var players = Enumerable.Range(0, 4).Select(i => match.Add(i % 2, new Vector3(i * 10, 0, -40))).ToArray();
        foreach (var player in players) match.Rows.LifeSpawnDataList[player]!.CmpAt(0).LifeCount = 0;
        match.Tick(2);
        foreach (var victim in victims) match.Health(players[victim]).CurrentHealth = 0;
        match.Tick();

        Assert.Equal((state, winner), (match.Match.StateId, match.Rows.TeamScore.Ids.IndexOf(match.Match.WinnerTeamId) + 1));
        Assert.Equal(victims.Length, match.Rows.Eliminated.Count);
        Assert.Empty(match.Errors);
    }

    [Fact]
    public void ATeamThatStaysAwayLoses()
    {
        using var match = new RulesMatch(MatchMode.Elimination);
        var rules = match.Rules[1]!.AddMatchInactivity();
        (rules.InactiveNotifyDelay, rules.StopMatchDelay) = (10, 20);
        match.Rows[1]!.AddMatchInactivity().InactivityStartTime = -1;
        match.Add(0, new Vector3(0, 0, -40));
        match.Tick(25);
        var late = match.Join(1);
        match.Tick(25);
        Assert.Equal(match.Team(1), match.Rows.MatchInactivity[1]!.TeamId);

        match.Enter(late, new Vector3(0, 0, 40));
        match.Tick(10);
        Assert.Equal(-1, match.Rows.MatchInactivity[1]!.InactivityStartTime);

        // He may watch the kill cam to its end before he is missed.
        var game = match.Rules.GamePlay[1]!;
        (game.TicksOfDeath, game.TicksKillCam, game.TicksMaxKillCam) = (5, 10, 50);
        match.Health(late).CurrentHealth = 0;
        match.Rows.LifeSpawnDataList[late]!.CmpAt(0).LifeCount = 1;
        match.Tick(65 + 29);
        Assert.Equal(MatchState.Combat, match.Match.StateId);
        match.Tick(2);
        Assert.Equal((MatchEndReason.SpawnTimeout, match.Team(0)), (match.Match.EndReason, match.Match.WinnerTeamId));
    }

    [Fact]
    public void DevelopersCanKillEnrichTeleportAndEndTheMatch()
    {
        using var match = new RulesMatch();
        var cheats = new CheatHandler(match.State);
        var self = match.Add(0, new Vector3(0, 0, -40));
        var ally = match.Add(0, new Vector3(10, 0, -40));
        var enemy = match.Add(1, new Vector3(0, 0, 40));
        match.Tick(2);

        cheats.SetTokens(self, 500);
        cheats.ApplyHaste(self);
        cheats.ApplySpawnTeleport(self, 6 + 6 + 1 + 14);
        cheats.Kill(self, CheatKillCommandType.Enemies);
        cheats.Kill(99, CheatKillCommandType.Total);
        cheats.ApplySpawnTeleport(98, 0);
        match.Tick();
        Assert.True(match.Rows.AvatarTokens[self]!.TokenCount >= 500);
        Assert.NotNull(match.Rows.CheatHaste[self]);
        Assert.Equal(match.World.Map!.Towers[0].Team2SpawnPoints[0].Position, match.Rows.CTransform[self]!.Position);
        Assert.Equal([enemy], match.Rows.Dead.Ids.ToArray());
        Assert.Equal(["Can't find client with id: 99", "Can't find client with id: 98"], match.Errors);

        cheats.ApplyGameEnd(match.Team(1));
        match.Tick();
        Assert.Equal((MatchEndReason.Score, match.Team(1)), (match.Match.EndReason, match.Match.WinnerTeamId));
        Assert.Null(match.Rows.Dead[ally]);
    }
}
