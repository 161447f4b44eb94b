using Engine;
using Engine.Navigation;
using Tharn.Net.Gameplay;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Net.Bots;

/// <summary>Thinks for a bot that plays on a server elsewhere, and so knows only what its client shows.</summary>
public static class ConnectedMind
{
    /// <param name="world">The bot's own, in which its client has put the match.</param>
    public static BotDecisionMaker Create(ITharnPrefabProvider templates, ITharnWorld world, IGameplayModel gameplay, int seed) =>
        new(new BotContext(
            world, new NoCatalogSettingProvider(new SeededRandom(seed)), new MatchNavigation(templates, gameplay), seed));

    /// <summary>The ways over the map of the match that the bot is in.</summary>
    private sealed class MatchNavigation(ITharnPrefabProvider templates, IGameplayModel gameplay) : IBotNavigation
    {
        private int _mapId;
        private BotNavigation? _navigation;

        public bool FindPath(Vector3 from, Vector3 to, int areaMask, NavigationPath path) =>
            GetNavigation().FindPath(from, to, areaMask, path);

        public bool IsStraight(Vector3 from, Vector3 to, int areaMask) => GetNavigation().IsStraight(from, to, areaMask);

        public bool IsWay(Vector3 position, float distance, int areaMask) => GetNavigation().IsWay(position, distance, areaMask);

        private BotNavigation GetNavigation()
        {
            var mapId = gameplay.CurrentState.RuleBook.Map[SingletonUtils.EntityId]!.PrefabId;
            if (_navigation is null || _mapId != mapId)
                _navigation = new BotNavigation(MapNavigation.GetWorld(templates.GetMapPrefab(mapId)));
            _mapId = mapId;
            return _navigation;
        }
    }
}
