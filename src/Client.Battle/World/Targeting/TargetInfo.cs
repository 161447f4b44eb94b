using System.Numerics;

namespace Client.Battle;

/// <summary>What the player aims at in this frame, for camera, crosshair and health bars. One object serves every frame.</summary>
public sealed class TargetInfo
{
    /// <summary>The creature, tower or summon as a whole.</summary>
    public uint EntityId { get; internal set; }

    /// <summary>The player attacks it; otherwise the crosshair only rests on it.</summary>
    public bool IsLocked { get; internal set; }

    /// <summary>Near enough to the middle of the screen for shots to go its way by themselves.</summary>
    public bool IsAutoAim { get; internal set; }

    /// <summary>The part that is aimed at.</summary>
    public Vector3 TargetExactPosition { get; internal set; }

    public Vector3 TargetCenterPosition { get; internal set; }

    /// <summary>Degrees (yaw, pitch) by which the way to the target turned since the last frame.</summary>
    public Vector2 TargetingDelta { get; internal set; }

    public float WorldDistance { get; internal set; }

    /// <summary>From the middle of the screen, in hundredths of its height.</summary>
    public float ScreenDistance { get; internal set; }
}

public interface ITargetingController
{
    /// <summary>Null when the player aims at nobody.</summary>
    TargetInfo? CurrentTarget { get; }
}
