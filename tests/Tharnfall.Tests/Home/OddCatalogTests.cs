using Engine;
using Tharn.Meta.Tests;

namespace Tharnfall.Tests.Home;

/// <summary>
/// Whatever an operator writes: the check refuses it, or the lobby can show it. A hundred values are wrong at once, so that one visit tries
/// them all.
/// </summary>
public sealed class OddCatalogTests(ITestOutputHelper output)
{
    private const int Seed = 11;
    private const int Oddities = 150;
    private const int Clicks = 200;

    private readonly Random _random = new(Seed);

    /// <summary>Where the author was warned, something may lack its picture, but nothing fails.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheLobbyShowsWhatTheCheckLetsPass(bool isWarned)
    {
        using var visitor = new Visitor(
            framesToAnswer: 0, change: catalog => OddCatalog.Spoil(catalog, _random, Oddities, output.WriteLine, isWarned));
        var map = new PressMap(_random);
        for (var click = 0; click < Clicks; click++)
        {
            var sight = visitor.Sight;
            var buttons = visitor.FindButtons().Where(static button => !WayHomeTests.LeadsAway(button.Key)).ToDictionary();
            if (click % 15 < 14 && map.Choose(sight, buttons.Keys) is { } chosen)
            {
                visitor.Click(buttons[chosen]);
                visitor.Wait(0.5);
                map.Learn(sight, chosen, visitor.Sight);
                continue;
            }

            for (var press = 0; press < 12 && !visitor.IsHome; press++)
            {
                visitor.Press(Key.Escape);
                visitor.Wait(0.3);
            }
        }

        Assert.Equal("", string.Join('\n', visitor.Errors.Distinct().Where(error => !isWarned || error.Contains("Exception"))));
    }
}
