using Client.Lobby;
using Engine;

namespace Tharnfall.Tests;

public sealed class LeagueScreenTests
{
    [Fact]
    public void ANewLeagueLeavesThePictureBeforeItsPopupCloses()
    {
        using var screens = new StagedScreens();
        var (league, catalog) = (screens.Stage.Game.Catalog.Leagues.Groups.Groups.ElementAt(3), screens.Stage.Game.Catalog);
        var popup = screens.Stage.Open<ILeagueChangePopup>();
        popup.SetData(league, LeagueChests.Of(catalog, league.Id, premiumIsActive: true));
        screens.Wait(2);
        var movement = screens.UiRoot.GetComponentInChildren<LeaguePromotionAnimation>()!;
        screens.Runtime.Input.SetKey(Key.Space, true);
        screens.Wait(0.05);
        Assert.Equal((false, false), (popup.Close.TryGet(), movement.IsClosed));
        for (var frame = 0; frame < 40 && !popup.Close.TryGet(); frame++) screens.Wait(0.05);
        Assert.Equal((true, true), (popup.Close.TryGet(), movement.IsClosed));
    }
}
