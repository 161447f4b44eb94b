using Engine;
using Session.Models;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Meta.Tests;

namespace Client.Lobby.Tests;

public sealed class NewPlaceTests
{
    private const int Battles = 10;
    private const int BattleExp = 100;

    /// <summary>The lobby's marks ask him to let his creatures grow, so his scutes are gone when a place opens.</summary>
    [Fact]
    public async Task WhoHasSpentAllHisScutesFillsEachPlaceOfHisTeamAsItOpens()
    {
        var content = new ContentLibrary(new TypeCatalog(typeof(GameContent).Assembly), FolderSource.FindAbove("content"));
        using var meta = new PlayedMetaData(new TestCatalog(content.Load<AuthoredCatalog>("catalog.asset").ToCatalog()));
        for (var battle = 0; battle < Battles; battle++)
        {
            meta.Change(static (player, analytics) => player.Profile.Progression.Value.AddExp(analytics, BattleExp));
            await meta.ActualizeCurrentLevel();
            meta.Change(static (player, analytics) => player.Wallet.Withdraw(player.Wallet.Soft, TharnCurrency.Soft, analytics, null));
            foreach (var place in meta.Inventory.DropTeam.Where(static place => place.State == SlotState.Empty))
            {
                var creature = place.GetInventoryPage().Store.FirstOrDefault(static creature => creature.CanPurchase);
                Assert.True(creature is not null, $"There is nothing for place {place.Id.Number}.");
                await creature.BuyAsync(meta, place.Id, null);
            }
        }

        Assert.All(meta.Inventory.DropTeam, static place => Assert.Equal(SlotState.Full, place.State));
    }
}
