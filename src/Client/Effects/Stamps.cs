using System.Numerics;
using Engine;

namespace Client.Effects;

/// <summary>The pictures that smoke, fire, sparks and marks are drawn with: one texture holds them all.</summary>
public enum Stamp
{
    Puff,
    Glow,
    Spark,
    Ring,
    Triangle,
    Circle,
    Flare,
    Solid,
}

/// <summary>Materials from the stamps that all effects share.</summary>
public static class SharedLook
{
    private const string FileName = "stamps.texture";
    private const int StampsInRow = 4;

    /// <summary>Null where the content was not built for drawing.</summary>
    private static Texture? Stamps =>
        Runtime.Current.Content is { } content && content.Has(FileName) ? content.Load<Texture>(FileName) : null;

    /// <param name="stamp">The picture.</param>
    /// <param name="additive">0 covers what lies behind, 1 only adds light.</param>
    /// <param name="isSunlit">Lit from above, as smoke and dust are.</param>
    public static Material CreateStamp(Stamp stamp, float additive = 1, bool isSunlit = false)
    {
        var material = new Material("particle") { Name = stamp.ToString(), MainTexture = Stamps, Queue = Material.TransparentQueue };
        // A little inside its cell, so that its neighbours don't show.
        var (column, row) = ((int)stamp % StampsInRow, (int)stamp / StampsInRow);
        material.Properties.SetVector(NameId.Of("_MainTex_ST"),
            new Vector4(0.242f, 0.492f, (column * 0.25f) + 0.004f, (row * 0.5f) + 0.004f));
        material.Properties.SetFloat(NameId.Of("_Additive"), additive);
        material.Properties.SetFloat(NameId.Of("_Sunlit"), isSunlit ? 1 : 0);
        return material;
    }
}
