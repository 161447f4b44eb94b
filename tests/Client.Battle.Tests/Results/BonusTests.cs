using Client.Purchases;
using Client.VideoAds;
using Engine;
using Nexarch.Domain.Model.Experiments;
using Session.Models;

namespace Client.Battle.Tests;

/// <summary>More of a match's rewards, for a video or for premium.</summary>
public sealed class BonusTests : IDisposable
{
    private readonly ResultFixture _fixture = new();

    private PostCombatRewardWidget Rewards => _fixture.Screen.PostCombatRewardWidget;

    private MadeUpVideos Videos => _fixture.Videos;

    public void Dispose() => _fixture.Dispose();

    [Fact]
    public void AWatchedVideoIsPaidOnceTheBackendIsBack()
    {
        _fixture.Open();
        _fixture.Press(Key.Space);
        _fixture.Press(Key.Tab);
        var offer = _fixture.Find<PostCombatVideoAdPopupWidget>();
        Assert.StartsWith("+50% for a video | 1860 | 12 | 1 | +50% | 2790 | 18 | 1", ResultFixture.Words(offer));
        _fixture.Click(offer.GetBonus);
        _fixture.Backend.State = MetaState.Connecting;
        Videos.Current!.State = VideoAdShowState.Success;
        _fixture.Press(Key.Space);
        Assert.True(_fixture.Windows.TharnSpinnerPopup.IsShown);
        Assert.Equal(["get"], _fixture.Backend.Calls);

        _fixture.Backend.State = MetaState.Connected;
        _fixture.Wait(0.2);
        Assert.Equal(["get", "bonus postcombat"], _fixture.Backend.Calls);
        Assert.Equal(["show", "4 meta_request", "5 meta_response", "dispose"], Videos.Calls);
        Assert.False(_fixture.Windows.TharnSpinnerPopup.IsShown);
        _fixture.Click(Rewards.BattleRewardButton);
        Assert.Equal(
            "2790 | 18 | 1 | 1860 | 12 | 1 | Battle | 930 | 6 | Video | Earned today | 7420 | / | 12000 | 40 | / | 40",
            ResultFixture.Words(Rewards));
        _fixture.Press(Key.Space);
        Assert.True(_fixture.HasLeft);
        Assert.Empty(_fixture.Errors);
    }

    [Theory]
    [InlineData("video")]
    [InlineData("refusal")]
    [InlineData("exception")]
    public void AVideoThatFailsIsSaidToHaveAndIsNotOfferedAgain(string failure)
    {
        _fixture.Backend.Bonus =
            failure == "refusal" ? Task.FromResult(MetaResponse.Failure) : Task.FromException<MetaResponse>(new TimeoutException());
        _fixture.Open();
        _fixture.Click(Rewards.WatchAdButton);
        Videos.Current!.State = failure == "video" ? VideoAdShowState.Error : VideoAdShowState.Success;
        _fixture.Wait(0.5);
        Assert.True(_fixture.Windows.ErrorPopup.IsShown && !_fixture.Windows.TharnSpinnerPopup.IsShown);
        Assert.Equal("dispose", Videos.Calls[^1]);
        Assert.Equal(failure != "video", Videos.Calls.Contains("5 meta_response"));
        Assert.Equal("1860 | 12 | 1", ResultFixture.Words(Rewards));
        Assert.False(Rewards.WatchAdButton.SceneObject.Active);
        _fixture.Click(_fixture.Find<Client.Screens.UniversalPopupWidget>().SecondButton);
        _fixture.Press(Key.Space);
        Assert.True(_fixture.HasLeft);
    }

    [Theory]
    [InlineData(2, ExperimentGroup.A, 4, true, true)]
    [InlineData(3, ExperimentGroup.A, 4, true, false)]
    [InlineData(3, ExperimentGroup.B, 4, true, true)]
    [InlineData(0, ExperimentGroup.A, 5, true, false)]
    [InlineData(0, ExperimentGroup.A, 0, false, false)]
    public void WhoGoesOnIsAskedOnceMoreOnlyWithinTheLimits(int offers, ExperimentGroup group, int watched, bool hasVideo, bool isAsked)
    {
        var account = _fixture.Preferences.AccountData!;
        (account.PostCombatVideoAdViews, Videos.IsAvailable) = (offers, hasVideo);
        _fixture.Result.ProfileAfter["battle_ad_view_count"] = watched;
        _fixture.Result.Experiments = new ExperimentsSnapshot([new(new ExperimentId("postcombat_offer_ad_popup"), group)]);
        _fixture.Open();
        _fixture.Press(Key.Space);
        Assert.Equal((isAsked, !isAsked), (_fixture.Windows.PostCombatVideoAdPopup.IsShown, _fixture.HasLeft));
        _fixture.Press(Key.Space);
        Assert.True(_fixture.HasLeft);
        Assert.Equal(isAsked ? offers + 1 : offers, account.PostCombatVideoAdViews);
        Assert.Empty(Videos.Calls);
    }

    /// <summary>Through the game's own updater, from the press on the results to the higher pay.</summary>
    [Fact]
    public void PremiumThatIsBoughtHerePaysForThisMatch()
    {
        var store = new Store();
        _fixture.Premium = new PremiumUpdater(_fixture.Windows, store);
        _fixture.Open();
        Assert.Equal("More with premium | 930", ResultFixture.Words(Rewards.GetPremiumButton));
        _fixture.Click(Rewards.GetPremiumButton);
        _fixture.Wait(0.2, BuyPremium);
        Assert.Equal((true, 1), (_fixture.Windows.TharnSpinnerPopup.IsShown, store.Operations.Count));
        Assert.Equal("premium g1", _fixture.Backend.Calls[^1]);

        _fixture.Result.ProfileAfter["premium/acting_until"] = RehearsedResult.Now.AddDays(1);
        store.Operations[0].State = PurchaseOperationState.Success;
        _fixture.Wait(0.1);
        Assert.False(_fixture.Windows.TharnSpinnerPopup.IsShown);
        Assert.Equal("2790 | 12 | 1", ResultFixture.Words(Rewards));
        Assert.False(Rewards.GetPremiumButton.SceneObject.Active);
    }

    /// <summary>Nothing is sold for a match that the backend does not know of.</summary>
    [Fact]
    public void PremiumThatWouldNotPayForThisMatchIsNotSold()
    {
        var store = new Store();
        _fixture.Premium = new PremiumUpdater(_fixture.Windows, store);
        _fixture.Backend.Bonus = Task.FromResult(MetaResponse.Failure);
        _fixture.Open();
        _fixture.Wait(0.05, BuyPremium);
        _fixture.Wait(0.1);
        Assert.Empty(store.Operations);
        Assert.Equal((true, false), (_fixture.Windows.ErrorPopup.IsShown, _fixture.Windows.TharnSpinnerPopup.IsShown));
    }

    [Theory]
    [InlineData(PurchaseError.PaymentDeferred, false, "It arrives as soon as it is paid for")]
    [InlineData(PurchaseError.Refused, true, "If it was charged, write to us")]
    [InlineData(PurchaseError.TaskFreeze, true, "What you have paid for will arrive by itself")]
    [InlineData(PurchaseError.TaskFreeze, false, "Nothing was charged")]
    public void OnlyWhoHasNotPaidIsToldThatNothingWasCharged(PurchaseError error, bool hasPaid, string told)
    {
        var store = new Store();
        _fixture.Premium = new PremiumUpdater(_fixture.Windows, store);
        _fixture.Open();
        _fixture.Wait(0.2, BuyPremium);
        if (hasPaid) store.Operations[0].Product = new PlatformPurchaseProduct("premium_7") { Receipt = "paid" };
        (store.Operations[0].Error, store.Operations[0].State) = (error, PurchaseOperationState.Error);
        _fixture.Wait(0.5);
        Assert.Contains(told, ResultFixture.Words(_fixture.Find<Client.Screens.UniversalPopupWidget>()));
    }

    [Fact]
    public void PremiumThatComesAfterItsAnswerWasGivenUpIsNotSoldAgain()
    {
        var store = new Store();
        _fixture.Premium = new PremiumUpdater(_fixture.Windows, store);
        _fixture.Open();
        _fixture.Click(Rewards.GetPremiumButton);
        _fixture.Wait(0.2, BuyPremium);
        Assert.True(_fixture.Windows.SingleOfferPopup.IsShown);
        _fixture.Result.ProfileAfter["premium/acting_until"] = RehearsedResult.Now.AddDays(1);
        (store.Operations[0].Error, store.Operations[0].State) = (PurchaseError.TaskFreeze, PurchaseOperationState.Error);
        _fixture.Wait(0.5);
        Assert.False(_fixture.Windows.SingleOfferPopup.IsShown);
    }

    private void BuyPremium() => _fixture.Windows.SingleOfferPopup.Purchase.Set("premium_7", "premium_7", "premium_7");

    /// <summary>The test says how each purchase ends.</summary>
    private sealed class Store : IPurchase
    {
        public List<IPurchaseOperation> Operations { get; } = [];

        public PurchaseModelState State => PurchaseModelState.Idle;

        public IReadOnlyList<BankProductData> BankProducts => [];

        public IReadOnlyCollection<IPurchaseProduct> AvailableProducts => [];

        public IPurchaseOperation Buy(string id, string sku, string dbId)
        {
            Operations.Add(new PurchaseOperation(id, sku, dbId));
            return Operations[^1];
        }

        public IReadOnlyList<IPurchaseOperation> CheckPendingPurchases() => [];

        public void ForceUpdateProducts()
        {
        }
    }
}
