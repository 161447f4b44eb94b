using Client.Screens;
using Client.Testing;
using Client.View;
using Engine;
using Session.Preferences;
using Tharn.Meta;
using Tharn.Meta.Commands;
using Tharn.Meta.Tests;

namespace Client.Lobby.Tests;

public sealed class SeasonTests
{
    [Fact]
    public void ALevelIsBoughtOnceAndItsRewardCollectedOnce()
    {
        using var place = Open();
        var soft = place.Meta.LatestPlayerSnapshot!.Wallet.Soft;
        place.Frame(() => place.Get<IBattlePassWindow>().BuyLevel.Set());
        Assert.True(place.Get<IBattlePassLevelUpPopup>().IsShown);
        var answer = place.Meta.Delay = new TaskCompletionSource();
        place.Frame(() => place.Get<IBattlePassLevelUpPopup>().BuyLevel.Set());
        place.Frame(() => place.Get<IBattlePassLevelUpPopup>().BuyLevel.Set());
        Assert.Equal((true, 1), (place.IsWaiting, place.Meta.Sent.Count));
        answer.SetResult();
        place.Meta.Delay = null;
        place.Frame();
        Assert.Equal((false, BattlePassRewardContainerState.Claim), (place.IsWaiting, State(place, 1)));

        place.Frame(() => place.Get<IBattlePassWindow>().ClaimLevel.Set(BattlepassLineKind.Regular, 1));
        place.Frame();
        Assert.Equal((soft + 100, BattlePassRewardContainerState.Claimed), (place.Meta.LatestPlayerSnapshot.Wallet.Soft, State(place, 1)));
        Assert.True(place.Get<IRewardPopup>().IsShown);
        Assert.Empty(place.Errors);
    }

    [Fact]
    public void ALostLinkCostsNothingAndLeavesNoSpinner()
    {
        using var place = Open();
        var hard = place.Meta.LatestPlayerSnapshot!.Wallet.Hard;
        var answer = place.Meta.Delay = new TaskCompletionSource();
        place.Frame(() => place.Get<IBattlePassLevelUpPopup>().BuyLevel.Set());
        place.Meta.IsCut = true;
        answer.SetResult();
        Assert.False(place.IsWaiting);

        (place.Meta.IsCut, place.Meta.Delay) = (false, null);
        place.Meta.GetPlayerSnapshot(true);
        place.Frame();
        Assert.Equal((hard, BattlePassRewardContainerState.Locked), (place.Meta.LatestPlayerSnapshot.Wallet.Hard, State(place, 1)));
    }

    [Fact]
    public void ASeasonThatEndsWhileItIsLookedAtIsOver()
    {
        using var place = Open();
        Assert.Null(place.Told<IBattlePassWindow>(nameof(IBattlePassWindow.SetSeasonEnds)));
        place.Frame(() => place.Get<IBattlePassWindow>().BuyLevel.Set());
        place.Meta.TurnClock(TimeSpan.FromDays(60));
        place.Frame();
        Assert.Equal([false, 0, 1, 0, 3], place.Told<IBattlePassWindow>(nameof(IBattlePassWindow.SetSeasonEnds))!);
        Assert.False(place.Get<IBattlePassLevelUpPopup>().IsShown);
        place.Frame(() => place.Get<IBattlePassWindow>().ClaimLine.Set(BattlepassLineKind.Regular));
        Assert.Empty(place.Meta.Sent);
    }

    [Fact]
    public void TheNextSeasonBeginsWhileTheEndOfTheLastOneIsLookedAt()
    {
        using var place = Open(new TestCatalog().Item(
            "season_2", "battlepass_season", ("sku", "two"), ("start_at", "10-02-2030"), ("end_at", "01-04-2030"), ("season_number", 2),
            ("levels_line", "season_1")));
        place.Meta.Ahead = TimeSpan.FromSeconds(0.2);
        TurnClockTo(new DateTimeOffset(2030, 2, 9, 23, 59, 59, TimeSpan.Zero));
        Assert.NotNull(place.Told<IBattlePassWindow>(nameof(IBattlePassWindow.SetSeasonEnds)));
        TurnClockTo(new DateTimeOffset(2030, 2, 10, 0, 0, 0, TimeSpan.Zero));
        TurnClockTo(new DateTimeOffset(2030, 2, 10, 0, 0, 20, TimeSpan.Zero));
        Assert.Equal(2, place.Told<IBattlePassWindow>(nameof(IBattlePassWindow.SetSeasonProgress))![1]);

        void TurnClockTo(DateTimeOffset time)
        {
            place.Meta.TurnClock(time - place.Meta.MetaServerTime);
            place.Frame();
            place.Frame();
        }
    }

    [Fact]
    public void WhereNothingIsSoldForMoneyThePassCostsAmberAndIsGladNewsOnlyOnce()
    {
        using var place = Open(new TestCatalog()
            .Content("pass", "pass_1", "battlepass", "bp_premium")
            .Offer("pass_offer", ("CurrencyAmount", 10), ("CurrencyName", "hard"), ("Content", "pass"), ("duration", "90d"))
            .Item("season_2", "battlepass_season", ("sku", "two"), ("start_at", "01-02-2030"), ("end_at", "01-04-2030"),
                ("season_number", 2), ("levels_line", "season_1")), hasShop: false);
        var news = 0;
        place.When<IBattlePassWindow>(nameof(IBattlePassWindow.OnPurchase), () => news++);
        var hard = place.Meta.LatestPlayerSnapshot!.Wallet.Hard;
        place.Frame(() => place.Get<IBattlePassWindow>().BuyBattlePass.Set());
        Assert.True(place.Get<IBattlePassPurchasePopup>().IsShown);
        place.Frame(() => place.Get<IBattlePassPurchasePopup>().Purchase.Set());
        place.Frame();
        Assert.Equal((hard - 10, 1), (place.Meta.LatestPlayerSnapshot.Wallet.Hard, news));

        // It goes with its season.
        place.Meta.TurnClock(TimeSpan.FromDays(60));
        for (var frame = 0; frame < 3; frame++) place.Frame();
        Assert.Equal(2, place.Told<IBattlePassWindow>(nameof(IBattlePassWindow.SetSeasonProgress))![1]);
        Assert.Equal(1, news);
    }

    [Theory]
    [InlineData(true, BattlePassRewardContainerState.NotBought)]
    [InlineData(false, BattlePassRewardContainerState.Locked)]
    public async Task NothingOffersAPassThatNobodySells(bool hasShop, BattlePassRewardContainerState reached)
    {
        using var place = Open(hasShop: hasShop);
        await place.Meta.Send(new AddBattlepassPointsCommand(100));
        place.Frame();
        var told = place.Told<IBattlePassWindow>(nameof(IBattlePassWindow.SetRewardsByLevel))!;
        Assert.Equal((hasShop, reached), (told[3], ((IReadOnlyDictionary<int, BattlePassLevelReward>)told[0]!)[1].Paid.State));
    }

    /// <summary>The backend keeps a player in a season until he has all that he has reached.</summary>
    /// <param name="losesAnswer">The line is lost just when he is given it.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task WhoEndsTheGameAtTheNoticeGetsTheRestWhenHeComesAgainAndSeesAllOfIt(bool losesAnswer)
    {
        using var runtime = new Runtime();
        using var meta = new PlayedMetaData(new TestCatalog()
            .Content("level_soft", "level_premium", "premium", "premium_7")
            .Content("level_soft", "level_part", "weapon_detail", "alpha_weapon_1")
            .Item("season_2", "battlepass_season", ("sku", "two"), ("start_at", "01-02-2030"), ("end_at", "01-04-2030"),
                ("season_number", 2),
                ("levels_line", "season_1")));
        meta.Finish("match", PlayedMatch.Win(meta.LatestPlayerSnapshot!));
        await meta.Send(new AddBattlepassPointsCommand(100));
        meta.TurnClock(TimeSpan.FromDays(40));
        var (preferences, rewards) = (PrefsDataProvider.InMemory(), new EarnedRewards());
        preferences.AccountData!.BattlePassStartedSeasonNumber = 1;
        var popup = WatchedScreen.Create<IBattlePassTechPopup>();
        Assert.True(Come().TryShow(new SignedInModel(meta)));
        Assert.True(popup.IsShown);

        popup.Hide();
        var again = Come();
        Assert.True(again.TryShow(new SignedInModel(meta)));
        meta.LosesAnswer = losesAnswer;
        for (var keeps = true; keeps;)
        {
            again.Update(new SignedInModel(meta), out keeps);
            if (meta.IsCut) meta.Reconnect();
        }

        Assert.Equal("season_2", meta.LatestPlayerSnapshot!.BattlepassManager.Battlepass.Value.SeasonId.Value);
        Assert.Equal(
            [typeof(CurrencyRewardContent), typeof(PremiumRewardContent), typeof(WeaponDetailRewardContent)],
            rewards.Contents.Select(reward => reward.GetType()).OrderBy(type => type.Name));
        Assert.False(popup.IsShown || Come().TryShow(new SignedInModel(meta)));

        BattlePassOverSequenceElement Come() =>
            new(popup, new BusySpinner(WatchedScreen.Create<ITharnSpinnerPopup>(), new WindowsStack(null!)), rewards, preferences);
    }

    [Fact]
    public void ASeasonThatIsOverDoesNotEndSoon()
    {
        using var runtime = new Runtime();
        using var meta = new PlayedMetaData(new TestCatalog().Set("battle_pass/ending_popup1", "60d"));
        meta.Finish("match", PlayedMatch.Win(meta.LatestPlayerSnapshot!));
        var (preferences, model) = (PrefsDataProvider.InMemory(), new SignedInModel(meta));
        preferences.AccountData!.BattlePassStartedSeasonNumber = 1;
        var notice = new BattlePassSoonEndingSequenceElement(WatchedScreen.Create<IBattlePassTechPopup>(), preferences);
        Assert.True(notice.TryShow(model));
        notice.Update(model, out var keepsShowing);
        Assert.True(keepsShowing);
        meta.TurnClock(TimeSpan.FromDays(60));
        notice.Update(model, out keepsShowing);
        Assert.False(keepsShowing);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(100, true)]
    public async Task OnlyWhoHasRewardsLeftIsSentForThem(int points, bool hasRewards)
    {
        using var runtime = new Runtime();
        using var meta = new PlayedMetaData();
        meta.Finish("match", PlayedMatch.Win(meta.LatestPlayerSnapshot!));
        if (points > 0) await meta.Send(new AddBattlepassPointsCommand(points));
        meta.TurnClock(TimeSpan.FromDays(60));
        var (preferences, popup) = (PrefsDataProvider.InMemory(), WatchedScreen.Create<IBattlePassTechPopup>());
        var spinner = new BusySpinner(WatchedScreen.Create<ITharnSpinnerPopup>(), new WindowsStack(null!));
        Assert.True(new BattlePassOverSequenceElement(popup, spinner, new EarnedRewards(), preferences).TryShow(new SignedInModel(meta)));
        Assert.Equal(hasRewards, ((WatchedScreen)popup).Told[nameof(IBattlePassTechPopup.SetBattlePassEnd)]![3]);
    }

    private static PlaceFixture<BattlePassViewState> Open(TestCatalog? catalog = null, bool hasShop = true) => new(
        catalog ?? new TestCatalog(), static args => new BattlePassViewState(args), static meta => meta.Pay(5000, "hard"),
        hasShop: hasShop);

    private static BattlePassRewardContainerState State(PlaceFixture<BattlePassViewState> place, int level)
    {
        var told = place.Told<IBattlePassWindow>(nameof(IBattlePassWindow.SetRewardsByLevel))!;
        return ((IReadOnlyDictionary<int, BattlePassLevelReward>)told[0]!)[level].Free.State;
    }
}
