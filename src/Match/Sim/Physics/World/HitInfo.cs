namespace Tharn.Sim.Physics;

/// <summary>The answer of a ray or sphere cast in terms of the match. All zero and without object: no hit.</summary>
public readonly record struct HitInfo(Vector3 Point, Vector3 Normal, IGameplayObject? GameplayObject)
{
    public HitInfo(IGameplayObject gameplayObject) : this(Vector3.Zero, Vector3.Zero, gameplayObject)
    {
    }
}
