using Client.Lobby;
using Tharn.Meta;

namespace Tharnfall.Tests.Home;

public sealed class LeagueTalkTests
{
    private static readonly DateTime FirstDay = new(2027, 1, 14, 18, 0, 0, DateTimeKind.Utc);

    /// <summary>His rating swings around a border, as that of most players does there.</summary>
    [Fact]
    public void ANewLeagueIsCelebratedOnce()
    {
        using var visitor = new Visitor(framesToAnswer: 0, day: FirstDay);
        var celebrated = new HashSet<int>();
        for (var day = 0; day < 10; day++)
        {
            visitor.Change((player, _) => player.Profile.League.Rating = new LeagueRating(day % 2 == 0 ? 0 : 700));
            visitor.ComeHome(FirstDay.AddDays(day), matches: 4);
            visitor.CloseAll(screen =>
            {
                if (screen == nameof(LeagueChangePopup)) celebrated.Add(day);
            });
        }

        Assert.Single(celebrated);
    }
}
