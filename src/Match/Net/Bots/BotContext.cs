using Engine;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Net.Bots;

/// <summary>Finds ways over the match's ground.</summary>
public interface IBotNavigation
{
    /// <summary>Fills in the corners of a way, start and end included. Both points may lie up to 20 units off the ground that can be walked.</summary>
    PathStatus FindPath(Vector3 from, Vector3 to, int areaMask, List<Vector3> corners);
}

public enum PathStatus
{
    Complete = 0,

    /// <summary>Leads as near as one can get.</summary>
    Partial = 1,
    Invalid = 2,
}

/// <summary>What all states of one bot share.</summary>
public sealed class BotContext(
    ITargetRegistry targets, IPatrolPointProvider patrolPoints, IBotSettingProvider settings, IBotNavigation navigation, int seed)
{
    public ITargetRegistry Targets { get; } = targets;
    public IPatrolPointProvider PatrolPoints { get; } = patrolPoints;
    public IBotSettingProvider Settings { get; } = settings;
    public IBotNavigation Navigation { get; } = navigation;
    public SeededRandom Random { get; } = new(seed);
    public AccuracyController Accuracy { get; } = new(new SeededRandom(seed));

    /// <summary>Makes the next draws depend on the match, the bot and the tick alone.</summary>
    public void Reseed(GameState state, uint clientId) => Random.Seed(unchecked(seed * 31 + (int)clientId + state.Time));
}
