using System.Numerics;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>The one camera of a match: follows a creature from behind, looks where the player aims and keeps out of walls.</summary>
public interface IBattleCameraView
{
    Camera BattleCamera { get; }

    /// <summary>From the creature to the point that the camera swings around, in the world's axes.</summary>
    Vector3 CameraPivotRotatedOffset { get; }

    /// <summary>Where the player aims.</summary>
    Quaternion CameraRotation { get; set; }

    /// <summary>Call when the camera starts to follow a creature, after its settings.</summary>
    void InitializeCamera(Quaternion rotation);

    void SetCameraSettings(TharnCameraSettings settings);

    /// <param name="avatarPosition">The creature's middle.</param>
    /// <param name="avatarRotation">The creature's body.</param>
    /// <param name="targetInfo">What the player aims at.</param>
    /// <param name="towerDistance">To the nearest tower, height left out.</param>
    /// <param name="closestTharnDistance">To the nearest other creature.</param>
    /// <param name="isZoomedIn">Looks through the scope.</param>
    /// <param name="deltaTime">Seconds of this frame, whatever the time scale.</param>
    /// <param name="preventTracking">A locked target does not turn the camera.</param>
    /// <param name="velocityMagnitude">The creature's speed for each tick.</param>
    /// <param name="isArtilleryMode">Looks down from above instead.</param>
    void UpdateCameraView(
        Vector3 avatarPosition, Quaternion avatarRotation, TargetInfo? targetInfo, float towerDistance, float closestTharnDistance,
        bool isZoomedIn, float deltaTime, bool preventTracking, float velocityMagnitude, bool isArtilleryMode);

    /// <summary>What the player dragged in this frame: right and up.</summary>
    void UpdateRotation(Vector2 delta);

    /// <summary>Turns a direction of the stick into one on the ground as the camera sees it.</summary>
    Vector2 GetRelativeMovementVector(Vector2 movement);

    /// <summary>Draws back slowly from where the creature died.</summary>
    void ShowDeathSequence();

    void StopSequence();

    void SetCameraActive(bool isActive);
}
