using System.Numerics;

namespace Engine.Desktop;

/// <summary>Looks along sunlight at what a camera sees between two distances.</summary>
internal static class ShadowProjection
{
    /// <summary>False where there is nothing to see. The projection's depth runs from 0 to 1.</summary>
    /// <param name="camera">Whose picture gets the shadows.</param>
    /// <param name="light">The sun.</param>
    /// <param name="near">Nearest distance from the camera.</param>
    /// <param name="far">Farthest distance from the camera.</param>
    /// <param name="texels">Side of the shadow map.</param>
    /// <param name="nearPlaneOffset">How far towards the light casters may stand.</param>
    /// <param name="view">Into the light's space.</param>
    /// <param name="projection">From there onto the map.</param>
    public static bool TryCompute(
        Camera camera, Light light, float near, float far, int texels, float nearPlaneOffset, out Matrix4x4 view, out Matrix4x4 projection)
    {
        (view, projection) = (Matrix4x4.Identity, Matrix4x4.Identity);
        if (far <= near) return false;
        var (along, radius) = SphereAround(camera, near, far);
        var centre = camera.Transform.Position + (camera.Transform.Forward * along);
        Place(light, centre, radius, texels, nearPlaneOffset, out view, out projection);
        return true;
    }

    /// <summary>A sphere keeps its size when the camera turns, and snapped to whole texels its shadows stand still.</summary>
    public static void Place(
        Light light, Vector3 centre, float radius, int texels, float nearPlaneOffset, out Matrix4x4 view, out Matrix4x4 projection)
    {
        var turn = Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(light.Transform.Rotation));
        var place = Vector3.Transform(centre, turn);
        var texel = 2 * radius / texels;
        place.X = MathF.Round(place.X / texel) * texel;
        place.Y = MathF.Round(place.Y / texel) * texel;
        place.Z -= radius + nearPlaneOffset;
        view = turn * Matrix4x4.CreateTranslation(-place);
        projection = Matrix4x4.CreateOrthographicLeftHanded(2 * radius, 2 * radius, 0, (2 * radius) + nearPlaneOffset);
    }

    private static (float Along, float Radius) SphereAround(Camera camera, float near, float far)
    {
        if (camera.IsOrthographic)
        {
            var side = new Vector2(camera.OrthographicSize * camera.Aspect, camera.OrthographicSize).Length();
            return ((near + far) / 2, new Vector2(side, (far - near) / 2).Length());
        }

        var slope = MathF.Tan(camera.FieldOfView * Vectors.RadiansPerDegree / 2);
        var square = slope * slope * (1 + (camera.Aspect * camera.Aspect));
        if (square >= (far - near) / (far + near)) return (far, far * MathF.Sqrt(square));
        var along = (far + near) * (1 + square) / 2;
        return (along, MathF.Sqrt(((far - along) * (far - along)) + (far * far * square)));
    }
}
