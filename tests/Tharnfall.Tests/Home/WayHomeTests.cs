using System.Numerics;
using Client.Lobby;
using Client.Screens;
using Engine;
using Tharn.Meta;
using Tharn.Meta.Tests;

namespace Tharnfall.Tests.Home;

/// <summary>
/// Nothing can lock a player in. He presses all that he can reach, popup over popup in every place of the lobby, and whenever he has had
/// enough, the back key alone leads him home. In several classes, so that they are tested side by side.
/// </summary>
public abstract class WayHomeTests(ITestOutputHelper output)
{
    private const int MostPresses = 20;
    private const int LongestWalk = 15;

    /// <summary>Into a match.</summary>
    private static readonly string[] Away = ["Battle/Play/Button", "Navigation/battle"];

    private readonly Random _random = new(7);

    /// <summary>What he has pressed since he was home.</summary>
    protected List<string> Walk { get; } = [];

    /// <param name="look">After each press, which it is told.</param>
    /// <param name="framesToBackKey">Each button is pressed with it, so long before it, and then alone. Null for only alone.</param>
    /// <param name="choose">Before each press that is looked at.</param>
    /// <param name="isPatient">He waits until nothing moves, before each press and after it.</param>
    private protected void PressAll(Visitor visitor, Action<string> look, int? framesToBackKey = null, Action<string>? choose = null,
        bool isPatient = false)
    {
        var pressedWithBackKey = new HashSet<(string, string)>();
        var map = new PressMap(_random);
        GoHome(visitor);
        var clicks = 0;
        for (var idle = 0; idle < 30 && clicks < 4000; clicks++)
        {
            if (isPatient) visitor.Settle();
            var (buttons, sight) = (FindReachable(visitor), visitor.Sight);
            if (Walk.Count > LongestWalk || map.Choose(sight, buttons.Keys) is not { } chosen)
            {
                if (visitor.IsHome) idle++;
                GoHome(visitor);
                continue;
            }

            idle = 0;
            Walk.Add(chosen);
            if (framesToBackKey is { } frames && pressedWithBackKey.Add((visitor.Place, chosen)))
            {
                visitor.ClickWithBackKey(buttons[chosen], frames);
                visitor.Wait(1.5);
                GoHome(visitor);
                continue;
            }

            var before = visitor.Shown;
            choose?.Invoke(chosen);
            visitor.Click(buttons[chosen]);
            CheckLayers(before, chosen.Split('/')[0], visitor.Shown);
            if (isPatient) visitor.Settle();
            else visitor.Wait(_random.Next(4) switch { 0 => 0.1, 1 => 0.5, _ => 1.5 });
            look(chosen);
            if (map.Learn(sight, chosen, visitor.Sight) && !map.HasNews(visitor.Sight, FindReachable(visitor).Keys) && _random.Next(2) == 0)
                GoHome(visitor);
        }

        output.WriteLine($"{clicks} clicks, {map.Pressed} buttons in {map.Sights} sights");
    }

    /// <summary>What opens lies above what opened it, or the press would look as if nothing had come of it.</summary>
    private void CheckLayers(string[] before, string pressed, string[] after)
    {
        // All places lie below the bar.
        if (pressed == "MetaUpBarWindow" || !after.Contains(pressed)) return;
        var behind = after.TakeWhile(screen => screen != pressed).Except(before);
        Assert.True(!behind.Any(), $"{string.Join(", ", behind)} opened behind {pressed} after {string.Join(" > ", Walk)}");
    }

    private static Dictionary<string, Vector2> FindReachable(Visitor visitor) =>
        visitor.FindButtons().Where(static button => !LeadsAway(button.Key)).ToDictionary();

    internal static bool LeadsAway(string button) => Away.Any(button.EndsWith);

    /// <summary>Until nothing opens there any more by itself.</summary>
    private protected void SettleAtHome(Visitor visitor)
    {
        do
        {
            GoHome(visitor);
            visitor.Wait(3);
        }
        while (!visitor.IsHome);
    }

    private void GoHome(Visitor visitor)
    {
        var seen = new List<string>();
        for (var press = 0; !visitor.IsHome; press++)
        {
            seen.Add(visitor.Sight);
            Assert.True(press < MostPresses, $"Locked in after {string.Join(" > ", Walk)}:\n{string.Join('\n', seen.Distinct())}");
            visitor.Press(Key.Escape);
            // At first he does not wait for answers.
            visitor.Wait(press < MostPresses / 2 ? 0.3 : 3);
        }

        Walk.Clear();
    }
}

/// <summary>He reads what there is before he goes.</summary>
public sealed class CalmWayHomeTests(ITestOutputHelper output) : WayHomeTests(output)
{
    [Theory]
    [InlineData(0, "English")]
    [InlineData(40, "German")]
    public void TheBackKeyAloneLeadsHomeFromEverywhere(int framesToAnswer, string language)
    {
        using var visitor = new Visitor(framesToAnswer, language);
        var hasSeenExample = false;
        PressAll(visitor, pressed =>
        {
            hasSeenExample |= visitor.Shown.Contains(nameof(ExchangeWindow));
            Assert.DoesNotContain("KEY NOT FOUND", string.Join('\n', visitor.Texts.Prepend(pressed)));
            Assert.Equal("", string.Join('\n', visitor.Spoilt));
        });
        Assert.True(hasSeenExample);
        Assert.Equal("", string.Join('\n', visitor.Errors.Distinct()));
    }

    /// <summary>A menu, a list or a note goes before the screen that it belongs to.</summary>
    [Theory]
    [InlineData("Battle/Squad")]
    [InlineData("Buttons/settings", "/Open")]
    [InlineData("Place/Player", "/power")]
    public void OneBackKeyClosesOneThing(params string[] way)
    {
        using var visitor = new Visitor(framesToAnswer: 0);
        SettleAtHome(visitor);
        var before = (visitor.Sight, visitor.Texts.Count());
        foreach (var button in way)
        {
            before = (visitor.Sight, visitor.Texts.Count());
            visitor.Click(visitor.FindButtons().First(found => found.Key.EndsWith(button)).Value);
            visitor.Wait(1.5);
            Assert.NotEqual(before, (visitor.Sight, visitor.Texts.Count()));
        }

        visitor.Press(Key.Escape);
        visitor.Wait(0.5);
        Assert.Equal(before, (visitor.Sight, visitor.Texts.Count()));
    }
}

/// <summary>He presses two things at once.</summary>
public sealed class HastyWayHomeTests(ITestOutputHelper output) : WayHomeTests(output)
{
    /// <summary>One place opens, whichever: two would lie over one another.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void AButtonAndTheBackKeyRightAfterItLockNobodyIn(int framesBetween)
    {
        using var visitor = new Visitor(framesToAnswer: 0, framesToLoad: 2 * framesBetween);
        PressAll(visitor, static _ => { }, framesBetween);
        Assert.Equal("", string.Join('\n', visitor.Errors.Distinct()));
    }

    /// <summary>Whatever he has pressed just before the back key asks whether he leaves the game.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void TheQuestionWhetherHeLeavesStandsOverTheLobbyAlone(int framesBetween)
    {
        using var visitor = new Visitor(framesToAnswer: 0, framesToLoad: 4);
        SettleAtHome(visitor);
        var answers = 0;
        foreach (var (way, point) in visitor.FindButtons().Where(static button => !LeadsAway(button.Key)))
        {
            Walk.Add(way);
            visitor.Earn();
            visitor.Wait(0.1);
            visitor.ClickWithBackKey(point, framesBetween);
            visitor.Wait(1.5);
            if (visitor.Shown.Contains(nameof(CommonDialogPopup)))
            {
                // "Stay" is the right one of the two.
                visitor.Click(visitor.FindButtons().Values.MaxBy(static button => button.X));
                visitor.Wait(1.5);
                Assert.True(visitor.IsHome, $"{visitor.Sight} was behind the question after {way}");
                answers++;
            }

            SettleAtHome(visitor);
        }

        Assert.NotEqual(0, answers);
    }

    /// <summary>The second click lies beside what the first one has opened.</summary>
    /// <param name="pace">Behind the results of a match time nearly stands still, and popups close as ever.</param>
    [Theory]
    [InlineData(1)]
    [InlineData(0.01f)]
    public void ADoubleClickOpensTheSettings(float pace)
    {
        using var visitor = new Visitor(framesToAnswer: 0);
        SettleAtHome(visitor);
        Runtime.Current.Clock.TimeScale = pace;
        var point = visitor.FindButtons().First(found => found.Key.EndsWith("Buttons/settings")).Value;
        visitor.Click(point);
        visitor.Wait(0.2);
        visitor.Click(point);
        visitor.Wait(1);
        Assert.False(visitor.IsHome);
        visitor.Click(point);
        visitor.Wait(1);
        Assert.True(visitor.IsHome);
    }
}

/// <summary>He believes what he reads.</summary>
public sealed class TrustfulWayHomeTests(ITestOutputHelper output) : WayHomeTests(output)
{
    [Fact]
    public void NothingIsRefusedWithoutAWord()
    {
        using var visitor = new Visitor(framesToAnswer: 0, isRefused: true);
        var (silent, known) = (new HashSet<string>(), visitor.Orders.Count);
        PressAll(visitor, pressed =>
        {
            if (visitor.Orders.Count > known && !visitor.ReadsWord) silent.Add($"{pressed}: {visitor.Orders[known].GetType().Name}");
            known = visitor.Orders.Count;
        });
        Assert.Equal("", string.Join('\n', silent));
    }

    [Fact]
    public void WhatAButtonSaysComesTrue()
    {
        using var visitor = new Visitor(framesToAnswer: 0);
        var (promise, broken) = ((Promise?)null, new List<string>());
        PressAll(visitor, _ => broken.AddRange(promise!.FindBreaches()), choose: button => promise = visitor.Trust(button));
        Assert.True(broken.Count == 0, string.Join('\n', broken));
    }

    /// <summary>Rewards may cover a place in its very first frame.</summary>
    [Fact]
    public void APlaceThatIsCoveredAsItOpensCanBePressedAfterwards()
    {
        using var visitor = new Visitor(framesToAnswer: 0);
        SettleAtHome(visitor);
        var (lobby, home, dead) = (visitor.Place, visitor.FindButtons(), new List<string>());
        foreach (var (way, point) in home.Where(static button => !LeadsAway(button.Key)))
        {
            var expected = Open(() => visitor.Click(point), isCovered: false);
            var isPlace = visitor.Place != lobby;
            SettleAtHome(visitor);
            if (!isPlace) continue;
            dead.AddRange(expected.Except(Open(() => visitor.Click(point), isCovered: true)));
            Open(() => visitor.Press(Key.Escape), isCovered: true);
            SettleAtHome(visitor);
            dead.AddRange(home.Keys.Except(visitor.FindButtons().Keys).Select(button => $"{button} on the way back from {way}"));
        }

        Assert.True(dead.Count == 0, string.Join('\n', dead));

        List<string> Open(Action press, bool isCovered)
        {
            if (isCovered) visitor.CoverNext();
            press();
            visitor.Wait(0.5);
            if (isCovered) visitor.Uncover();
            visitor.Wait(3);
            return [.. visitor.FindButtons().Keys];
        }
    }
}

/// <summary>He wants something to come of each press.</summary>
public sealed class CuriousWayHomeTests(ITestOutputHelper output) : WayHomeTests(output)
{
    /// <summary>
    /// Whoever presses a button sees, hears or gets something. So it is in his own world, and in one that he shares, where nothing is sold
    /// for money; also while he can't buy anything, since much is gone for good once it is bought.
    /// </summary>
    /// <param name="isBare">An operator has left out all that a catalog can do without.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    [InlineData(true, true)]
    [InlineData(true, true, true)]
    public void EveryButtonDoesSomething(bool isShared, bool isRefused = false, bool isBare = false)
    {
        using var visitor = new Visitor(framesToAnswer: 0, isRefused: isRefused, change: isBare ? Strip : null, isShared: isShared);
        var (before, idle) = ("", new SortedSet<string>());
        PressAll(
            visitor,
            pressed =>
            {
                if (visitor.State == before && !visitor.WorksLater(pressed)) idle.Add($"{visitor.Sight}: {pressed}");
                idle.UnionWith(FindCrossesAlone([.. visitor.FindButtons().Keys]));
            },
            choose: button => before = visitor.IsQuiet(button) ? "" : visitor.State, isPatient: true);
        Assert.True(idle.Count == 0, string.Join('\n', idle));
    }

    /// <summary>
    /// Where a cross closes a popup, a click beside it does too. It doesn't while he types a name or drags slides, since a hand slips, nor
    /// where it comes by itself, and once: he may be clicking his rewards away.
    /// </summary>
    private static IEnumerable<string> FindCrossesAlone(HashSet<string> buttons) =>
        from cross in buttons
        where cross.EndsWith("/Body/Close") && !cross.Contains("Slides/") && !cross.Contains("Rename/")
        let popup = cross[..(cross.IndexOf('/') + 1)]
        where !ClickingHandTests.ComeOnce.Contains(popup[..^1])
        where !buttons.Any(veil => veil.StartsWith(popup) && veil.EndsWith("/Veil", StringComparison.OrdinalIgnoreCase))
        select cross;

    /// <summary>An operator may leave out or switch off all of it.</summary>
    private static ICatalog Strip(ICatalog catalog)
    {
        var bare = new TestCatalog(catalog)
            .Without([
                .. from tag in (string[])["battlechest", "gacha_schedule", "offer", "product", "randomshop"]
                   from item in catalog.FindItemBlueprints(tag)
                   select item.Id.Value,
            ])
            .Set("quests_enabled", false).Set("squads/enabled", false)
            .Raw();
        Assert.Empty(PlayCheck.FindMistakes(bare).Concat(PlayCheck.FindMistakes(TharnCatalog.Create(bare))).Select(static fault => $"{fault}"));
        return bare;
    }
}
