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
        if (camera.IsGone()) return;
        var way = GetWay(camera, targetPosition);
        var angle = way.Length() < 1e-15f ? 0 : MathF.Atan2(-way.X, way.Y) * Vectors.DegreesPerRadian;
        rect.Rotation = Rotations.FromEuler(0, 0, MathF.CopySign(Math.Clamp(MathF.Abs(angle), minAngle, maxAngle), angle));
    }

    public static bool CanSee(Camera? camera, Vector3 targetPosition) =>
        camera.IsAlive() && camera.WorldToViewport(targetPosition) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 };

    private static Vector2 GetWay(Camera camera, Vector3 targetPosition)
    {
        var seen = camera.WorldToViewport(targetPosition);
        if (seen.Z > 0) return new Vector2(seen.X - 0.5f, seen.Y - 0.5f);

        // Behind the camera the picture says nothing; there the screen is read like a map.
        var (eye, way) = (camera.Transform, targetPosition - camera.Transform.Position);
        return new Vector2(Vector3.Dot(way, eye.Right), Vector3.Dot(way, eye.Forward));
    }
}
