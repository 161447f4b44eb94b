namespace Engine;

/// <summary>
/// Marks the ground of a map, for the lightmaps of templates that stand on it. The ground itself is a mesh like any other.
/// </summary>
public sealed class Terrain : Component
{
    /// <summary>Its patches may be drawn as copies of one; no renderer does that so far.</summary>
    public bool DrawInstanced;

    [NotAuthored]
    public LightmapPlace Lightmap;
}
