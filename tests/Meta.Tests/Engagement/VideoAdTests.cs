/*
 * Checks the limits on watching video ads: the common daily one, and those of the cinema, jokers
 * and offers that may stand beside it. The first tests call the counters directly with explicit
 * times, so a reset happens only where TryReset is called. The later ones go through a TestGame,
 * where commands register views and the clock is moved by hand. Views taken from the game are then
 * asked about a time, which shows whether a limit has lapsed without anything being written.
 */
using Tharn.Meta.Commands;

namespace Tharn.Meta.Tests;

public class VideoAdTests
{
    private static readonly DateTimeOffset Morning = new(2030, 1, 7, 10, 0, 0, TimeSpan.Zero);

    [Fact]
    public void TheDayOfVideosBeginsWhenTheCatalogSays()
    {
        var player = new TestPlayer(new TestCatalog().Set("ad/view_limit", 2).Set("ad/reset_time", "03:00")).Live;
        player.VideoAdGlobal.VideoAdViewed(Morning);
        // 16.5 hours after 10:00 is 02:30, still before the reset at 03:00, so this view belongs
        // to the first day and fills the limit of 2. At 16.9 hours (02:54) nothing changes; at 17
        // hours, exactly 03:00, the reset takes place.
        player.VideoAdGlobal.VideoAdViewed(Morning.AddHours(16.5));
        Assert.True(player.VideoAdGlobal.IsLimitReached);
        player.VideoAdGlobal.TryReset(Morning.AddHours(16.9));
        Assert.Equal(0, player.VideoAdGlobal.ViewsLeft);
        player.VideoAdGlobal.TryReset(Morning.AddHours(17));
        Assert.Equal(2, player.VideoAdGlobal.ViewsLeft);
    }

    [Fact]
    public void ADayWithoutVideosAddsNoneToTheNext()
    {
        var videos = new TestPlayer(new TestCatalog().Set("ad/view_limit", 1)).Live.VideoAdGlobal;
        videos.VideoAdViewed(Morning);
        // Two days begin with no view between them. If unused views were added up, the single view
        // on the second day would not reach the limit of 1.
        videos.TryReset(Morning.AddDays(1));
        videos.TryReset(Morning.AddDays(2));
        videos.VideoAdViewed(Morning.AddDays(2));
        videos.TryReset(Morning.AddDays(2).AddHours(1));
        Assert.True(videos.IsLimitReached);
    }

    [Fact]
    public void TheCinemaCountsFromItsFirstVideoAndObeysTheCommonLimit()
    {
        var player = new TestPlayer(new TestCatalog().Set("ad/view_limit", 2));
        var cinema = player.Live.CinemaVideoAd.Value;
        Assert.Equal((2, true), (cinema.AvailableViewCount, cinema.TimeToReset(Morning).IsEmpty));
        Watch();
        Assert.Equal(TimeSpan.FromMinutes(50), cinema.TimeToReset(Morning.AddMinutes(10)).Value);
        // Unlike the daily reset, the cinema's hour must be exceeded: at exactly one hour the
        // count stays 1, and one tick later it is 0.
        cinema.TryReset(Morning.AddHours(1));
        Assert.Equal(1, cinema.ViewCount);
        cinema.TryReset(Morning.AddHours(1).AddTicks(1));
        Assert.Equal((0, 200), (cinema.ViewCount, player["soft"]));
        Watch();
        // The cinema's own count began again and stands at 1, so it is the common limit of 2 that
        // refuses this view. The balance stays at 400, two rewards of 200, because a refused view
        // grants nothing.
        Assert.Throws<TharnException>(Watch);
        Assert.Equal(400, player["soft"]);

        void Watch() => cinema.RegisterViewAndGrantRewards(player.Live.LootBoxManager, new QuestCounters(), player, Morning);
    }

    /// <summary>Nobody starts its count anew for a player who is only looked at.</summary>
    [Fact]
    public void AJokerCanBeWatchedOnceADay()
    {
        using var game = new TestGame(new TestCatalog().Item(
            "lucky", "joker", ("rarity", "Epic"), ("lootbox_id", "level_reward"), ("placement", "joker"), ("view_limit", 1)));
        var player = game.SignIn();
        for (var day = 0; day < 3; day++, game.UtcNow += TimeSpan.FromDays(1))
        {
            // The joker is granted anew each day, since receiving it may take it out of the
            // inventory. Single also demands that these grants never leave two jokers side by
            // side.
            game.Change(player, live => live.Inventory.BackedInventory.GrantItem(ItemBlueprintId.ValueOf("lucky"), checkBlueprint: true));
            var joker = game.View(player).Jokers.Single();
            Assert.False(joker.IsVideoAdLimitReached(game.Now));
            game.Send(player, Command.ReceiveJoker(joker.Id));
            Assert.True(joker.IsVideoAdLimitReached(game.Now) || game.View(player).Jokers.Count == 0);
        }
    }

    /// <summary>The offer costs two videos, and begins again each hour.</summary>
    [Theory]
    [InlineData("ad/offer/view_limit", false)]
    [InlineData("ad/view_limit", true)]
    public void NoOfferIsWatchedBeyondTheLimitOfItsVideos(string limit, bool isCommon)
    {
        using var game = new TestGame(new TestCatalog().Set(limit, 3).Set("ad/offer/global_limit_toggle", isCommon)
            .With("video_offer", ("duration", "1h")));
        var player = game.SignIn();
        Watch();
        Watch();
        // Two views complete the offer, and two hours outlast its duration of one hour, so it can
        // begin again. The new round gets only the third view: the fourth is refused although the
        // offer would need it, because views are counted across rounds.
        game.UtcNow += TimeSpan.FromHours(2);
        game.Send(player, Command.DisableTutorial());
        Watch();
        Assert.True(game.View(player).OfferVideoAd.IsLimitReachedAt(game.Now));
        Assert.Throws<TharnException>(Watch);
        Assert.False(game.View(player).OfferVideoAd.IsLimitReachedAt(game.Now.AddDays(1)));

        void Watch() => game.Send(player, Command.RegisterOfferAdView(ProductId.ValueOf("video_offer")));
    }

    /// <summary>Whoever leaves the game open is only looked at, and nobody starts the count anew for him.</summary>
    [Fact]
    public void WhatVideosOpenIsOpenAgainOnTheNextDayAlsoInALobbyThatWasLeftOpen()
    {
        // With -1 the features have no limit of their own, so only the common limit of 2 can close
        // them. The gift's delay of three days is longer than the one day tested, so time alone
        // can't open it.
        using var game = new TestGame(new TestCatalog().Set("ad/view_limit", 2).Set("ad/free_chest/view_limit", -1)
            .Set("gacha/gold/view_limit", -1).Set("regular_gift/delay", "3d")
            .Item("lucky", "joker", ("rarity", "Epic"), ("lootbox_id", "level_reward"), ("placement", "joker"), ("view_limit", -1),
                ("daily_limit_toggle", true)));
        var player = game.SignIn();
        game.Change(player, static live => live.Inventory.BackedInventory.GrantItem(ItemBlueprintId.ValueOf("lucky"), checkBlueprint: true));
        game.Change(player, live => live.VideoAdGlobal.VideoAdViewed(game.Now));
        var seen = game.View(player);
        Assert.Equal([true, true, true, true], OpenAt(game.Now));
        game.Change(player, live => live.VideoAdGlobal.VideoAdViewed(game.Now));
        seen = game.View(player);
        Assert.Equal([false, false, false, false], OpenAt(game.Now));
        // The same view is asked about a later time, with no command or change between, so the
        // answer must come from the time passed in.
        Assert.Equal([true, true, true, true], OpenAt(game.Now.AddDays(1)));

        // Reads the captured variable seen, so a fresh view must be assigned to it after each
        // change. The joker and the offer report a reached limit and are negated, so that true
        // means open for all four.
        bool[] OpenAt(DateTimeOffset now) =>
        [
            seen.RegularGift.IsReadyToOpen(now, out _), seen.Gacha.First().IsCanSpinViaVideoAd(now),
            !seen.Jokers.Single().IsVideoAdLimitReached(now), !seen.OfferVideoAd.IsLimitReachedAt(now),
        ];
    }

    /// <summary>
    /// Each row spoils one setting and must give exactly one error with exactly this text. Values
    /// arrive as object because one of them is a number, which has to stay an int instead of
    /// becoming a string.
    /// </summary>
    [Theory]
    [InlineData("ad/reset_time", "24:00", "Hours should be between 0 and 23.")]
    [InlineData("ad/reset_time", "1200", "Should have a format of 'HH:mm'.")]
    [InlineData("ad/cinema/lootbox", "nothing", "Loot box with id 'nothing' not found")]
    [InlineData("ad/cinema/view_limit", 0, "Should greater then 0.")]
    [InlineData("ad/free_chest/notify/reset/message_id", "Hello", "Push message does not exist: hello")]
    [InlineData("push/useragree_trigger_B", "Never", "Expected values: FirstBattleChest,SecondBattleChest,ThirdBattleChest,RegularChest")]
    public void AMistakeInASettingIsNamed(string setting, object value, string message) => Assert.Equal(
        message,
        Assert.Single(TharnCatalog.CreateWithValidation(
            new TestCatalog().Set(setting, value is int number ? number : (string)value).Raw(), false).Errors).ErrorMessage);
}
