using System.Numerics;

namespace Engine;

/// <summary>Light that was painted ahead, as seen from above, for lamps that never move: any number of them costs one lookup.</summary>
public sealed class GGXBakedLightmaps : Component
{
    public const string BakedLightmapsKeyword = "GGX_BAKED_LIGHTMAPS";

    private static readonly int KeywordId = NameId.Of(BakedLightmapsKeyword);
    private static readonly int GGXBakedLightmap = NameId.Of("_GGXBakedLightmap");
    private static readonly int GGXBakedLightmapEncoding = NameId.Of("_GGXBakedLightmapEncoding");

    [Authored]
    private Texture? lightmapTexture = null;

    /// <summary>Metres that the picture covers around the origin, then the light that white stands for.</summary>
    [Authored]
    private Vector4 lightmapEncoding = default;

    /// <summary>Tells the shaders once more.</summary>
    public void Apply()
    {
        if (IsActiveAndEnabled) OnEnabled();
    }

    protected override void OnEnabled()
    {
        var graphics = Runtime.Graphics;
        graphics.GlobalKeywords[KeywordId] = true;
        graphics.GlobalTextures[GGXBakedLightmap] = lightmapTexture;
        graphics.GlobalValues[GGXBakedLightmapEncoding] = lightmapEncoding;
    }

    protected override void OnDisabled() => Runtime.Graphics.GlobalKeywords[KeywordId] = false;
}
