using System.Numerics;

namespace Client.Battle;

/// <summary>Around the crosshair only the target speaks: whatever else floats over the world fades there.</summary>
internal static class CrosshairRoom
{
    /// <summary>Canvas units from the middle of the screen: faded up to the first, whole from the second on.</summary>
    private const float Near = 64;
    private const float Far = 130;

    /// <summary>What is left of it there.</summary>
    public const float Faded = 0.12f;

    /// <param name="place">In canvas units from the middle of the screen.</param>
    public static float AlphaAt(Vector2 place) => float.Lerp(Faded, 1, Math.Clamp((place.Length() - Near) / (Far - Near), 0, 1));
}
