using Client.Content;
using Client.Lobby;
using Client.Lobby.Tests;
using Client.Tutorials;
using Client.VideoAds;
using Client.View;
using Engine;
using Nexarch.Domain.Model.Wallets;
using Session.Models;
using Session.Preferences;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Meta.Commands;
using Tharn.Meta.Tests;
using Tharnfall.Play;

namespace Tharnfall.Tests.Home;

public sealed class TeamHintTests
{
    /// <summary>A newcomer who has money and does what each hint asks for: none of his places stays empty.</summary>
    [Fact]
    public async Task HintsLeadToAWholeTeam()
    {
        using var runtime = new Runtime();
        using var content = PlayedContent.Open(runtime);
        using var game = new TestGame(content.Game.Catalog.Raw);
        using var meta = new PlayedMetaData(game, "player");
        meta.Change((player, analytics) =>
        {
            player.Wallet.Grant(10000, TharnCurrency.Soft, CurrencySource.Free);
            player.Profile.Progression.Value.AddExp(analytics, 1000);
            for (var battle = 0; battle < 5; battle++) player.Profile.BattleStatistics.IncGamesCount();
        });
        await meta.Send(new ActualizePlayerLevelCommand());
        var preferences = PrefsDataProvider.InMemory();
        preferences.LoadPlayer("player");
        var model = new TutorialModel((TutorialDb)content.Hub.TutorialDb!, new BackendTutorialProgress(meta), preferences, null);
        model.RefreshTutorial(meta);
        var hints = new MetaTutorialUpdater(new TutorialScreens(
            ScreenStandIn.Create<IStoreWindow>(), null!, ScreenStandIn.Create<IMetaUpBarWindow>(), ScreenStandIn.Create<IAutoCraftWindow>(),
            content.Game.TharnDb, new FakeVideoAdsProvider(), model));
        while (Find() is { } hint)
        {
            if (hint.Settings.Type == TutorialFlagType.TharnPurchase)
            {
                var slot = ((IMetaData)meta).Inventory.DropTeam[hint.MetaSettings.TharnSlotIndex];
                await slot.GetInventoryPage().Single(tharn => tharn.Id == hint.MetaSettings.TharnContentId).BuyAsync(meta, slot.Id, null);
            }

            model.SetFlagAsFinished(hint, TutorialFlagResult.Completed);
            for (var frame = 0; frame < 3; frame++) runtime.Step(0.02);
        }

        Assert.All(((IMetaData)meta).Inventory.DropTeam, static slot => Assert.Equal(SlotState.Full, slot.State));

        TutorialFlag? Find()
        {
            hints.UpdateFlagsAndShowHighestPriorityFlag(meta);
            return model.GetMetaHighPriorityFlag();
        }
    }
}
