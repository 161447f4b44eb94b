using Client.Lobby;
using Client.Texts;
using Engine;

namespace Tharnfall.Tests.Home;

/// <summary>Somebody does some of his daily quests and waits for the next ones. They come when the countdown says so, not else.</summary>
public sealed class DailyQuestTests
{
    private static readonly DateTime FirstDay = new(2027, 1, 14, 18, 0, 0, DateTimeKind.Utc);

    /// <summary>Longer than it ever counts.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromHours(21);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheyComeWhenTheCountdownSaysSo(bool isShared)
    {
        using var visitor = new Visitor(framesToAnswer: 0, isShared: isShared, day: FirstDay);
        var (promised, came) = (new List<bool>(), new List<bool>());
        for (var day = 0; day < 4; day++)
        {
            visitor.ComeHome(FirstDay.AddDays(day));
            visitor.CloseAll();
            Press("/Quests");
            Press("/todayQuestGroup");
            // On some days he leaves what he has done.
            while (day % 2 == 0 && Press("/Collect"))
            {
                for (; visitor.Shown.Contains(nameof(RewardPopup)); visitor.Wait(0.5)) visitor.Press(Key.Escape);
            }

            promised.Add(visitor.Texts.Contains(LocalizationWrapper.Localize("quests.next")));
            var before = visitor.Quests;
            visitor.TurnClock(Patience);
            visitor.Wait(3);
            came.Add(!visitor.Quests.IsSubsetOf(before));
            Assert.True(visitor.IsColumn<QuestBlockWidget>(), "New quests lie over others.");
        }

        Assert.Equal(promised, came);
        Assert.Equal([false, true], came.Distinct().Order());

        bool Press(string button)
        {
            var (name, point) = visitor.FindButtons().FirstOrDefault(found => found.Key.EndsWith(button));
            if (name is null) return false;
            visitor.Click(point);
            visitor.Wait(2);
            return true;
        }
    }
}
