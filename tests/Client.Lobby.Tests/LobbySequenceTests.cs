using Client.Content;
using Client.Purchases;
using Client.Screens;
using Client.Testing;
using Client.View;
using Engine;
using Session.Models;
using Session.Preferences;
using Tharn.Meta;
using Tharn.Meta.Tests;

namespace Client.Lobby.Tests;

/// <summary>What is due when a player comes home.</summary>
public sealed class LobbySequenceTests
{
    private IPrefsDataProvider _preferences = null!;

    [Fact]
    public void EachVisitShowsOneOfferThatIsNewAndCanBePaid()
    {
        var shown = new HashSet<string>();
        using var lobby = Open();
        var offers = lobby.Meta.LatestPlayerSnapshot!.Shop.ActiveOffers.Count();
        Assert.True(offers > 1);
        for (var visit = 1; visit < offers; visit++)
        {
            if (visit > 1) Visit();
            Assert.True(shown.Add(((OfferData)lobby.Told<ISingleOfferPopup>(nameof(ISingleOfferPopup.ShowOffer))![0]!).Id));
            Assert.Equal(visit, _preferences.AccountData!.NotifyData.OffersShown.Count);
        }

        // He has no amber for the last one.
        Visit();
        Assert.Equal(offers - 1, _preferences.AccountData!.NotifyData.OffersShown.Count);
        lobby.Meta.Pay(100, "hard");
        Visit();
        Assert.Equal(offers, _preferences.AccountData!.NotifyData.OffersShown.Count);

        void Visit()
        {
            lobby.Return(Create);
            for (var frame = 0; frame < 10; frame++) lobby.Frame();
        }
    }

    /// <summary>It is for a newer client.</summary>
    [Fact]
    public void AnOfferWithoutACardIsNeitherShownNorCounted()
    {
        var banners = WatchedScreen.Create<ILobbyBannersView>();
        using var lobby = new PlaceFixture<LobbyViewState>(new TestCatalog(), args =>
        {
            ((StoreDb)args.FindService(typeof(StoreDb))!).Offers = [];
            return Create(args);
        });
        lobby.Answer<ILobbyWindow>(nameof(ILobbyWindow.Banners), banners);
        lobby.Return(Create);
        for (var frame = 0; frame < 10; frame++) lobby.Frame(seconds: 0.2);
        Assert.Empty(_preferences.AccountData!.NotifyData.OffersShown);
        Assert.Equal([false, false, 0, 0], ((WatchedScreen)(object)banners).Told[nameof(ILobbyBannersView.UpdateRealOffersBanner)]!);
    }

    /// <summary>
    /// The player has met the season all the same. Where its pass is sold it counts as offered, though shortly before its end nobody is
    /// asked to buy it.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ASeasonWhosePassNobodySellsWasNotOffered(bool hasShop)
    {
        using var lobby = new PlaceFixture<LobbyViewState>(
            new TestCatalog().Set("battle_pass/start_popup", "14d"), Create,
            static meta =>
            {
                meta.Finish("match", PlayedMatch.Win(meta.LatestPlayerSnapshot!));
                var season = meta.LatestPlayerSnapshot!.BattlepassManager.Battlepass.Value.SeasonDescription;
                meta.TurnClock(season.EndAt - meta.MetaServerTime - TimeSpan.FromMinutes(1));
            },
            hasShop: hasShop);
        for (var frame = 0; frame < 100; frame++)
        {
            lobby.Frame();
            if (lobby.Get<ISingleOfferPopup>().IsShown) lobby.Get<ISingleOfferPopup>().Hide();
        }

        var account = _preferences.AccountData!;
        Assert.Equal((1, hasShop), (account.BattlePassStartedSeasonNumber, account.BattlePassStartedPopupShowLastTime != default));
    }

    /// <summary>Friends wait for whoever comes from a battle with them, but not so that he misses what it has brought.</summary>
    [Fact]
    public void ItIsOverOnceNothingIsDue()
    {
        using var meta = new PlayedMetaData();
        var sequence = new PopupSequenceUpdater([new Glimpse(), new Glimpse()]);
        Assert.False(sequence.IsDone);

        // What follows begins in the same frame.
        sequence.Update(new SignedInModel(meta));
        Assert.Equal((true, false), (sequence.IsProcessing, sequence.IsDone));
        sequence.Update(new SignedInModel(meta));
        Assert.Equal((false, true), (sequence.IsProcessing, sequence.IsDone));
    }

    /// <summary>He wants to play on while his points are still counted.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhatIsPressedInTheOpenLobbyCountsOnceNothingIsDue(bool isOpen)
    {
        using var runtime = new Runtime();
        using var meta = new PlayedMetaData();
        var (sequence, press) = (new PopupSequenceUpdater([new Glimpse { LeavesLobbyOpen = isOpen, Frames = 3 }]), new UIMessage());
        for (var frame = 0; frame < 3; frame++)
        {
            runtime.Step(0.02);
            if (frame == 1) press.Set();
            sequence.Update(new SignedInModel(meta));
        }

        Assert.Equal((false, isOpen), (sequence.IsProcessing, press.TryGet()));
    }

    /// <summary>As when an operator gives back what a fault has cost.</summary>
    [Fact]
    public void PointsThatComeInTheLobbyAreShownThere()
    {
        using var lobby = Open();
        for (var frame = 0; frame < 20; frame++) lobby.Frame();
        var rating = lobby.Meta.LatestPlayerSnapshot!.Profile.League.Rating.Value + 5;
        lobby.Meta.Change(static (player, _) => player.Profile.League.ModifyRatingWith(new LeagueRatingImpact(5)));
        for (var frame = 0; frame < 20; frame++) lobby.Frame();
        Assert.Equal(rating, ((LeagueData)lobby.Told<IMetaUpBarWindow>(nameof(IMetaUpBarWindow.SetLeagueData))![1]!).Rating);
    }

    [Fact]
    public void PointsOfABattleMoveOnceNothingLiesOverThem()
    {
        using var lobby = Open();
        lobby.Answer<ICompensationPopup>("Close", new UIMessage());
        for (var frame = 0; frame < 20; frame++) lobby.Frame();
        var rating = lobby.Meta.LatestPlayerSnapshot!.Profile.League.Rating.Value;
        lobby.Meta.Change(static (player, _) => player.Profile.League.ModifyRatingWith(new LeagueRatingImpact(5)));
        lobby.Meta.Change(static (player, _) => player.Profile.RediriCompensationReport = Option.Some("{}"));
        lobby.Return(Create);
        for (var frame = 0; frame < 20; frame++) lobby.Frame();
        Assert.Equal((true, rating, rating), (lobby.Get<ICompensationPopup>().IsShown, Shown(0), Shown(1)));
        lobby.Frame(lobby.Get<ICompensationPopup>().Hide);
        for (var frame = 0; frame < 20; frame++) lobby.Frame();
        Assert.Equal((rating, rating + 5), (Shown(0), Shown(1)));

        int Shown(int argument) => ((LeagueData)lobby.Told<IMetaUpBarWindow>(nameof(IMetaUpBarWindow.SetLeagueData))![argument]!).Rating;
    }

    [Fact]
    public void WhoLostEquipmentIsToldOnceAndLedToTheList()
    {
        using var lobby = Open();
        lobby.Answer<ICompensationPopup>("Close", new UIMessage());
        lobby.Meta.Change((player, _) => player.Profile.RediriCompensationReport = Option.Some("{}"));
        for (var frame = 0; frame < 20; frame++) lobby.Frame();
        Assert.True(lobby.Get<ICompensationPopup>().IsShown);
        lobby.Answer<ICompensationPopup>("Inbox", true);
        lobby.Frame(lobby.Get<ICompensationPopup>().Hide);
        Assert.NotNull(lobby.Told<IInboxWindow>(nameof(IInboxWindow.ShowCompetitionNews)));

        lobby.Answer<ICompensationPopup>("Inbox", false);
        lobby.Return(Create);
        for (var frame = 0; frame < 20; frame++) lobby.Frame();
        Assert.False(lobby.Get<ICompensationPopup>().IsShown);
    }

    /// <summary>Whoever puts it off after his best match may be asked once more, after a good one.</summary>
    [Theory]
    [InlineData(RateUsTriggerState.Activated, RateUsTriggerState.Activated, nameof(IRateUsPopup.RateUsNotNow), RateUsTriggerState.Disable,
        RateUsTriggerState.Idle)]
    [InlineData(RateUsTriggerState.Idle, RateUsTriggerState.Activated, nameof(IRateUsPopup.RateUsNotNow), RateUsTriggerState.Idle,
        RateUsTriggerState.Disable)]
    [InlineData(RateUsTriggerState.Activated, RateUsTriggerState.Idle, nameof(IRateUsPopup.TellUsNotNow), RateUsTriggerState.Disable,
        RateUsTriggerState.Disable)]
    [InlineData(RateUsTriggerState.Idle, RateUsTriggerState.Idle, nameof(IRateUsPopup.RateUsNotNow), RateUsTriggerState.Idle,
        RateUsTriggerState.Idle)]
    public void ARatingIsAskedForAndNotAgain(
        RateUsTriggerState mvp, RateUsTriggerState place, string answer, RateUsTriggerState mvpAfter, RateUsTriggerState placeAfter)
    {
        using var lobby = Open();
        var data = _preferences.AccountData!.RateUsData;
        (data.Mvp, data.PlaceInTeam) = (mvp, place);
        lobby.Answer<IRateUsPopup>(answer, true);
        for (var frame = 0; frame < 20; frame++) lobby.Frame();
        Assert.Equal((mvpAfter, placeAfter, false), (data.Mvp, data.PlaceInTeam, lobby.Get<IRateUsPopup>().IsShown));
        Assert.Equal(lobby.Told<IRateUsPopup>("Show") is not null, data.ActivationTime > DateTime.UtcNow.AddDays(2));
    }

    /// <summary>The order is sent again when the link is back.</summary>
    [Fact]
    public void ANewLevelWaitsForTheBackendAlsoWhileTheLinkIsLost()
    {
        using var lobby = Open();
        lobby.Answer<IPlayerLevelUpPopup>("Close", new UIMessage());
        var answer = lobby.Meta.Delay = new TaskCompletionSource();
        lobby.Meta.Change(static (player, analytics) => player.Profile.Progression.Value.AddExp(analytics, 100));
        for (var frame = 0; frame < 20; frame++) lobby.Frame();
        // Without the popup the lobby would flash up until the answer.
        Assert.Equal((true, true), (lobby.IsWaiting, lobby.Get<IPlayerLevelUpPopup>().IsShown));
        lobby.IsLinked = false;
        lobby.Frame();
        Assert.True(lobby.IsWaiting);
        lobby.IsLinked = true;
        lobby.Frame();
        Assert.True(lobby.IsWaiting);
        answer.SetResult();
        lobby.Frame();
        Assert.Equal((false, true), (lobby.IsWaiting, lobby.Get<IPlayerLevelUpPopup>().IsShown));
        Assert.Equal([2], lobby.Told<IPlayerLevelUpPopup>(nameof(IPlayerLevelUpPopup.SetLevel))!);
        lobby.Frame(lobby.Get<IPlayerLevelUpPopup>().Close.Set);
        Assert.False(lobby.Get<IPlayerLevelUpPopup>().IsShown);
    }

    [Fact]
    public void ALevelThatTheBackendRefusesIsNotCelebrated()
    {
        using var lobby = Open();
        lobby.Answer<IPlayerLevelUpPopup>("Close", new UIMessage());
        lobby.Meta.Refuses = true;
        lobby.Meta.Change(static (player, analytics) => player.Profile.Progression.Value.AddExp(analytics, 100));
        for (var frame = 0; frame < 20; frame++) lobby.Frame();
        var wasShown = lobby.Told<IPlayerLevelUpPopup>(nameof(IPlayerLevelUpPopup.SetLevel)) is not null;
        Assert.Equal((true, false), (wasShown, lobby.Get<IPlayerLevelUpPopup>().IsShown));
    }

    /// <summary>One of a newcomer's first battles may lead him over a level.</summary>
    [Fact]
    public void WhatEachNewLevelPutsIntoTheStoreIsTold()
    {
        using var runtime = new Runtime();
        using var meta = new PlayedMetaData(new TestCatalog().With("beta_showcase", ("required_player_level", 2)));
        var spinner = new BusySpinner(WatchedScreen.Create<ITharnSpinnerPopup>(), new WindowsStack(null!));
        var rewards = new EarnedRewards();
        meta.Change(static (player, analytics) => player.Profile.Progression.Value.AddExp(analytics, 200));
        var levelUp = new LevelUpSequenceElement(WatchedScreen.Create<IPlayerLevelUpPopup>(), spinner, rewards);
        Assert.True(levelUp.TryShow(new SignedInModel(meta)));
        Assert.Equal(3, meta.LatestPlayerSnapshot!.Level);
        Assert.Single(rewards.Contents.OfType<TharnRewardContent>());
    }

    private PlaceFixture<LobbyViewState> Open() => new(new TestCatalog(), Create);

    private LobbyViewState Create(BaseViewStateArgs args)
    {
        _preferences = args.PrefsDataProvider!;
        return new LobbyViewState(args, null, false);
    }

    /// <summary>Due once, and by itself over in the same frame.</summary>
    private sealed class Glimpse : IPopupSequenceElement
    {
        private bool _isShown;

        public int Frames { get; set; } = 1;

        public bool LeavesLobbyOpen { get; init; }

        public bool TryShow(IApplicationModel applicationModel) => !_isShown;

        public void Update(IApplicationModel applicationModel, out bool keepShowing) => (_isShown, keepShowing) = (true, --Frames > 0);
    }
}
