/*
 * Lets a running tick report spawns, deaths, assists, tower events, damage and the end of a game
 * to whoever gathers statistics. Damage and game finish pass only the game state, so an
 * implementation has to find in it whom they concern. The empty implementation lets a caller
 * report without first asking whether anyone listens.
 */
namespace Tharn.Sim.Metrics;

/// <summary>Follows each creature's life from inside the tick, for the analytics.</summary>
public interface IPlayerSpawnCollector
{
    void TrackPlayerSpawn(GameState gameState, uint avatarId);
    void TrackPlayerDeath(GameState gameState, uint avatarId);
    void TrackAssist(GameState gameState, uint avatarId);
    void TrackTowerKill(GameState gameState, uint avatarId);
    void TrackTowerCapture(GameState gameState, uint avatarId);
    void TrackDamage(GameState gameState);
    void TrackGameFinish(GameState gameState);
}

/// <summary>Ignores every call: the default of a game state.</summary>
public sealed class EmptyPlayerSpawnCollector : IPlayerSpawnCollector
{
    /// <summary>
    /// Can be shared between game states, since it holds no data of its own.
    /// </summary>
    public static readonly EmptyPlayerSpawnCollector Instance = new();

    public void TrackPlayerSpawn(GameState gameState, uint avatarId) { }
    public void TrackPlayerDeath(GameState gameState, uint avatarId) { }
    public void TrackAssist(GameState gameState, uint avatarId) { }
    public void TrackTowerKill(GameState gameState, uint avatarId) { }
    public void TrackTowerCapture(GameState gameState, uint avatarId) { }
    public void TrackDamage(GameState gameState) { }
    public void TrackGameFinish(GameState gameState) { }
}
