/*
 * Checks how a quest group activates, counts, pays out, expires and renews its quests, and how
 * mistakes in quest attributes are reported. Some tests drive the first group directly: Content
 * leaves 'a' as its starting quest, Update moves the group to a given time with newly fought
 * battles, and Active or Quest reads the result. The others run a TestGame, whose clock is moved
 * by hand and whose quests follow from changes, purchases and commands.
 */
using Tharn.Meta.Commands;

namespace Tharn.Meta.Tests;

public class QuestTests
{
    private static readonly DateTimeOffset Start = new(2030, 1, 7, 10, 0, 0, TimeSpan.Zero);

    [Fact]
    public void EachPriorityGivesOneQuestAtATimeUntilTheGroupIsFull()
    {
        var content = Content().Quest("b").Quest("c", ("Priority", 2)).Quest("never", ("ActivateCondition", "P.PlayerLevel > 5"));
        var player = new TestPlayer(content);
        Update(player, Start);
        Assert.Equal(["a", "b", "c"], Active(player));

        // With room for only two, 'a' and 'b' share a priority and give one quest between them
        // before priority 2 has its turn, so 'c' is taken and 'b' is left out.
        player = new TestPlayer(content.With("daily", ("QuestLimit", 2)));
        Update(player, Start);
        Assert.Equal(["a", "c"], Active(player));
    }

    [Fact]
    public void WhatWasDoneCountsOnceAndTheNextPeriodBringsTheQuestBack()
    {
        var player = new TestPlayer(Content().With("a", ("TargetCounterValue", 3)));
        Update(player, Start, battles: 2);
        Update(player, Start.AddHours(1));
        Assert.Equal(2, Quest(player).CounterValue);
        // 2 + 2 battles would make 4, but the counter stops at the target of 3.
        Update(player, Start.AddHours(2), battles: 2);
        Assert.Equal((true, 3), (Quest(player).CanCollect, Quest(player).CounterValue));

        var group = player.Live.Quests.QuestGroups[0];
        group.CollectReward(Start.AddHours(3), Quest(player).Id, player.Live.Wallet, player);
        Assert.Equal((40, 1), (player["soft"], group.CompletedQuestsCount));
        // Start is 10:00, so 20 hours later it is 06:00 and 21 hours later 07:00 on the next day.
        // At 06:00 the collected quest still stands as completed; the update at 07:00 begins the
        // next period, which activates it again and sets the completed count back to 0.
        Update(player, Start.AddHours(20));
        Assert.Equal((true, TimeSpan.Zero), (Quest(player).Completed, group.GetTimeToActivate(Start.AddHours(21))));
        Update(player, Start.AddHours(21));
        Assert.Equal((true, 0), (Quest(player).Active, group.CompletedQuestsCount));
    }

    [Fact]
    public void ANewcomersQuestsComeWithTheirLevelAndCountWhatHePays()
    {
        using var game = new TestGame(new TestCatalog().Without("win_quest").Quest(
            "pay_quest", ("ActivateCondition", "P.PlayerLevel >= 2"), ("GlobalTimerAffected", true), ("Counter", "Q.PaymentCounter")));
        var player = game.SignIn();
        Assert.Empty(game.View(player).Quests.QuestGroups[0].Quests);
        game.UtcNow += TimeSpan.FromHours(1);
        // The first account level takes 100 experience, so this reaches level 2 and meets the
        // condition. The TestPlayer passed in is a throwaway; the experience goes to the
        // progression it is called on.
        game.Change(player, live => live.Profile.Progression.Value.AddExp(new TestPlayer(new TestCatalog()), 100));
        Assert.Single(game.View(player).Quests.QuestGroups[0].Quests);
        game.Buy(player, "pack.hard");
        Assert.True(game.View(player).Quests.QuestGroups[0].Quests[0].CanCollect);
    }

    [Fact]
    public void AQuestRunsOutAndItsScriptsSeeTheOthers()
    {
        // No battles are fought here, so 'a' can't reach 9 and ends only through its duration.
        // That 'after' starts at 24 hours shows that a quest which ran out counts as complete for
        // scripts.
        var player = new TestPlayer(Content()
            .With("a", ("Duration", "1d"), ("TargetCounterValue", 9))
            .Quest("after", ("GlobalTimerAffected", false),
                ("ActivateCondition", "P.IsQuestComplete('a') and P.LastActivatedQuestOr('0h', 'a') >= 24")));
        Update(player, Start);
        Update(player, Start.AddHours(23));
        Assert.Equal(["a"], Active(player));
        Update(player, Start.AddHours(24));
        Assert.Contains("after", Active(player));
    }

    /// <summary>All players have the same weeks, whenever they come.</summary>
    [Fact]
    public void TheWeeksOfASeasonCountFromItsStart()
    {
        using var game = new TestGame(Content().With("daily", ("Timer", "7d"), ("BattlePassOnlyActiveTimer", true)));
        var player = game.SignIn();
        var start = game.View(player).BattlepassManager.Battlepass.Value.SeasonDescription.StartAt;
        // 44 days hold six full weeks, so the group must count from day 42 and not from the day of
        // the visit.
        game.UtcNow = start.UtcDateTime.AddDays(44);
        game.Send(player, Command.DisableTutorial());
        Assert.Equal(start.AddDays(42), game.View(player).Quests.QuestGroups[0].ActivatedAt.Value);
    }

    [Theory]
    [InlineData("Counter", "Q.KillCounter({ killerId = 77 })", "Unknown a tharn dbId '77'")]
    [InlineData("Counter", "Q.EndGameCounter('lose')", "Unknown game result 'lose', known game results: 'win', 'loose', 'draw'")]
    [InlineData("ActivateCondition", "P.IsQuestActive('alpha_base')", "Bad Quest id, not an Quest blueprint: 'alpha_base'")]
    [InlineData("CounterFamily", "Sum", "Unknown counter family 'Sum'")]
    [InlineData("QuestGroup", "Weekly", "Unknown quest group with id 'weekly'")]
    public void AMistakeInAQuestIsNamed(string attribute, string value, string message) => Assert.EndsWith(
        message,
        Assert.Single(TharnCatalog.CreateWithValidation(Content().With("a", (attribute, value)).Raw(), true).Errors).ErrorMessage);

    private static TestCatalog Content() => new TestCatalog().Without("win_quest").Quest("a");

    private static Quest Quest(TestPlayer player) => player.Live.Quests.GetQuest(ItemBlueprintId.ValueOf("a"));

    private static IEnumerable<string> Active(TestPlayer player) =>
        player.Live.Quests.QuestGroups[0].Quests.Where(quest => quest.Active).Select(quest => quest.Id.Value);

    /// <summary>
    /// Counters are made anew for each call, so battles means those since the last update, not a
    /// total. The selector takes the first candidate, which makes the choice among quests of equal
    /// priority repeatable.
    /// </summary>
    private static void Update(TestPlayer player, DateTimeOffset now, int battles = 0)
    {
        var counters = new QuestCounters();
        counters.Add(QuestCounters.BattlesCounterName, battles);
        player.Live.Quests.QuestGroups[0].UpdateQuests(
            QuestContext.Create(player.Catalog, player.Live, now),
            CounterContext.Create(player.Live, new TharnPlayerSnapshotOnStart(player["hard"], player["soft"]), counters),
            now,
            quests => quests[0],
            player);
    }
}
