using Client.Lobby;
using Client.Samples;
using Client.Screens;
using Tharn.Meta;

namespace Tharnfall.Tests;

public sealed class StoreScreenTests
{
    /// <summary>Whoever plays on somebody's service can buy none, and still comes for it each day.</summary>
    [Fact]
    public void WhereNoAmberIsSoldTheDailyGiftIsThereAllTheSame()
    {
        using var screens = new StagedScreens();
        var (game, wallet) = (screens.Stage.Game, SamplePlayer.Create(screens.Stage.Game.Catalog, []).Wallet);
        var store = screens.Stage.Open<IStoreWindow>();
        store.Initialize(
            new StoreView([], [], [], false, game.Catalog.PremiumConfig, [], wallet, 10),
            screens.Stage.Make<ICommonTooltipPopup>());
        store.SelectTab(StoreTab.Bank, true);
        store.UpdateRegularChest(RegularGiftKind.Free, TimeSpan.Zero);
        screens.Wait(1);
        screens.UiRoot.GetComponentsInChildren<RegularGiftWidget>().Single().Collect.Button.Clicked.Invoke();
        Assert.Equal((StoreTab.Bank, true), (store.SelectedTab, store.CollectRegularChest.TryGet()));
    }
}
