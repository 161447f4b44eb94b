using Client.Purchases;
using Client.Testing;
using Client.View;
using Engine;
using Session.Models;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Meta.Tests;

namespace Client.Lobby.Tests;

public sealed class OfferPhotoTests
{
    /// <summary>As it is when the player has it: on the reward's stage and on an offer's card.</summary>
    [Fact]
    public void ANewCreatureIsShownInAllThatItComesWith()
    {
        using var runtime = new Runtime();
        var content = new ContentLibrary(new TypeCatalog(typeof(GameContent).Assembly), FolderSource.FindAbove("content"));
        using var meta = new PlayedMetaData(new TestCatalog(content.Load<AuthoredCatalog>("catalog.asset").ToCatalog()));
        var creatures = meta.Inventory.AllTharnInStore.ToList();
        Assert.NotEmpty(creatures);
        Assert.All(creatures, creature => Assert.Equal(
            creature.GetRenderData(),
            TharnRewardContent.Create(meta.Catalog.Tharns.First(tharn => tharn.TharnDbId == creature.DbId)).GetRenderData()));
    }

    /// <summary>Such as one that the catalog doesn't know yet.</summary>
    [Fact]
    public void ACreatureThatIsNotSoldCanBeOnAnOffersCard()
    {
        using var fixture = new ScreenFixture();
        var card = BareTemplates.Make(typeof(OfferWidget)).Instantiate(fixture.UiRoot.Transform).GetComponent<OfferWidget>()!;
        var (stage, photos) = (WatchedScreen.Create<IProfile3DView>(), WatchedScreen.Create<IPhotoMaker>());
        ((WatchedScreen)(object)stage).Answers["get_State"] = Profile3DState.Disabled;
        ((WatchedScreen)(object)photos).Answers[nameof(IPhotoMaker.MakeTharnPhoto)] = new AsyncResult<Texture>();
        var look = new TharnRenderData(7, 1, 2, 3, 4, 5, 6);
        var offer = new TharnCurrencyOfferData(TharnCurrency.Soft, 10, 0)
        {
            Id = "a", DbId = "a", EndsAt = default, Content = [new FakeTharnOfferContent(look) { RenderSlotId = Option.Some(1) }],
        };
        new OfferRenderContentHelper(stage, photos).FillRenderContent(new CallbackExecutor(false), card, offer);
        Assert.Equal(look, ((WatchedScreen)(object)photos).Told[nameof(IPhotoMaker.MakeTharnPhoto)]![0]);
    }
}
