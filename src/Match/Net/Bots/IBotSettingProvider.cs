using Engine;
using Tharn.Sim;

namespace Tharn.Net.Bots;

/// <summary>How likely a bot turns to each kind of work.</summary>
public readonly record struct DecisionsWeight(float CapturePoint, float AttackEnemy, float PatrolPoint)
{
    public float Sum => CapturePoint + AttackEnemy + PatrolPoint;
}

/// <summary>How well a bot aims and what it likes to do. Times in seconds, offsets in world units beside the target.</summary>
public sealed record BotBehaviourStrategy
{
    public float PatrolWeight { get; init; } = 1;
    public float CaptureWeight { get; init; } = 1;
    public float AttackWeight { get; init; } = 1;
    public float OrtoOffsetInitial { get; init; } = 10;
    public float OrtoOffsetDecreaseTime { get; init; } = 2;
    public float OrtoOffsetRandomizeIntervalMin { get; init; } = 1;
    public float OrtoOffsetRandomizeIntervalMax { get; init; } = 3;
    public float OrtoOffsetRandomizeMin { get; init; } = 10;
    public float OrtoOffsetRandomizeMax { get; init; } = 20;
    public bool CanForceAttackPlayer { get; init; }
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
