using Client.Screens;
using Client.View;
using Tharn.Meta;
using Tharn.Meta.Tests;

namespace Client.Lobby.Tests;

public sealed class QuestTests
{
    /// <summary>One that is done as soon as it begins, by a slip of its author's, each day anew.</summary>
    private static TestCatalog Catalog => new TestCatalog()
        .Set("quests_enabled", true)
        .Item("today", "quest_group", ("QuestLimit", 1), ("Timer", "1d"), ("SortOrder", -1), ("Icon", "today"),
            ("VisibleWithoutSeason", true),
            ("HasActivateTimer", true), ("VisibleWithoutQuests", true))
        .Item("grow", "quest", ("QuestGroup", "today"), ("Counter", "Q.PlayerLevel"), ("CounterFamily", "max"), ("TargetCounterValue", -1),
            ("ActivateCondition", "true"), ("CompleteCondition", "false"), ("InvalidateCondition", "false"), ("Content", "some_soft"),
            ("Priority", 1),
            ("QuestDbId", 1), ("ui/rarity", "Common"), ("ui/order", 1));

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AQuestPaysOnceHoweverOftenItIsPressed(bool isCut)
    {
        using var place = Open();
        var soft = place.Meta.LatestPlayerSnapshot!.Wallet.Soft;
        var answer = place.Meta.Delay = new TaskCompletionSource();
        place.Frame(() => place.Get<IQuestsWindow>().ClaimedQuestId.Set("grow", "today"));
        place.Frame(() => place.Get<IQuestsWindow>().ClaimedQuestId.Set("grow", "today"));
        Assert.Single(place.Meta.Sent);
        place.Meta.IsCut = isCut;
        answer.SetResult();
        (place.Meta.IsCut, place.Meta.Delay) = (false, null);
        place.Frame();
        Assert.Equal((!isCut, false), (place.Get<IRewardPopup>().IsShown, place.IsWaiting));
        if (isCut) place.Frame(() => place.Get<IQuestsWindow>().ClaimedQuestId.Set("grow", "today"));
        Assert.Equal(soft + 500, place.Meta.LatestPlayerSnapshot.Wallet.Soft);
        Assert.Empty(place.Errors);
    }

    /// <param name="seconds">From five on he is told to wait, and after fifteen he is asked.</param>
    /// <param name="orders">That come of one press.</param>
    [Theory]
    [InlineData(0.1, 1)]
    [InlineData(8, 1)]
    [InlineData(20, 0)]
    public void WhatIsPressedWhileTheBackendIsGoneForAMomentHappensOnceWhenItIsBack(double seconds, int orders)
    {
        using var place = Open();
        place.Answer<IMetaReconnectionPopup>("IsComplete", true);
        place.IsLinked = false;
        place.Frame();
        place.Frame(() => place.Get<IQuestsWindow>().ClaimedQuestId.Set("grow", "today"));
        for (var passed = 0.0; passed < seconds; passed += 0.1) place.Frame(seconds: 0.1);
        Assert.Empty(place.Meta.Sent);
        place.IsLinked = true;
        for (var frame = 0; frame < 3; frame++) place.Frame();
        Assert.Equal(orders, place.Meta.Sent.Count);
    }

    [Fact]
    public void TouchesCountForTheTabThatIsSeen()
    {
        using var place = Open();
        place.Frame();
        Assert.Equal("QuestTab|today", place.Told<IRewardPopup>(nameof(IExtendedWindow.TrackHeatmap))![1]);
    }

    /// <summary>The first group may hold a quest that takes weeks. Where a reward was just collected, the player stays.</summary>
    [Theory]
    [InlineData(-1, "today")]
    [InlineData(99, "first")]
    public void TheScreenOpensWhereARewardWaits(int target, string group)
    {
        var catalog = Catalog.With("grow", ("TargetCounterValue", target))
            .Item("first", "quest_group", ("QuestLimit", 1), ("Timer", "1d"), ("SortOrder", -2), ("Icon", "first"),
                ("VisibleWithoutSeason", true), ("VisibleWithoutQuests", true));
        using var place = new PlaceFixture<QuestsViewState>(catalog, static args => new QuestsViewState(args));
        place.Frame();
        Assert.Equal(group, Opened());
        place.Frame(() => place.Get<IQuestsWindow>().ClaimedQuestId.Set("grow", "today"));
        place.Get<IRewardPopup>().Close.Set();
        for (var frame = 0; frame < 3; frame++) place.Frame();
        Assert.Equal(group, Opened());

        object? Opened() => place.Told<IQuestsWindow>(nameof(IQuestsWindow.SetData))![1];
    }

    [Fact]
    public void NewQuestsComeWhileThePlayerLooks()
    {
        using var place = Open();
        place.Frame(() => place.Get<IQuestsWindow>().ClaimedQuestId.Set("grow", "today"));
        for (var frame = 0; frame < 3; frame++) place.Frame();
        Assert.Empty(Shown());
        place.Meta.TurnClock(TimeSpan.FromDays(1.1));
        var header = (QuestGroupHeader)place.Told<IQuestsWindow>(nameof(IQuestsWindow.SetData))![2]!;
        Assert.True(header.NextQuestsAt < place.Meta.MetaServerTime);
        place.Answer<IQuestsWindow>(nameof(IQuestsWindow.NeedUpdateData), true);
        place.Frame(seconds: 2);
        place.Frame();
        Assert.Single(Shown());

        IReadOnlyList<QuestRow> Shown() => (IReadOnlyList<QuestRow>)place.Told<IQuestsWindow>(nameof(IQuestsWindow.SetData))![3]!;
    }

    /// <summary>Else the window would ask for them for ever. But the backend's clock may be a little behind.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(60, false)]
    public void QuestsThatCouldNotBeginAreNotAwaited(int secondsLate, bool isAwaited)
    {
        var catalog = Catalog.With("grow", ("ActivateCondition", "not P.IsQuestComplete('grow')"));
        using var place = new PlaceFixture<QuestsViewState>(catalog, static args => new QuestsViewState(args));
        place.Frame(() => place.Get<IQuestsWindow>().ClaimedQuestId.Set("grow", "today"));
        for (var frame = 0; frame < 3; frame++) place.Frame();
        var next = FindNext()!.Value;
        place.Get<IRewardPopup>().Close.Set();
        place.Meta.TurnClock(next - place.Meta.MetaServerTime + TimeSpan.FromSeconds(secondsLate));
        place.Answer<IQuestsWindow>(nameof(IQuestsWindow.NeedUpdateData), true);
        for (var frame = 0; frame < 3; frame++) place.Frame(seconds: 0.7);
        Assert.Equal(isAwaited, FindNext() is not null);

        DateTimeOffset? FindNext() =>
            ((QuestGroupHeader)place.Told<IQuestsWindow>(nameof(IQuestsWindow.SetData))![2]!).NextQuestsAt;
    }

    /// <summary>After the last level nobody gets any. Those that lead there are still told.</summary>
    [Fact]
    public void SeasonPointsAreOnlyPromisedToThoseWhoGetThem()
    {
        using var place = new PlaceFixture<QuestsViewState>(
            Catalog.Content("some_soft", "some_points", "battlepass", "points", 50), static args => new QuestsViewState(args));
        place.Meta.Change((player, analytics) =>
        {
            var pass = player.BattlepassManager.Battlepass.Value;
            pass.AddPoints(analytics, place.Meta.MetaServerTime, pass.SeasonDescription.MaxPoints - 1, PointsSource.Farm);
        });
        place.Frame(() => place.Get<IQuestsWindow>().ClaimedQuestId.Set("grow", "today"));
        place.Frame();
        Assert.True(HasPoints((IEnumerable<BaseRewardContent>)place.Told<IRewardPopup>(nameof(IRewardPopup.SetItemRewards))![0]!));
        place.Frame(() => place.Get<IRewardPopup>().Close.Set());
        place.Meta.TurnClock(TimeSpan.FromDays(1.1));
        place.Answer<IQuestsWindow>(nameof(IQuestsWindow.NeedUpdateData), true);
        for (var frame = 0; frame < 3; frame++) place.Frame(seconds: 2);
        Assert.False(HasPoints(((IReadOnlyList<QuestRow>)place.Told<IQuestsWindow>(nameof(IQuestsWindow.SetData))![3]!).Single().Rewards));

        static bool HasPoints(IEnumerable<BaseRewardContent> rewards) => rewards.OfType<BattlePassPointsRewardContent>().Any();
    }

    /// <param name="duration">Of the quest that has the only place; null for one that stays until it is done.</param>
    [Theory]
    [InlineData(null, false)]
    [InlineData("1d", true)]
    [InlineData("2d", false)]
    public void NewQuestsAreOnlyPromisedWhereThereWillBeRoom(string? duration, bool isPromised)
    {
        var catalog = Catalog.With("grow", ("TargetCounterValue", 99));
        if (duration is not null) catalog.With("grow", ("Duration", duration));
        using var place = new PlaceFixture<QuestsViewState>(catalog, static args => new QuestsViewState(args));
        place.Frame();
        var header = (QuestGroupHeader)place.Told<IQuestsWindow>(nameof(IQuestsWindow.SetData))![2]!;
        Assert.Equal(isPromised, header.NextQuestsAt is not null);
    }

    private static PlaceFixture<QuestsViewState> Open() => new(Catalog, static args => new QuestsViewState(args));
}
