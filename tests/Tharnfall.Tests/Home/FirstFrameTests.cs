using Engine;

namespace Tharnfall.Tests.Home;

/// <summary>A place is whole in the first frame in which it is seen: nothing stands empty, and no popup comes a moment later.</summary>
public sealed class FirstFrameTests
{
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void NothingFlashesBetweenTwoPlaces(int framesToAnswer)
    {
        using var visitor = new Visitor(framesToAnswer);
        visitor.CloseAll();
        var (place, first, late) = (visitor.Place, (string[]?)null, new SortedSet<string>());
        Runtime.Current.DrawPhase += Look;
        foreach (var (way, point) in visitor.FindButtons().Where(static button => !WayHomeTests.LeadsAway(button.Key)))
        {
            visitor.Click(point);
            visitor.Wait(1);
            visitor.CloseAll();
        }

        for (var visit = 1; visit < 4; visit++)
        {
            // Something is due then.
            place = "";
            visitor.ComeHome(Visitor.Day.AddDays(visit), matches: 3);
            visitor.CloseAll();
        }

        Runtime.Current.DrawPhase -= Look;
        Assert.True(late.Count == 0, string.Join('\n', late));

        void Look()
        {
            // Figures may count up, and who waits for an answer sees nothing of that so soon.
            string[] seen = [visitor.Sight.Replace(", TharnSpinnerPopup", ""), .. visitor.Texts.Where(static text => text.Any(char.IsLetter))];
            if (first is not null) late.UnionWith(seen.Except(first).Select(text => $"{first[0]}: {text}"));
            (first, place) = (visitor.Place == place ? null : seen, visitor.Place);
        }
    }
}
