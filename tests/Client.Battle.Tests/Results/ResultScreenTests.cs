using Engine;
using Tharn.Common;
using static Client.Battle.Tests.ResultFixture;

namespace Client.Battle.Tests;

/// <summary>What a player reads after a match.</summary>
public sealed class ResultScreenTests : IDisposable
{
    private readonly ResultFixture _fixture = new();

    private PostCombatStatisticWidget Screen => _fixture.Screen;

    private RehearsedResult Result => _fixture.Result;

    public void Dispose()
    {
        var errors = _fixture.Errors.ToArray();
        _fixture.Dispose();
        Assert.Empty(errors);
    }

    [Theory]
    [InlineData(RehearsedFight.OwnTeam, MatchEndReason.SpawnTimeout, "Victory | No enemy is left in the fight",
        "No enemy is left in the fight")]
    [InlineData(RehearsedFight.OtherTeam, MatchEndReason.Elimination, "Defeat | None of your team is left in the fight | 742",
        "The enemy outlasted you")]
    [InlineData(RehearsedFight.OtherTeam, MatchEndReason.Timeout, "Defeat | Time is up | 742", "The enemy has more points")]
    [InlineData(RehearsedFight.OtherTeam, MatchEndReason.Score, "Defeat | The enemy reached the score", "The enemy reached the score")]
    [InlineData(RehearsedFight.OwnTeam, MatchEndReason.None, "Victory | 1000", "")]
    [InlineData(0u, MatchEndReason.Score, "Draw | Neither team was better | 742", "Nobody has won")]
    public void BannerAndResultsSayHowItEnded(uint winner, MatchEndReason reason, string banner, string aboutTheEnemy)
    {
        Result.End(winner, reason);
        _fixture.Enter();
        _fixture.Wait(3);
        Assert.StartsWith(banner, Words(_fixture.Find<MatchResultWidget>()));
        _fixture.Wait(5);
        _fixture.Click(Screen.EnemyScoreButton);
        Assert.Equal(aboutTheEnemy, Words(Screen.EnemyTooltip.Transform));
    }

    [Fact]
    public void WhatTheBackendStoredCanBeCheckedAgainstTheMatch()
    {
        foreach (var (id, client) in Result.Fight.State.WorldState.Client)
        {
            var (line, deeds) = (Result.Scorelines[client.AccountId!], Result.Fight.State.WorldState.AvatarStatistic[id]!);
            (line["kills"], line["deaths"], line["assists"]) = ((int)deeds.Kills, (int)deeds.Deaths, (int)deeds.Assist);
        }

        Result.Scorelines["Runa"]["kills"] = 8;
        Result.Scorelines["Tavi"].Remove("deaths");
        Result.Scorelines.Remove("Ines");
        using var log = EngineLog.Record();
        GameResultCheck.ValidateGameResults(Result.GameResult, Result.Fight.State, "g1");
        Assert.Equal(
            [
                "KDA mismatch for player 'Runa:Runa'! GameId: g1.\nKDA from meta: 8/2/6. KDA from game server: 9/2/6.",
                "Game results for player 'Tavi:Tavi' do not contain KDA info! GameId: g1.",
                "Game results for player 'Ines:Ines' are missing from meta response! GameId: g1.",
            ],
            log.Errors);
    }

    [Fact]
    public void TheTablesFollowTheBackendsPlacesAndNameTheMedals()
    {
        (Result.Scorelines["Runa"]["place_in_team"], Result.Scorelines["Tavi"]["place_in_team"]) = (2, 1);
        Result.Scorelines["Tavi"]["achievement/7/type"] = "of_a_newer_backend";
        _fixture.Open();
        _fixture.Click(Screen.SwitchToStatistic);
        var rows = Screen.Statistic.AllyRootElements.Children.ToArray();
        Assert.Equal(["1 | 3 | Tavi | 7 | 4 | 8 | +21", "2 | 2 | Runa | MvP | 9 | 2 | 6 | +28"], rows[..2].Select(Words));
        Assert.False(rows[2].GetComponent<PlayerStatisticElement>()!.Medals.SceneObject.Active);

        var medals = rows[1].GetComponent<PlayerStatisticElement>()!.Medals;
        _fixture.Click(medals);
        Assert.Equal("Best in team | Most kills | Fewest deaths", Words(medals.MedalsToolTip));
        _fixture.Click(Screen.SwitchToRewards);
        Assert.False(medals.MedalsToolTip.SceneObject.Active || Screen.Statistic.SceneObject.Active);
    }

    [Fact]
    public void CardsTellTwoCurrenciesAtMostAndTurnOver()
    {
        var line = Result.Scorelines["Runa"];
        (line["achievement/2/type"], line["achievement/2/place_index"], line["achievement/2/rating"]) = ("PLACE_IN_TEAM", 2, -4);
        line["achievement/0/soft"] = 0;
        _fixture.Open();
        var cards = Screen.RewardCardSpawnRoot.Children.ToArray();
        Assert.Equal(
            [
                "+20 | Victory | Bonus | No more scutes today", "+2 | MvP | Most valuable | 12 | 1", "-4 | #3 | Place in team | 240",
                "+2 | 9 | Most kills | 240", "+2 | 2 | Fewest deaths | 240",
            ],
            cards.Select(Words));
        _fixture.Click(cards[3]);
        Assert.Equal("The most kills in your team.", Words(cards[3]));
    }

    [Fact]
    public void AMatchThatPaysNothingTellsWhenTheNextOneWill()
    {
        var line = Result.Scorelines["Runa"];
        foreach (var key in line.Keys.Where(key => key.Value.Split('/')[^1] is "soft" or "hard" or "gacha_key").ToArray()) line.Remove(key);
        _fixture.Open();
        Assert.Equal("New rewards in | 5 h 12 min", Words(Screen.PostCombatRewardWidget));
    }

    [Fact]
    public void TheTeamShowsWhoCanGrow()
    {
        _fixture.Open();
        var slots = Screen.TeamPanelElements.SceneObject.GetComponentsInChildren<TharnPostCombatSlot>().ToArray();
        Assert.Equal([true, false, true, false, false], slots.Select(slot => slot.UpgradeReadyArrow.ActiveInHierarchy));
        Assert.Equal([false, false, false, false, true], slots.Select(slot => slot.LockedState.Active));
        Assert.Equal(
            [false, false, true, true], slots[..4].Select(slot => slot.TharnPortrait.Transform.Find("FullExp")!.SceneObject.Active));
        _fixture.Click(slots[2]);
        Assert.EndsWith("Ready for the next rank", Words(slots[2].ToolTip));
        _fixture.Wait(5.5);
        Assert.False(slots[2].ToolTip.SceneObject.Active);
    }

    [Fact]
    public void AFreePlaceIsNotLocked()
    {
        Result.LastPlace.Remove("tharn_id");
        _fixture.Open();
        var slots = Screen.TeamPanelElements.SceneObject.GetComponentsInChildren<TharnPostCombatSlot>().ToArray();
        Assert.Equal([false, false, false, true, false], slots.Select(slot => slot.Vacant.ActiveInHierarchy));
        Assert.Equal([false, false, false, false, true], slots.Select(slot => slot.Padlock.ActiveInHierarchy));
    }

    [Theory]
    [InlineData(22, 3550, 3640, "Level | 22 | +90 XP | 140/250 XP", 0.2f, 0.56f)]
    [InlineData(1, 90, 300, "Level | 1 | +210 XP | 100/100 XP", 0.9f, 1)]
    [InlineData(100, 1000000, 1000000, "Level | 100 | Highest level", 1, 1)]
    public void ExperienceGrowsWhileThePlayerLooks(int level, int before, int after, string words, float from, float to)
    {
        (Result.Profile["lvl_actual"], Result.Profile["exp"], Result.ProfileAfter["exp"]) = (level, before, after);
        _fixture.Enter();
        _fixture.Wait(7.2);
        var gained = Screen.ExpWidget.ExpSlider.Transform.Find("Change")!.GetComponent<Image>()!;
        Assert.Equal(words, Words(Screen.ExpWidget));
        Assert.Equal(from, gained.FillAmount, 0.001f);
        _fixture.Wait(2);
        Assert.Equal(to, gained.FillAmount, 0.001f);
    }

    [Theory]
    [InlineData("hunter", "hunter", 1440, "Prowler | +28 | 732 points to the next league")]
    [InlineData("hunter", "warden", 2190, "Prowler | +28 | A new league")]
    [InlineData("hunter", "runner", 1205, "Prowler | -12 | Down a league. 7 points to return", -20)]
    [InlineData("runner", "runner", 5, "Runner | -12 | 1200 points to the next league", -20)]
    [InlineData("ancient", "ancient", 3700, "Ancient | No league is higher")]
    [InlineData("hunter", "hunter", 1440, "", -8)]
    [InlineData("gone", "hunter", 1440, "")]
    public void TheLeagueSaysWhereThePlayerStandsNow(string before, string after, int rating, string words, int forTheWin = 20)
    {
        var line = Result.Scorelines["Runa"];
        (line["league/old_group_id"], line["league/new_group_id"]) = ("league_" + before, "league_" + after);
        (Result.Profile["league/rating"], line["achievement/0/rating"]) = (rating, forTheWin);
        _fixture.Open();
        Assert.Equal(words, Words(Screen.LeagueWidget));
    }
}
