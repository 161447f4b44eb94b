using Engine.Physics;

namespace Client.Battle;

/// <summary>Tells a wall from ground that one can walk up.</summary>
public static class Slopes
{
    public static bool IsSteep(this in RayHit hit) => hit.Normal.Y < 0.6f;
}
