using Client.Kit;
using Client.Purchases;
using Client.Screens;
using Client.View;
using Engine;
using Tharn.Meta;
using Workshop;

namespace Tharnfall.Tests;

/// <summary>What the button of an offer does, however it is paid.</summary>
public sealed class OfferCardTests : IDisposable
{
    private readonly StagedScreens _screens = new();
    private readonly ISingleOfferPopup _popup;

    public OfferCardTests() => _popup = _screens.Stage.Make<ISingleOfferPopup>();

    private PriceButton Price => _screens.UiRoot.GetComponentsInChildren<PriceButton>().Single();

    public void Dispose() => _screens.Dispose();

    [Theory]
    [InlineData(0.3, false, "HardBuyButton")] // a double click
    [InlineData(1, true, "HardBuyButton|Confirm")]
    [InlineData(6, false, "HardBuyButton")] // nobody remembers the question
    public void AmberIsSpentByASecondPress(double secondsBetween, bool isBought, string name)
    {
        Show(new TharnCurrencyOfferData(
            TharnCurrency.Hard, 100, 0)
        { Id = "a", DbId = "offer_longneck", EndsAt = DateTimeOffset.UnixEpoch });
        Price.Button.Clicked.Invoke();
        Assert.Equal((false, "HardBuyButton"), (_popup.HardOfferBuy.TryGet(out _), Price.Name));

        _screens.Wait(secondsBetween);
        Price.Button.Clicked.Invoke();
        Assert.Equal((isBought, name), (_popup.HardOfferBuy.TryGet(out _), Price.Name));
    }

    /// <summary>When an offer runs out the next one takes its place, under the player's finger.</summary>
    [Fact]
    public void APressThatWasOnItsWayBuysNothingElse()
    {
        Show(new TharnCurrencyOfferData(TharnCurrency.Soft, 0, 0) { Id = "a", DbId = "offer_longneck", EndsAt = DateTimeOffset.UnixEpoch });
        Show(new TharnCurrencyOfferData(TharnCurrency.Soft, 0, 0) { Id = "b", DbId = "offer_keys", EndsAt = DateTimeOffset.UnixEpoch });
        Price.Button.Clicked.Invoke();
        Assert.False(_popup.HardOfferBuy.TryGet(out _));

        _screens.Wait(1);
        Price.Button.Clicked.Invoke();
        Assert.True(_popup.HardOfferBuy.TryGet(out var bought));
        Assert.Equal("b", bought);
    }

    /// <summary>Also under the pointer, where a popup's ground is its background.</summary>
    [Fact]
    public void NoButtonLooksLikeTheGroundOfItsPopup()
    {
        var library = ContentFiles.Open(ContentHalf.Both);
        var ground = library.Load<SceneObject>("popupplate.prefab").Instantiate().GetComponentsInChildren<Image>()
            .Single(static part => part.Name == "Plate");
        foreach (var look in library.Load<ButtonStyle>("buttonlooks.asset").Values)
            Assert.DoesNotContain(ground.Color, Enum.GetValues<ControlState>().Select(state => look[state]));
    }

    [Fact]
    public void WhoeverHasTooLittleHearsItAtOnce()
    {
        Show(new TharnCurrencyOfferData(
            TharnCurrency.Hard, 900, 0)
        { Id = "a", DbId = "offer_longneck", EndsAt = DateTimeOffset.UnixEpoch });
        Price.Button.Clicked.Invoke();
        Assert.Equal((true, "HardBuyButton|Locked"), (_popup.HardOfferBuyWithoutMoney.TryGet(out _), Price.Name));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AVideoThatIsNotThereIsExplained(bool isThere)
    {
        Show(new AdOfferData(1, 2) { Id = "a", DbId = "offer_video", EndsAt = DateTimeOffset.UnixEpoch });
        _popup.UpdateAdIsAvailable(isThere);
        Price.Button.Clicked.Invoke();
        var isExplained = _screens.UiRoot.GetComponentsInChildren<AutoHidePopup>().Any();
        Assert.Equal((isThere, !isThere), (_popup.WatchAd.TryGet(out _), isExplained));
    }

    /// <summary>As when a price changes in the moment in which the pointer leaves it.</summary>
    [Fact]
    public void WordsStayInTheColourOfTheLatestLook()
    {
        Show(new AdOfferData(0, 2) { Id = "a", DbId = "offer_video", EndsAt = DateTimeOffset.UnixEpoch });
        _popup.UpdateAdIsAvailable(false);
        _screens.Wait(1);
        Price.Button.OnPointerEnter(null!);
        _screens.Wait(0.04);
        _popup.UpdateAdIsAvailable(true);
        var words = Price.GetComponentsInChildren<Text>().Single(text => text.Name == "Words");
        var color = words.Color;
        _screens.Wait(1);
        Assert.Equal(color, words.Color);
    }

    [Fact]
    public void APopupShrinksBeforeItGoesAndIsWholeWhenItComesBackMeanwhile()
    {
        var offer = new AdOfferData(1, 2) { Id = "a", DbId = "offer_video", EndsAt = DateTimeOffset.UnixEpoch };
        Show(offer);
        _screens.Wait(1);
        var card = Price.Transform;
        _popup.Hide();
        _screens.Wait(0.1);
        Assert.Equal((false, true), (_popup.IsShown, card.SceneObject.ActiveInHierarchy));
        Assert.InRange(card.WorldScale.X, 0.5f, 0.99f);

        Show(offer);
        _screens.Wait(1);
        Assert.Equal((true, 1), (card.SceneObject.ActiveInHierarchy, card.WorldScale.X));
        _popup.Hide();
        _screens.Wait(0.2);
        Assert.False(card.SceneObject.ActiveInHierarchy);
    }

    private void Show(OfferData offer)
    {
        var amber = new WalletSnapshot([new(new CurrencyWithSource(CurrencySource.Free, TharnCurrency.Hard), 500)]);
        _popup.ShowOffer(offer, new TharnWallet(_screens.Stage.Game.Catalog, amber), _screens.Stage.Make<ICommonTooltipPopup>());
        _popup.Show();
        _screens.Wait(0.1);
    }
}
