using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Where things of the world lie on the screen.</summary>
public static class CameraUtils
{
    /// <summary>Turns a rectangle so that its upper end points from the middle of the screen towards a place in the world.</summary>
    /// <param name="rect">What turns.</param>
    /// <param name="camera">Nothing happens without one.</param>
    /// <param name="targetPosition">What lies straight behind the camera is down.</param>
    /// <param name="minAngle">The least turn to either side, in degrees.</param>
    /// <param name="maxAngle">The largest.</param>
    public static void LookAt(Transform rect, Camera? camera, Vector3 targetPosition, float minAngle, float maxAngle)
    {
        if (camera.IsAlive()) Turn(rect, GetWay(camera, targetPosition), minAngle, maxAngle);
    }

    /// <summary>
    /// Turns a rectangle as if the screen were a map around the creature that the camera follows: up for who stands ahead of it, however
    /// high. In the picture his feet lie below the crosshair that rests on him, and down is for who stands behind.
    /// </summary>
    public static void PointAsOnMap(Transform rect, Camera? camera, Vector3 place)
    {
        if (camera.IsAlive()) Turn(rect, GetWayOnMap(camera, place - camera.Followed.AsVector3()), 0, 180);
    }

    public static bool CanSee(Camera? camera, Vector3 targetPosition) =>
        camera.IsAlive() && camera.WorldToViewport(targetPosition) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 };

    private static Vector2 GetWay(Camera camera, Vector3 targetPosition)
    {
        var seen = camera.WorldToViewport(targetPosition);
        // Behind the camera the picture says nothing.
        return seen.Z > 0 ? new Vector2(seen.X - 0.5f, seen.Y - 0.5f) : GetWayOnMap(camera, targetPosition - camera.Transform.Position);
    }

    private static Vector2 GetWayOnMap(Camera camera, Vector3 way)
    {
        var right = camera.Transform.Right;
        return new Vector2(Vector3.Dot(way, right), Vector3.Dot(way, Vector3.Cross(right, Vector3.UnitY)));
    }

    private static void Turn(Transform rect, Vector2 way, float minAngle, float maxAngle)
    {
        var angle = way.Length() < 1e-15f ? 0 : MathF.Atan2(-way.X, way.Y) * Vectors.DegreesPerRadian;
        rect.Rotation = Rotations.FromEuler(0, 0, MathF.CopySign(Math.Clamp(MathF.Abs(angle), minAngle, maxAngle), angle));
    }
}
