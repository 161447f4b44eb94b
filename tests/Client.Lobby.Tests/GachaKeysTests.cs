using Client.Screens;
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
}
