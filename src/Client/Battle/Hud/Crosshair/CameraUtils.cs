using System.Numerics;
using Engine;

namespace Client.Battle.Hud;

/// <summary>Where things of the world lie on the screen.</summary>
public static class CameraUtils
{
    /// <summary>Turns a rectangle so that its upper end points from the middle of the screen towards a place in the world.</summary>
    /// <param name="rect">What turns.</param>
    /// <param name="camera">Nothing happens without one.</param>
    /// <param name="targetPosition">Behind the camera it counts as mirrored.</param>
    /// <param name="minAngle">The least turn to either side, in degrees.</param>
    /// <param name="maxAngle">The largest.</param>
    public static void LookAt(Transform rect, Camera? camera, Vector3 targetPosition, float minAngle, float maxAngle)
    {
        if (camera.IsGone()) return;
        rect.Rotation = Rotations.FromEuler(0, 0, GetAngle(camera.WorldToViewport(targetPosition), minAngle, maxAngle));
    }

    public static bool CanSee(Camera? camera, Vector3 targetPosition) =>
        camera.IsAlive() && camera.WorldToViewport(targetPosition) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 };

    internal static float GetAngle(Vector3 place, float minAngle, float maxAngle)
    {
        var side = place.Z >= 0 ? 1 : -1;
        var way = new Vector2((place.X * side) - 0.5f, (place.Y * side) - 0.5f);
        var angle = way.Length() < 1e-15f ? 0 : MathF.Atan2(-way.X, way.Y) * Vectors.DegreesPerRadian;
        return angle >= 0 ? Math.Clamp(angle, minAngle, maxAngle) : Math.Clamp(angle, -maxAngle, -minAngle);
    }
}
