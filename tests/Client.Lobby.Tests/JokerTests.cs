using Client.Screens;
using Client.Testing;
using Client.VideoAds;
using Client.View;
using Engine;
using Session.Models;
using Tharn.Meta;
using Tharn.Meta.Tests;

namespace Client.Lobby.Tests;

public sealed class JokerTests : IDisposable, IVideoAdsProvider
{
    private readonly Runtime _runtime = new();
    private readonly TestCatalog _catalog = new TestCatalog().Item(
        "lucky", "joker", ("rarity", "Epic"), ("lootbox_id", "regular_gift"), ("placement", "joker"), ("view_limit", -1));

    private readonly PlayedMetaData _meta;
    private VideoAdInstance? _ad;

    public JokerTests() => _meta = new PlayedMetaData(_catalog);

    /// <summary>The network has one video, and none while that runs.</summary>
    public bool IsAvailable => _ad is null;

    public void Dispose()
    {
        _meta.Dispose();
        _runtime.Dispose();
    }

    [Fact]
    public void AJokerOpensAfterItsVideoWhileTheOthersWait()
    {
        _meta.Change(static (player, _) =>
        {
            for (var count = 0; count < 2; count++)
                player.Inventory.BackedInventory.GrantItem(ItemBlueprintId.ValueOf("lucky"), checkBlueprint: true);
        });
        var joker = _meta.LatestPlayerSnapshot!.Jokers.First();
        Assert.Equal(Tharn.Meta.Rarity.Epic, JokerRewardContent.Create(joker).Rarity);

        var popup = WatchedScreen.Create<IRewardPopup>();
        var screen = (WatchedScreen)(object)popup;
        screen.Answers["get_IsShown"] = true;
        var spinner = new BusySpinner(ScreenStandIn.Create<ITharnSpinnerPopup>(), ScreenStandIn.Create<IWindowsStack>());
        var dialog = ScreenStandIn.Create<ICommonDialog>();
        var videos = new VideoRewardUpdater(this, spinner, dialog);
        var jokers = new JokersUpdater(popup, videos, new Refusals(dialog), _meta);
        _runtime.Step(0.02);
        popup.JokerClick.Set(joker.Id.Value, "joker");
        Frame();
        Frame();

        _ad!.State = VideoAdShowState.Success;
        for (var frame = 0; frame < 100 && videos.IsWatching; frame++) Frame();
        Frame();
        Assert.Equal(joker.Id.Value, screen.Told[nameof(IRewardPopup.OpenJoker)]![0]);
        Assert.DoesNotContain(nameof(IRewardPopup.DisposeAllJokers), screen.Told.Keys);
        Assert.Single(_meta.LatestPlayerSnapshot!.Jokers);

        void Frame()
        {
            videos.Act(ScreenStandIn.Create<IModelOperations>(), new SignedInModel(_meta));
            jokers.Act(ScreenStandIn.Create<IModelOperations>(), new SignedInModel(_meta));
            _runtime.Step(0.02);
        }
    }

    /// <summary>The leader of a squad doesn't wait until his friends have seen what was in their chests.</summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)] // he has said no
    public void AJokerThatHadToBeLeftIsOfferedOnceMore(bool isDeclined, int offers)
    {
        using var place = new PlaceFixture<Home>(_catalog, static args => new Home(args), videos: this);
        place.Meta.Change(static (player, _) => player.Inventory.BackedInventory.GrantItem(ItemBlueprintId.ValueOf("lucky"), true));
        var joker = JokerRewardContent.Create(place.Meta.LatestPlayerSnapshot!.Jokers.Single());
        place.Frame(() => place.State.Rewards.ShowNewItems([joker], "", "", disable3dViewOnClose: true));
        place.Answer<IRewardPopup>("IsJokerAvailable", true);
        if (isDeclined)
        {
            place.Frame(() => place.Get<IRewardPopup>().Close.Set());
            place.Frame(() => place.Get<IJokerPopup>().Close.Set());
        }

        Assert.Equal([offers, 0], Enumerable.Range(0, 2).Select(_ =>
        {
            place.Return(static args => new Home(args));
            place.Frame();
            var isOffered = place.Get<IRewardPopup>().IsShown;
            if (isOffered) place.Frame(() => place.Get<IRewardPopup>().Close.Set());
            if (isOffered) place.Frame(() => place.Get<IJokerPopup>().Close.Set());
            return isOffered ? 1 : 0;
        }));
    }

    /// <summary>So it is when his squad goes into battle while his chest is being opened.</summary>
    [Fact]
    public void WhatComesAfterThePlaceWasLeftIsShownInTheNextOne()
    {
        using var place = new PlaceFixture<Home>(_catalog, static args => new Home(args));
        var chest = CurrencyRewardContent.Create(TharnCurrency.Soft, 50);
        var left = place.State.Rewards;
        place.Return(static args => new Home(args));
        left.ShowNewItems([chest], "", "", disable3dViewOnClose: true);
        place.Frame();
        Assert.Equal([chest], (IEnumerable<BaseRewardContent>)place.Told<IRewardPopup>(nameof(IRewardPopup.SetItemRewards))![0]!);
    }

    /// <summary>Who has a new creature before him has not seen yet what came with it.</summary>
    [Fact]
    public void WhatWasToFollowACreatureIsShownInTheNextPlace()
    {
        var stage = WatchedScreen.Create<IProfile3DView>();
        ((WatchedScreen)(object)stage).Answers["get_State"] = Profile3DState.Activated;
        using var place = new PlaceFixture<Home>(_catalog, static args => new Home(args), stage: stage);
        var extra = CurrencyRewardContent.Create(TharnCurrency.Soft, 50);
        place.Frame(() => place.State.Rewards.ShowNewItems([new TharnRewardContent(), extra], "", "", disable3dViewOnClose: true));
        Assert.Null(place.Told<IRewardPopup>(nameof(IRewardPopup.SetItemRewards)));
        place.Return(static args => new Home(args));
        place.Frame();
        Assert.Equal([extra], (IEnumerable<BaseRewardContent>)place.Told<IRewardPopup>(nameof(IRewardPopup.SetItemRewards))![0]!);
    }

    /// <summary>He has watched his videos elsewhere, and leaves the lobby open overnight.</summary>
    [Fact]
    public void TheCinemaOpensAgainOnTheNextDay()
    {
        var banners = WatchedScreen.Create<ILobbyBannersView>();
        using var lobby = new PlaceFixture<LobbyViewState>(
            new TestCatalog().Set("ad/view_limit", 1).Without("random_shop_2030"), static args => new LobbyViewState(args, null, false),
            videos: this);
        lobby.Answer<ILobbyWindow>(nameof(ILobbyWindow.Banners), banners);
        lobby.Meta.Change((player, _) => player.VideoAdGlobal.VideoAdViewed(lobby.Meta.MetaServerTime));
        Assert.Equal(0, Find());
        lobby.Meta.TurnClock(TimeSpan.FromDays(1));
        Assert.Equal(1, Find());

        object? Find()
        {
            for (var frame = 0; frame < 3; frame++) lobby.Frame();
            return ((WatchedScreen)(object)banners).Told[nameof(ILobbyBannersView.UpdateCinemaBanner)]![0];
        }
    }

    void IVideoAdsProvider.Initialize(string playerId)
    {
    }

    IVideoAdInstance IVideoAdsProvider.Show(string placement) => _ad = new VideoAdInstance(placement);

    void IVideoAdsProvider.DisposeAd(IVideoAdInstance ad) => _ad = null;

    void IVideoAdsProvider.SendVideoAdFunnelEvent(IVideoAdInstance instance, int stepNumber, string step)
    {
    }
    /// <summary>A place that shows what was left.</summary>
    private sealed class Home : BaseMetaViewState
    {
        public Home(BaseViewStateArgs args) : base(args, true, false) =>
            PopupSequenceUpdater.SetSequence([Parts.Get<NonClassifiedRewardPopupSequenceElement>()]);

        public override string StateId => "home";

        public RewardPopupUpdater Rewards => Parts.Get<RewardPopupUpdater>();
    }
}
