using Engine;
using Engine.Navigation;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Net.Bots;

/// <summary>Finds ways over the match's ground.</summary>
public interface IBotNavigation
{
    /// <summary>Both points may lie up to 20 units off the ground that can be walked. A way that only leads near counts too.</summary>
    bool FindPath(Vector3 from, Vector3 to, int areaMask, NavigationPath path);

    /// <summary>Whether nothing stands between the points.</summary>
    bool IsStraight(Vector3 from, Vector3 to, int areaMask);

    /// <summary>Whether ways lead by so near.</summary>
    bool IsWay(Vector3 position, float distance, int areaMask);
}

/// <summary>The ways over the map that the world holds.</summary>
public sealed class BotNavigation(NavigationWorld ways) : IBotNavigation
{
    private const float SnapDistance = 20;

    public bool FindPath(Vector3 from, Vector3 to, int areaMask, NavigationPath path) =>
        ways.SampleWayBack(from, SnapDistance, areaMask, out var start) && ways.SamplePosition(to, SnapDistance, areaMask, out var end)
        && ways.CalculatePath(start, end, areaMask, path);

    public bool IsStraight(Vector3 from, Vector3 to, int areaMask) => ways.IsStraight(from, to, areaMask);

    public bool IsWay(Vector3 position, float distance, int areaMask) => ways.SamplePosition(position, distance, areaMask, out _);
}

/// <summary>What all states of one bot share.</summary>
public sealed class BotContext(ITharnWorld world, IBotSettingProvider settings, IBotNavigation navigation, int seed)
{
    public ITargetRegistry Targets { get; } = new TargetRegistry(world);
    public IPatrolPointProvider PatrolPoints { get; } = new PatrolPointProvider(world);
    public BotProgress Progress { get; } = new(world, navigation, new SeededRandom(seed));
    public IBotSettingProvider Settings { get; } = settings;
    public IBotNavigation Navigation { get; } = navigation;
    public SeededRandom Random { get; } = new(seed);
    public AccuracyController Accuracy { get; } = new(new SeededRandom(seed));

    /// <summary>Makes the next draws depend on the match, the bot and the tick alone.</summary>
    public void Reseed(GameState state, uint clientId) => Random.Seed(unchecked(seed * 31 + (int)clientId + state.Time));
}
