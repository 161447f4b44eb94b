using Engine;
using Match.Testing;
using Tharn.Common;
using Tharn.Net;
using Tharn.Net.Bots;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Rules;

namespace Tharn.Tests.RuleBooks;

public sealed class ContentMatchTests(ContentFixture content) : IClassFixture<ContentFixture>
{
    [Theory]
    [InlineData(MatchMode.Conquest, 1)]
    [InlineData(MatchMode.Elimination, 1)]
    [InlineData(MatchMode.Conquest, 2)]
    public void BotsWithRandomCreaturesPlayEveryMapToTheEnd(MatchMode mode, int mapId)
    {
        using var log = EngineLog.Record();
        var settings = content.Content.GamePlaySettings;
        var services = new GameServices(new SpeedUpTimeService(), content.Templates, new RuleBookFactory(settings), settings);
        using var game = new GameInstanceBuilder(services, new GameSetup("content", mapId, mode, Seed: 3)
        {
            Settings = content.Catalog.Raw.Settings,
            DamageTypes = content.Catalog.DamageTypes,
            Teams = state => new DebugTeams(state),
            DropTeams = (_, state) => content.CreateDropTeamBuilder(new RandomDropTeam(content.Catalog, state.Random!.Chance)),
            BotSettings = state => new NoCatalogSettingProvider(state.Random!.Chance),
            Navigation = _ => new BotNavigation(MapNavigation.GetWorld(content.Templates.GetMapPrefab(mapId))),
        }).Complete();
        for (var i = 0; i < 10; i++) game.ClientManager.ConnectBot("bot:" + i, "Bot " + i);
        while (game.MatchState != MatchState.PostCombat && game.CurrentGameState.Time < 13_000) game.Tick();

        Assert.Equal(MatchState.PostCombat, game.MatchState);
        Assert.Contains(game.CurrentGameState.WorldState.AvatarStatistic, statistic => statistic.Row.Kills > 0);
        Assert.Empty(log.Errors);
    }
}
