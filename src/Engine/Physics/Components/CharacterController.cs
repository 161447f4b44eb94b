using System.Numerics;

namespace Engine.Physics;

/// <summary>How a creature walks: the authored measures of its capsule. Move it through <see cref="PhysicsWorld.Move"/>.</summary>
public sealed class CharacterController : Component
{
    /// <summary>Relative to the object.</summary>
    public Vector3 Center = new(0f, 1f, 0f);
    public float Radius = 0.5f;

    /// <summary>Includes both round ends.</summary>
    public float Height = 2f;

    /// <summary>The highest step that it climbs without a ramp.</summary>
    public float StepOffset = 0.3f;

    /// <summary>The steepest ground in degrees on which it stands.</summary>
    public float SlopeLimit = 45f;

    public CharacterShape Shape
    {
        get
        {
            var scale = Vector3.Abs(Transform.WorldScale);
            return new CharacterShape(
                Center * scale, Radius * MathF.Max(scale.X, scale.Z), Height * scale.Y, StepOffset * scale.Y, SlopeLimit);
        }
    }
}
