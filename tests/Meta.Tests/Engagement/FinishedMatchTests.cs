using Tharn.Meta.Commands;

namespace Tharn.Meta.Tests;

public class FinishedMatchTests
{
    /// <summary>Two leagues, and rewards that are told apart.</summary>
    private static readonly TestCatalog Content = new TestCatalog()
        .Set("player_exp_win", 60)
        .With("bronze", ("game_result_reward_soft", "200,150,100"), ("game_result_reward_rating", "30,10,-15"),
            ("place_result_reward_soft", "100,80"), ("top_kills_soft", 30), ("mvp_soft", 50), ("mvp_hard", 1),
            ("top_kill_streak_barrier", 4), ("top_assists_barrier", 1))
        .Item("silver", "league", ("rating", 30), ("ui_bonus_soft", 10), ("ui_bonus_hard", 0));

    [Fact]
    public void AWonMatchPaysWhatTheLeagueSays()
    {
        using var game = new TestGame(Content);
        var player = game.SignIn();
        var before = game.View(player);
        var summary = game.Finish(player, "match", PlayedMatch.Win(before));
        var after = game.View(player);

        Assert.Equal(
            ["win", "mvp", "best_in_team", "top_kills", "least_death"], summary.Achievements.Select(achievement => achievement.Name));
        Assert.Equal(200 + 100 + 30 + 50, after.Wallet.Soft - before.Wallet.Soft);
        Assert.Equal(1, after.Wallet.Hard - before.Wallet.Hard);
        Assert.Equal(30, after.Profile.League.Rating.Value);
        var (oldLeague, newLeague, isNew) = summary.LeagueTransition;
        Assert.Equal(("bronze", "silver", true), (oldLeague.Value.Value, newLeague.Value.Value, isNew));
        Assert.Equal(60, after.Profile.Progression.Value.Exp);
        var record = after.Profile.BattleStatistics;
        Assert.Equal((1, 1, 5), (record.GamesCount, record.WinGamesCount, record.TopKills));

        // The creature lacks 100 experience to its next level, and was offered 150.
        var exp = Assert.Single(summary.TharnExp);
        Assert.Equal((1, 100, 100, 0), (exp.SlotNumber, exp.After, exp.Amount, exp.Before));

        // The chest was earned in the league in which the match was played.
        Assert.Equal((1, "bronze", 2), (after.BattleChest.ChestsCount, after.BattleChest.GetChestLeague(1).Value, after.BattleChest.Step));
        Assert.Equal(190, MoneyUtils.Soft(after.BattleResultVideoAd.Bonus.Value.Rewards));
        Assert.True(after.Quests.GetQuest(ItemBlueprintId.ValueOf("win_quest")).CanCollect);
    }

    /// <summary>The match lasts 100 seconds. Scutes, rating, the account's experience, and whether it counts as a victory.</summary>
    [Theory]
    [InlineData(GameLeaveReason.Leave, 0, 0, 0, 0, 0)]
    [InlineData(GameLeaveReason.Disconnected, 95, 10, 2, 3, 0)]
    [InlineData(GameLeaveReason.Disconnected, 100, 0, 0, 0, 0)]
    [InlineData(GameLeaveReason.Normal, 10, 342, 27, 54, 1)]
    public void AMatchPaysForTheTimeInWhichThePlayerFoughtHimself(
        GameLeaveReason reason, int botTime, int soft, int rating, int exp, int wins)
    {
        using var game = new TestGame(Content);
        var player = game.SignIn();
        var before = game.View(player);
        var match = PlayedMatch.Win(before);
        match.GameDurationInSeconds = 100;
        (match.Players![0].LeaveReason, match.Players[0].BotTime) = (reason, botTime);
        game.Finish(player, "match", match);
        var after = game.View(player);
        Assert.Equal(
            (soft, rating, exp, wins),
            (after.Wallet.Soft - before.Wallet.Soft, after.Profile.League.Rating.Value, after.Profile.Progression.Value.Exp,
                after.Profile.BattleStatistics.WinGamesCount));
        Assert.Equal(wins == 1, after.Quests.GetQuest(ItemBlueprintId.ValueOf("win_quest")).CanCollect);
    }

    [Fact]
    public void WhoLeavesBeforeHeLosesLosesAllTheSame()
    {
        using var game = new TestGame(new TestCatalog().With("bronze", ("game_result_reward_rating", "30,10,-15")));
        var player = game.SignIn();
        game.Finish(player, "won", PlayedMatch.Win(game.View(player)));
        var lost = PlayedMatch.Win(game.View(player));
        (lost.WinnerTeam, lost.Players![0].LeaveReason) = ("b", GameLeaveReason.Leave);
        game.Finish(player, "lost", lost);
        Assert.Equal(30 - 15, game.View(player).Profile.League.Rating.Value);
    }

    [Fact]
    public void AMatchThatWasLeftTakesNoBonusFromTheNext()
    {
        using var game = new TestGame(Content);
        var player = game.SignIn();
        var left = PlayedMatch.Win(game.View(player));
        left.Players![0].LeaveReason = GameLeaveReason.Leave;
        game.Finish(player, "next", PlayedMatch.Win(game.View(player)));
        game.Finish(player, "left", left);
        Assert.Equal("next", game.View(player).BattleResultVideoAd.Bonus.Value.BattleId.Value);

        // Who comes back for the last second sees a result that has no bonus, and is not offered that of another match.
        var missed = PlayedMatch.Win(game.View(player));
        missed.Players![0].BotTime = missed.GameDurationInSeconds = 100;
        game.Finish(player, "missed", missed);
        Assert.False(game.View(player).BattleResultVideoAd.Bonus.IsExists);
    }

    [Fact]
    public void AQuestPaysOnce()
    {
        using var game = new TestGame(Content);
        var player = game.SignIn();
        game.Finish(player, "match", PlayedMatch.Win(game.View(player)));
        var before = game.View(player).Wallet.Soft;
        game.Send(player, Command.ReceiveQuestReward("win_quest"));
        Assert.Equal(before + 40, game.View(player).Wallet.Soft);
        Assert.Throws<TharnException>(() => game.Send(player, Command.ReceiveQuestReward("win_quest")));
        Assert.Equal(1, game.View(player).Quests.QuestGroups[0].CompletedQuestsCount);
    }

    [Fact]
    public void AQuestCountsAMedalThatTheResultHasNoRoomFor()
    {
        using var game = new TestGame(new TestCatalog().Set("max_achievements", 1)
            .With("win_quest", ("TargetCounterValue", 1), ("Counter", "Q.MedalCounter('least_death')")));
        var player = game.SignIn();
        var summary = game.Finish(player, "match", PlayedMatch.Win(game.View(player)));
        Assert.DoesNotContain(summary.Achievements, achievement => achievement.Type == AchievementType.LeastDeath);
        Assert.True(game.View(player).Quests.GetQuest(ItemBlueprintId.ValueOf("win_quest")).CanCollect);
    }

    /// <summary>Their texts say so: damage to enemies is none to towers, and two assists, though the most of all, are no medal.</summary>
    [Theory]
    [InlineData("Q.DamageCounter(nil)", 300)]
    [InlineData("Q.DamageCounter(1)", 200)]
    [InlineData("Q.TowerDamageCounter(nil)", 70)]
    [InlineData("Q.TowerCaptureCounter(nil)", 4)]
    [InlineData("Q.MedalCounter('top_assists')", 0)]
    public void AQuestCountsWhatItAsksFor(string counter, int count)
    {
        using var game = new TestGame(new TestCatalog().With("bronze", ("top_assists_barrier", 3))
            .With("win_quest", ("TargetCounterValue", 1000), ("Counter", counter)));
        var player = game.SignIn();
        var match = PlayedMatch.Win(game.View(player));
        var me = match.Players![0];
        (me.AssistsCount, me.CapturedTowersCount, me.DamageToTharn, me.DamageToTowers) = (2, 4, 300, 70);
        me.DropTeam![0].DamageCounter = 200;
        game.Finish(player, "match", match);
        Assert.Equal(count, game.View(player).Quests.GetQuest(ItemBlueprintId.ValueOf("win_quest")).CounterValue);
    }

    [Fact]
    public void AMatchThatIsReportedAgainPaysNothing()
    {
        using var game = new TestGame(Content);
        var player = game.SignIn();
        var statistics = PlayedMatch.Win(game.View(player));
        var first = game.Finish(player, "match", statistics);
        var money = game.View(player).Wallet.Soft;
        var second = game.Finish(player, "match", statistics);
        Assert.Equal(money, game.View(player).Wallet.Soft);
        Assert.Equal(first.ToBundle(), second.ToBundle());
    }

    [Fact]
    public void ABotHasAResultAndAPlayerWithoutALeagueTooIsPaid()
    {
        using var game = new TestGame(new TestCatalog().Without("bronze").Set("reward_soft_game_result", "300,100,50"));
        var player = game.SignIn();
        var summary = game.Finish(player, "match", PlayedMatch.Win(game.View(player)));
        Assert.Equal((AchievementType.WinTeam, 300), (summary.Achievements[0].Type, MoneyUtils.Soft(summary.Achievements[0].Reward.Money)));
        Assert.Equal(LeagueTransition.None, summary.LeagueTransition);
        var bot = game.Finish(TestGame.Open("bot:1"), "match", PlayedMatch.Win(game.View(player)));
        Assert.Equal(("b", 1), (bot.Team, bot.PlaceInTeam));
    }

    /// <summary>Beside somebody who loses 25 it would look odd to win.</summary>
    [Fact]
    public void ABotIsPaidInTheLeagueThatItPlaysIn()
    {
        using var game = new TestGame(new TestCatalog().With("bronze", ("game_result_reward_rating", "30,15,10"))
            .Item("silver", "league", ("rating", 30), ("ui_bonus_soft", 0), ("ui_bonus_hard", 0),
                ("game_result_reward_rating", "30,0,-25")));
        var player = game.SignIn();
        game.Change(player, live => live.Profile.League.Rating = new LeagueRating(40));
        var bot = game.Finish(TestGame.Open("bot:1"), "match", PlayedMatch.Win(game.View(player)));
        Assert.Equal(-25, bot.Achievements.Sum(achievement => achievement.Reward.RatingImpact.Value));
    }
}
