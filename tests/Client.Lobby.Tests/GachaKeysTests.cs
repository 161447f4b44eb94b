using Client.Screens;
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
        using var market = new PlaceFixture<BlackMarketViewState>(
            new TestCatalog()
                .Item("gold_1", "gacha_schedule", ("kind", "gold"), ("start_at", "01-01-2030"), ("end_at", "01-01-2030 13:00:00"),
                    ("max_spins", 1))
                .Item("gold_2", "gacha_schedule", ("kind", "gold"), ("start_at", "01-01-2030 15:00:00"), ("end_at", "07-01-2030"),
                    ("max_spins", 1)),
            static args => new BlackMarketViewState(args),
            static meta =>
            {
                meta.Pay(1, TharnCurrency.GachaKey.Name);
                _ = meta.GachaSpinPayed("gold", "gold_regular");
            });
        Assert.Equal(false, Shown()?.IsActive);
        var answer = market.Meta.Delay = new TaskCompletionSource();
        market.Meta.TurnClock(TimeSpan.FromHours(4));
        market.Frame();
        Assert.NotNull(Shown());
        market.Meta.Delay = null;
        answer.SetResult();
        for (var frame = 0; frame < 5; frame++) market.Frame();
        Assert.Equal(true, Shown()?.IsActive);

        BlackMarketContainerViewData? Shown() => ((IEnumerable<BlackMarketContainerViewData>)market
            .Told<IBlackMarketWindow>(nameof(IBlackMarketWindow.SetContainers))![0]!).SingleOrDefault();
    }
}
