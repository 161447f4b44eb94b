using System.Numerics;

namespace Engine.Desktop;

/// <summary>What a particle material says about its pictures besides the texture.</summary>
internal readonly record struct ParticleLook
{
    private static readonly int PartId = NameId.Of("_MainTex_ST");
    private static readonly int AdditiveId = NameId.Of("_Additive");
    private static readonly int SunlitId = NameId.Of("_Sunlit");
    private static readonly int LeastWidthId = NameId.Of("_LeastWidth");

    public ParticleLook(Material? material)
    {
        var properties = material?.Properties;
        Part = properties is not null && properties.Has(PartId) ? properties.GetVector(PartId) : new Vector4(1, 1, 0, 0);
        Cover = 1 - (properties is not null && properties.Has(AdditiveId) ? properties.GetFloat(AdditiveId) : 0);
        IsSunlit = properties is not null && properties.Has(SunlitId) && properties.GetFloat(SunlitId) > 0;
        LeastWidth = properties is not null && properties.Has(LeastWidthId) ? properties.GetFloat(LeastWidthId) : 0;
    }

    /// <summary>Size and lower left corner of the picture, as shares of the texture.</summary>
    public Vector4 Part { get; }

    /// <summary>0 only adds light, 1 hides what lies behind.</summary>
    public float Cover { get; }

    /// <summary>Smoke and dust are lit from above by the sun and from below by the cool ground.</summary>
    public bool IsSunlit { get; }

    /// <summary>A share of the view's height: shots stay some pixels wide however far away they fly.</summary>
    public float LeastWidth { get; }

    /// <summary>Half the drawn width where the view is so many metres high. What shrinks to nothing still does.</summary>
    public float Widen(float half, float viewHeight) => MathF.Max(half, MathF.Min(half * 4, viewHeight * LeastWidth / 2));

    public Vector4 At(float x, float y) => new((x * Part.X) + Part.Z, (y * Part.Y) + Part.W, 0, 0);

    public uint Pack(Color color, bool isUpper)
    {
        var light = !IsSunlit ? Vector3.One : isUpper ? new Vector3(1.18f, 1.08f, 0.95f) : new Vector3(0.62f, 0.66f, 0.80f);
        return new Color(color.R * light.X * color.A, color.G * light.Y * color.A, color.B * light.Z * color.A, color.A * Cover).ToBytes();
    }
}
