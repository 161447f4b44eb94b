using Engine;
using Tharn.Meta;
using Tharn.Sim;

namespace Tharn.Net.Bots;

/// <summary>How likely a bot turns to each kind of work.</summary>
public readonly record struct DecisionsWeight(float CapturePoint, float AttackEnemy, float PatrolPoint)
{
    public float Sum => CapturePoint + AttackEnemy + PatrolPoint;
}

public interface IBotSettingProvider
{
    /// <summary>Whether some bot has already hunted down a player.</summary>
    bool ForceKillUsed { get; set; }

    float TowerCaptureZoneRadius { get; }

    float TowerRadius { get; }

    /// <summary>How near a corner of its way counts as reached.</summary>
    float NextPointDistance(uint clientId, GameState state);

    /// <summary>The distance that a creature keeps from what it attacks.</summary>
    float FollowOffset(string balancePrefix);

    bool IsSniper(uint clientId, GameState state);

    DecisionsWeight GetWeights(uint clientId, GameState state);

    BotBehaviourStrategy GetCurrentStrategy(uint clientId, GameState state);
}

/// <summary>Settings of bots that play without a catalog.</summary>
public sealed class NoCatalogSettingProvider(SeededRandom random) : IBotSettingProvider
{
    private static readonly BotBehaviourStrategy Fallback = new();

    public bool ForceKillUsed { get; set; }
    public float TowerCaptureZoneRadius => 10;
    public float TowerRadius => 7;
    public float NextPointDistance(uint clientId, GameState state) => 3;
    public float FollowOffset(string balancePrefix) => 10;
    public bool IsSniper(uint clientId, GameState state) => false;

    public DecisionsWeight GetWeights(uint clientId, GameState state) =>
        new(random.Value() + 0.1f, random.Value() + 0.1f, random.Value() + 0.1f);

    public BotBehaviourStrategy GetCurrentStrategy(uint clientId, GameState state) => Fallback;
}
