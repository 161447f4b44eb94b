using Client.Lobby;
using Engine;

namespace Tharnfall.Tests.Home;

/// <summary>A newcomer who presses what each hint points at, and nothing else.</summary>
public sealed class HintWayTests(ITestOutputHelper output)
{
    private const int Battles = 10;
    private const int MostPresses = 12;

    private static readonly DateTime FirstDay = new(2026, 12, 30, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>Each hint with all that he has pressed for it.</summary>
    private readonly HashSet<string> _ways = [];

    /// <summary>Nothing that he has done comes again, and no place stays empty.</summary>
    /// <param name="takesOffers">He grows a creature as soon as the game offers it, before a hint does.</param>
    /// <param name="wins">All his battles; else he loses them all.</param>
    [Theory]
    [InlineData(false, "English", true, true)]
    [InlineData(true, "German", false, true)]
    [InlineData(true, "English", false, false)]
    public void HintsOfTenBattlesLeadToTheirEndsAndToAWholeTeam(bool isShared, string language, bool takesOffers, bool wins)
    {
        using var visitor = new Visitor(framesToAnswer: 2, language, isShared: isShared, day: FirstDay, isNewcomer: true);
        for (var battle = 0; battle < Battles; battle++)
        {
            if (battle > 0) visitor.ComeHome(FirstDay.AddHours(battle), hasWon: wins);
            visitor.CloseAll(screen =>
            {
                if (!takesOffers || screen != nameof(AutoCraftWindow)) return;
                visitor.Wait(1.5);
                visitor.Click(visitor.FindButtons().Single(static button => button.Key.EndsWith("/Grow")).Value);
                visitor.Wait(1.5);
            });
            output.WriteLine($"After {battle} battles:");
            Obey(visitor);
            // A part would take the money for a creature.
            if (visitor.Team.Any(static place => place != SlotState.Full))
                Assert.DoesNotContain(_ways, static way => way.StartsWith("weapon_part"));
        }

        Assert.All(visitor.Team, static place => Assert.Equal(SlotState.Full, place));
        Assert.Equal("", string.Join('\n', visitor.Errors.Distinct()));
    }

    [Fact]
    public void WhoHasLetACreatureGrowIsNotToldHow()
    {
        using var visitor = new Visitor(framesToAnswer: 2, day: FirstDay, isNewcomer: true);
        visitor.ComeHome(FirstDay);
        visitor.CloseAll();
        foreach (var button in (string[])["Tharn_Slot_1|equipped", "Level_Up", "Confirm|lvlup"])
        {
            visitor.Click(visitor.FindButtons().First(found => found.Key.EndsWith(button)).Value);
            visitor.Wait(2);
        }

        visitor.ComeHome(FirstDay, matches: 2);
        visitor.CloseAll();
        Obey(visitor);
        Assert.DoesNotContain(_ways, static way => way.StartsWith("level_up"));
        Assert.Contains(_ways, static way => way.StartsWith("faction_blue"));
    }

    private static bool IsToBattle(Visitor visitor) =>
        visitor is { IsHome: true, Hint.Button: { } button } && WayHomeTests.LeadsAway(button);

    private void Obey(Visitor visitor)
    {
        while (visitor.Hint.Id is { } hint && !IsToBattle(visitor)) Obey(visitor, hint);
    }

    private void Obey(Visitor visitor, string hint)
    {
        var way = hint;
        for (var press = 0; visitor.Hint.Id == hint && !IsToBattle(visitor); press++)
        {
            Assert.True(press < MostPresses, $"There is no end to {way} in {visitor.Sight}");
            if (visitor.Hint.Button is { } button)
            {
                way += $" > {button}";
                visitor.Click(visitor.FindButtons()[button]);
            }
            else if (!visitor.IsHome)
            {
                // What he has got is shown over everything.
                visitor.Press(Key.Escape);
            }

            visitor.Wait(2);
        }

        output.WriteLine(way);
        Assert.True(_ways.Add(way), $"He has done it before: {way}");
    }
}
