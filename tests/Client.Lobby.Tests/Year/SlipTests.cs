using Engine;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Ephemeral;
using Nexarch.Sandbox;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Meta.Commands;
using Tharn.Meta.Tests;

namespace Client.Lobby.Tests;

/// <summary>
/// Whatever slips from an author's pen: the check names it, or everybody can play on, is paid for it, and gets what he has paid for.
/// </summary>
public sealed class SlipTests(ITestOutputHelper output)
{
    private const int Oddities = 150;

    private static readonly DateTime Evening = new(2026, 12, 20, 18, 0, 0, DateTimeKind.Utc);

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void WhatTheCheckLetsPassStopsNobody(int seed)
    {
        var library = new ContentLibrary(new TypeCatalog(typeof(GameContent).Assembly), FolderSource.FindAbove("content"));
        var authored = library.Load<AuthoredCatalog>("catalog.asset").ToCatalog();
        using var game = new TestGame(OddCatalog.Spoil(authored, new Random(seed), Oddities, output.WriteLine)) { UtcNow = Evening };
        var catalog = TharnCatalog.Create(game.Catalog);
        var player = game.SignIn();
        foreach (var league in catalog.Leagues.Groups.Groups)
        {
            game.Change(player, live => live.Profile.League.Rating = new LeagueRating(league.RatingLeftBound));
            FindMatch(game, player);
            for (var match = 0; match < 3; match++)
            {
                game.UtcNow += TimeSpan.FromMinutes(10);
                game.Finish(player, $"{league.Id} {match}", PlayedMatch.Win(game.View(player)));
            }
        }

        foreach (var quest in game.View(player).Quests.QuestGroups.SelectMany(group => group.Quests).Where(quest => quest.CanCollect))
            game.Send(player, Command.ReceiveQuestReward(quest.Id));
        for (var chests = game.View(player).BattleChest.ChestsCount; chests > 0; chests--) game.Send(player, Command.OpenBattleChest());
        string[] skus =
        [
            .. catalog.Products.Select(product => product.Sku), .. catalog.BattlepassConfig.Seasons.Select(season => season.Sku),
            .. catalog.Offers.Select(offer => offer.Price).OfType<DollarPrice>().Select(price => price.Sku),
        ];
        // What has no name there can't be bought.
        foreach (var sku in skus.Where(sku => sku.Length > 0)) game.Buy(player, sku);
        Assert.Empty(game.Undelivered);
    }

    /// <summary>Bots fill it up.</summary>
    private static void FindMatch(TestGame game, PlayerState state)
    {
        var player = game.Load(state);
        var about = new TharnMatchmakingInfoProvider()
            .GetMatchmakingInfo(new EphemeralOperationContext(game.Catalog), game.Catalog, player);
        var searcher = new Searcher(new GameMemberPlayer(state.PlayerId, default, player, about), TimeSpan.FromMinutes(5));
        Assert.NotNull(new TharnMatchmaker().Plan(game.Catalog, [searcher], server: null));
    }
}
