using System.Numerics;

namespace Engine;

/// <summary>The air of a scene: its painted sky, the light that comes from everywhere, and the haze in the distance.</summary>
[Tracked]
public sealed class Atmosphere : Component
{
    /// <summary>A panorama from just below the horizon up to the zenith.</summary>
    public Texture? Sky;

    /// <summary>Linear light from above.</summary>
    public Vector3 SkyLight = new(0.30f, 0.43f, 0.72f);

    /// <summary>Linear light thrown back by the ground.</summary>
    public Vector3 GroundLight = new(0.34f, 0.26f, 0.20f);

    public Vector3 Zenith = new(0.07f, 0.23f, 0.52f);

    public Vector3 Horizon = new(0.55f, 0.64f, 0.70f);

    /// <summary>The haze's colour towards the sun.</summary>
    public Vector3 SunHaze = new(1.25f, 0.78f, 0.42f);

    /// <summary>How quickly things pale with distance.</summary>
    public float Haze = 0.0038f;
}
