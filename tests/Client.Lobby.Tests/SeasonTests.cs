using Client.Screens;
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
        TurnClockTo(new DateTimeOffset(2030, 2, 9, 23, 59, 59, TimeSpan.Zero));
        Assert.NotNull(place.Told<IBattlePassWindow>(nameof(IBattlePassWindow.SetSeasonEnds)));
        TurnClockTo(new DateTimeOffset(2030, 2, 10, 0, 0, 1, TimeSpan.Zero));
        Assert.Equal(2, place.Told<IBattlePassWindow>(nameof(IBattlePassWindow.SetSeasonProgress))![1]);

        void TurnClockTo(DateTimeOffset time)
        {
            place.Meta.TurnClock(time - place.Meta.MetaServerTime);
            place.Frame();
            place.Frame();
        }
    }

    private static PlaceFixture<BattlePassViewState> Open(TestCatalog? catalog = null) =>
        new(catalog ?? new TestCatalog(), static args => new BattlePassViewState(args), static meta => meta.Pay(5000, "hard"));

    private static BattlePassRewardContainerState State(PlaceFixture<BattlePassViewState> place, int level)
    {
        var told = place.Told<IBattlePassWindow>(nameof(IBattlePassWindow.SetRewardsByLevel))!;
        return ((IReadOnlyDictionary<int, BattlePassLevelReward>)told[0]!)[level].Free.State;
    }
}
