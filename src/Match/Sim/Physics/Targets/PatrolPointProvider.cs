namespace Tharn.Sim.Physics;

/// <summary>Where the bots of a match find their patrol points.</summary>
public interface IPatrolPointProvider
{
    IReadOnlyList<IBotPatrolPoint> SimplePatrolPoints { get; }

    IReadOnlyList<IBotPatrolPoint> SniperPatrolPoints { get; }
}

/// <summary>The patrol points of the map that the world holds at the moment.</summary>
public sealed class PatrolPointProvider(ITharnWorld world) : IPatrolPointProvider
{
    public IReadOnlyList<IBotPatrolPoint> SimplePatrolPoints => world.Map?.SimplePatrolPoints ?? [];

    public IReadOnlyList<IBotPatrolPoint> SniperPatrolPoints => world.Map?.SniperPatrolPoints ?? [];
}
