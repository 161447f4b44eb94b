using System.Numerics;

namespace Engine;

/// <summary>
/// Gives the renderers of a template their places in the lightmaps back once it stands in a scene. Whoever places it calls it.
/// </summary>
public sealed class PrefabLightmapBaking : Component
{
    public int terrainLightmapIndex;

    public Vector4 terrainLightmapOffsetScale;

    [Authored]
    private Terrain? _terrain = null;

    [Authored]
    private List<RendererInfo> _rendererInfo = [];

    public void ApplyRendererInfo()
    {
        foreach (var info in _rendererInfo) info.renderer?.Lightmap = new LightmapPlace(info.lightmapIndex, info.lightmapScaleOffset);

        _terrain?.Lightmap = new LightmapPlace(terrainLightmapIndex, terrainLightmapOffsetScale);
    }
}

public sealed class RendererInfo
{
    public Renderer? renderer;

    public int lightmapIndex;

    public Vector4 lightmapScaleOffset;
}

/// <summary>Where painted light for a surface lies: which lightmap, and the part of it. No renderer reads it so far.</summary>
public readonly record struct LightmapPlace(int Index, Vector4 ScaleOffset);
