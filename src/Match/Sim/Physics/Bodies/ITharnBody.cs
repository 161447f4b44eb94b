namespace Tharn.Sim.Physics;

/// <summary>A creature's body during one tick.</summary>
public interface ITharnBody : IGameplayObject
{
    ITharnTarget? Target { get; }

    IReadOnlyList<ITharnBodyPart> BodyParts { get; }

    /// <summary>In the order of their weak-spot index.</summary>
    IReadOnlyList<ITharnWeakSpot> WeakSpots { get; }

    IReadOnlyList<IMountPoint> MountPoints { get; }

    Vector3 Position { get; set; }

    Quaternion Rotation { get; set; }

    float Height { get; }

    /// <summary>Walks by the velocity, sliding along what is in the way.</summary>
    MovementResult Move(Vector3 velocity);

    /// <summary>Where such a move would lead from another place. The body stays where it is.</summary>
    MovementResult TryMove(Vector3 from, Vector3 velocity);
}

public readonly record struct MovementResult(bool IsGrounded, Vector3 Position);

public interface ITharnBodyPart : IGameplayObject
{
    /// <summary>The weak spot on this part that holds the point.</summary>
    ITharnWeakSpot? GetWeakSpot(Vector3 point);
}

public interface ITharnWeakSpot : IGameplayObject
{
    ITharnTarget? Target { get; }

    /// <summary>Whether a hit there meets the weak spot.</summary>
    bool Contains(Vector3 point);
}

/// <summary>A point that can be aimed at.</summary>
public interface ITharnTarget : IGameplayObject
{
    Vector3 Center { get; }

    new int Layer { get; set; }

    bool IsAutoAimEnabled { get; }

    /// <summary>The target that this one is a part of.</summary>
    ITharnTarget? Parent { get; }

    IReadOnlyList<ITharnTarget> Children { get; }
}

/// <summary>Where a weapon sits on a creature: a lever that turns sideways and a gun on it that turns up and down.</summary>
public interface IMountPoint
{
    float LeverAngleY { get; }

    float GunAngleX { get; }

    Vector3 WeaponPosition { get; }

    Vector3 WeaponDirection { get; }

    /// <summary>Turns the weapon to the point; false when the point lies outside the angles that the weapon may take.</summary>
    bool LookAt(Vector3 aimPoint);

    /// <summary>Turns the weapon by angles that are known already, in degrees.</summary>
    void SetRotation(float leverAngleY, float gunAngleX);

    void ResetRotation();
}
