namespace Engine;

public enum LightKind
{
    Directional,
    Point,

    /// <summary>Drawn like a point.</summary>
    Spot,
}

/// <summary>Shines along its object's forward axis, or all around from a point.</summary>
[Tracked]
public sealed class Light : Component
{
    public LightKind Kind;

    public Color Color = Color.White;

    public float Intensity = 1;

    public float Range = 10;

    public bool CastsShadows;

    /// <summary>Its light is painted into the scene already.</summary>
    public bool IsBaked;

    /// <summary>How near to the light shadows may begin.</summary>
    public float ShadowNearPlane = 0.2f;

    /// <summary>One bit for each layer that it lights.</summary>
    public int CullingMask = -1;
}
