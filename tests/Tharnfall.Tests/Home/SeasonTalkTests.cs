using Client.Lobby;
using Client.Texts;
using Tharn.Meta;

namespace Tharnfall.Tests.Home;

/// <summary>What the lobby says while two seasons end is true, comes once and leaves nothing out, wherever one plays.</summary>
public sealed class SeasonTalkTests
{
    /// <summary>The first season ends on 1 February, the second one on 15 March.</summary>
    private static readonly DateTime FirstDay = new(2027, 1, 14, 18, 0, 0, DateTimeKind.Utc);

    /// <param name="days">From one visit to the next.</param>
    /// <param name="hasPass">He buys the first season's pass before he hears of it.</param>
    /// <param name="isShared">Nothing is sold for money there.</param>
    /// <param name="told">The seasons by their numbers.</param>
    [Theory]
    [InlineData(1, false, true,
        "1 has begun, 1 ends soon, 1 ends soon, 1 is over, 2 has begun, 2 ends soon, 2 ends soon, 2 is over, 3 has begun")]
    [InlineData(5, false, false, "1 has begun, 1 ends soon, 1 is over, 2 has begun, 2 is over, 3 has begun")]
    [InlineData(5, true, true, "1 ends soon, 1 is over, 2 has begun, 2 is over, 3 has begun")]
    [InlineData(61, false, false, "1 has begun, 1 is over, 3 has begun")]
    [InlineData(61, true, true, "1 is over, 3 has begun")]
    public void EachSeasonBeginsAndEndsOnce(int days, bool hasPass, bool isShared, string told)
    {
        using var visitor = new Visitor(framesToAnswer: 0, isShared: isShared, day: FirstDay);
        if (hasPass) visitor.Change(static (player, analytics) => player.BattlepassManager.Battlepass.Value.BuyPremiumLine(analytics));
        var heard = new List<string>();
        for (var (day, matches) = (FirstDay, 10); day < FirstDay.AddDays(62); (day, matches) = (day.AddDays(days), 1))
        {
            visitor.ComeHome(day, matches);
            heard.AddRange(HearAll(visitor));
        }

        Assert.Equal(told, string.Join(", ", heard.Where(static title => char.IsDigit(title[0]))));
        Assert.Equal("", string.Join('\n', visitor.Errors.Distinct()));
    }

    /// <summary>Where the pass costs amber, he is asked when he has enough, and then no more than once a week.</summary>
    [Fact]
    public void WhoCantPayIsNotAsked()
    {
        const int DayOfGift = 4;
        var firstDay = FirstDay.AddDays(-28);
        using var visitor = new Visitor(framesToAnswer: 0, isShared: true, day: firstDay);
        visitor.Change(static (player, _) => player.Wallet.Withdraw(player.Wallet.Hard, TharnCurrency.Hard, out var _));
        var asked = new List<int>();
        for (var day = 0; day < 13; day++)
        {
            if (day == DayOfGift) visitor.Change(static (player, _) => player.Wallet.Grant(500, TharnCurrency.Hard, CurrencySource.Free));
            visitor.ComeHome(firstDay.AddDays(day), matches: day == 0 ? 10 : 1);
            if (HearAll(visitor).Count > 0) asked.Add(day);
        }

        Assert.Equal([DayOfGift, DayOfGift + 7], asked);
    }

    /// <returns>The titles of what is said of seasons, with their numbers in place of their names.</returns>
    private static List<string> HearAll(Visitor visitor)
    {
        var heard = new List<string>();
        visitor.CloseAll(screen =>
        {
            if (screen is not (nameof(BattlePassTechPopup) or nameof(BattlePassPurchasePopup))) return;
            heard.Add(Enumerable.Range(1, 4).Aggregate(visitor.Read(screen).First(), static (title, number) =>
                title.Replace(LocalizationWrapper.Localize($"season.{number}"), $"{number}")));
            if (screen != nameof(BattlePassPurchasePopup)) return;
            // He sees what he has; it is counted up.
            visitor.Wait(2);
            Assert.Contains(visitor.Amber, visitor.Read(nameof(MetaUpBarWindow)));
        });
        return heard;
    }
}
