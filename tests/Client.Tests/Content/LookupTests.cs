/*
 * Checks lookups by id or name over small sets of content that each test builds in memory. The
 * tests compare what a hit returns with what a miss costs, which may be null, a fallback, a logged
 * error or an exception.
 */
using Client.Content;
using Engine;
using Tharn.Content;

namespace Client.Tests.Content;

public sealed class LookupTests
{
    [Fact]
    public void ProductsOfTheBankAreFoundWhateverTheLetterCaseAndOffersAreNot()
    {
        // Two product ids that differ only in letter case are accepted, and the first in the list
        // wins: "GEMS_1" finds the one with the key "first".
        var store = new ScriptableStoreDb(new StoreDb
        {
            BankProducts = [new BankProductSettings { BankDbId = "Gems_1", LocalizationKey = "first" },
                new BankProductSettings { BankDbId = "gems_1" }],
            Offers = [new OfferSettings { OfferDbId = "Starter" }],
        });

        Assert.Equal("first", store.GetBankProductSettings("GEMS_1")?.LocalizationKey);
        Assert.NotNull(store.GetOfferSettings("Starter"));
        Assert.Null(store.GetOfferSettings("starter"));
    }

    [Fact]
    public void AContainerWithoutALookBorrowsTheFirstScheduledOne()
    {
        using var log = EngineLog.Record();
        var scheduled = new GachaScheduledContainerSettings { DbId = 4 };
        var gacha = new ScriptableGachaDb(new GachaDb { GachaScheduledContainers = [scheduled] });

        // Neither "winter" nor 5 matches the container with id 4, yet both calls return it, and
        // each logs an error.
        Assert.Same(scheduled, gacha.GetGachaContainerSettings("winter"));
        Assert.Same(scheduled, gacha.GetGachaContainerSettings(5));
        Assert.Equal(
            ["Gacha db doesn't contain settings with kind winter!", "Gacha db doesn't contain settings with db id 5!"],
            log.Errors);
    }

    [Fact]
    public void ASeasonIsNamedByAKeyWhereItHasOne()
    {
        var seasons = new BattlePassDb { Seasons = [new SeasonData { DbId = 3, Name = "season_of_claws" }] };

        // A name that is found comes back with "@" before it; otherwise the caller's own fallback
        // is returned unchanged.
        Assert.Equal("@season_of_claws", seasons.TryGetSeasonNameOrElse(3, "3"));
        Assert.Equal("4", seasons.TryGetSeasonNameOrElse(4, "4"));
    }

    [Fact]
    public void WhatTheCreatureContentLacksCostsOneErrorAndAnAmbiguousOneIsRefused()
    {
        using var log = EngineLog.Record();
        var content = new GameDb { LeagueDb = { Leagues = { new LeagueSettings { MetaId = "gold" } } } };
        var db = new ScriptableTharnDb(content, new GemsDb());

        Assert.NotNull(db.GetLeagueSettings("gold"));
        Assert.Null(db.GetLeagueSettings("Gold"));
        Assert.Null(db.GetLogic(4));
        // This miss throws where the two before it return null. The three errors stand in the
        // order of the calls.
        Assert.ThrowsAny<Exception>(() => db.GetWeaponSettings(4));
        Assert.Equal(
            ["Can't find league 'Gold' in LeagueDb.", "Failed to find Tharn with Id 4", "Frame didn't set tharnId(4)"], log.Errors);

        // The league put in place of "gold" sets no MetaId, and the constructor itself must throw,
        // before any lookup is made.
        content.LeagueDb.Leagues[0] = new LeagueSettings();
        Assert.ThrowsAny<ArgumentException>(() => new ScriptableTharnDb(content, new GemsDb()));
    }
}
