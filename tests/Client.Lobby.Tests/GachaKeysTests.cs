using Client.Screens;
using Client.View;
using Session.Models;
using Tharn.Meta;
using Tharn.Meta.Tests;

namespace Client.Lobby.Tests;

public sealed class GachaKeysTests
{
    /// <summary>So it is wherever somebody else runs the backend.</summary>
    [Fact]
    public void WhereNothingIsSoldForMoneyThePlusTellsWhereKeysComeFrom()
    {
        using var market = new PlaceFixture<BlackMarketViewState>(
            new TestCatalog().Without("hard_pack"), static args => new BlackMarketViewState(args));
        market.Frame(() => market.Get<IGachaKeyContainerPopup>().KeyShop.Set());
        Assert.Equal((false, true), (market.Get<IGachaKeysPopup>().IsShown, market.Get<ICommonDialog>().IsShown));
        Assert.Empty(market.Errors);
    }

    /// <summary>What was opened the last time counts no more. At midnight the daily shop would ask the backend anyway.</summary>
    [Fact]
    public void AContainerThatComesAgainIsOnSaleWhileThePlayerWatches()
    {
        using var market = OpenEmptied(until: "13:00:00");
        // It looks as it will then.
        Assert.Equal((false, 2), (FindShown(market)?.IsActive, FindShown(market)?.DbId));
        var answer = market.Meta.Delay = new TaskCompletionSource();
        market.Meta.TurnClock(TimeSpan.FromHours(4));
        market.Frame();
        Assert.NotNull(FindShown(market));
        market.Meta.Delay = null;
        answer.SetResult();
        for (var frame = 0; frame < 5; frame++) market.Frame();
        Assert.Equal(true, FindShown(market)?.IsActive);
    }

    [Fact]
    public void AContainerThatIsSoldAnewComesToAClientWhoseClockIsAheadToo()
    {
        using var market = OpenEmptied(until: "14:59:59");
        market.Meta.Ahead = TimeSpan.FromSeconds(10);
        market.Meta.TurnClock(TimeSpan.FromHours(3) - TimeSpan.FromSeconds(5));
        for (var frame = 0; frame < 5; frame++) market.Frame();
        Assert.Equal(false, FindShown(market)?.IsActive);
        market.Meta.TurnClock(TimeSpan.FromSeconds(6));
        for (var frame = 0; frame < 5; frame++) market.Frame();
        Assert.Equal(true, FindShown(market)?.IsActive);
    }

    /// <summary>He sees what it will hold, and can buy it as soon as it is sold, until that is over.</summary>
    [Fact]
    public void AnAnnouncedContainerCanBeLookedInto()
    {
        using var market = OpenEmptied(until: "13:00:00");
        market.Answer<IGachaKeyContainerPopup>("Close", new UIMessage());
        market.Frame(() => market.Get<IBlackMarketWindow>().BuyContainer.Set("gold"));
        AssertShown(isSold: false);
        market.Meta.TurnClock(TimeSpan.FromHours(4));
        AssertShown(isSold: true);
        market.Meta.TurnClock(TimeSpan.FromDays(7));
        market.Frame();
        Assert.False(market.Get<IGachaKeyContainerPopup>().IsShown);

        void AssertShown(bool isSold)
        {
            for (var frame = 0; frame < 5; frame++) market.Frame();
            var data = (BlackMarketContainerViewData)market
                .Told<IGachaKeyContainerPopup>(nameof(IGachaKeyContainerPopup.SetContainerData))![0]!;
            Assert.Equal((true, isSold), (market.Get<IGachaKeyContainerPopup>().IsShown, data.IsActive));
        }
    }

    /// <summary>The player has opened the one container that there was for him until then. The next one comes at 15.</summary>
    private static PlaceFixture<BlackMarketViewState> OpenEmptied(string until) => new(
        new TestCatalog()
            .Item("gold_1", "gacha_schedule", ("kind", "gold"), ("start_at", "01-01-2030"), ("end_at", $"01-01-2030 {until}"),
                ("max_spins", 1))
            .Item("gold_2", "gacha_schedule", ("kind", "gold"), ("start_at", "01-01-2030 15:00:00"), ("end_at", "07-01-2030"),
                ("max_spins", 1), ("db_id", 2)),
        static args => new BlackMarketViewState(args),
        static meta =>
        {
            meta.Pay(1, TharnCurrency.GachaKey.Name);
            _ = meta.GachaSpinPayed("gold", "gold_regular");
        });

    private static BlackMarketContainerViewData? FindShown(PlaceFixture<BlackMarketViewState> market) =>
        ((IEnumerable<BlackMarketContainerViewData>)market
            .Told<IBlackMarketWindow>(nameof(IBlackMarketWindow.SetContainers))![0]!).SingleOrDefault();
}
