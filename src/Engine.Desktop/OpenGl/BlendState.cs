namespace Engine.Desktop;

/// <summary>How a drawn pixel meets the one before it. Materials may overrule what their shader wants, as effects do.</summary>
internal readonly record struct BlendState(uint Source, uint Destination, bool WritesDepth)
{
    private static readonly int SourceId = NameId.Of("_SrcBlend");
    private static readonly int DestinationId = NameId.Of("_DstBlend");
    private static readonly int DepthId = NameId.Of("_ZWrite");

    /// <summary>In the order in which content counts them: zero, one, colours and alphas with their opposites.</summary>
    private static readonly uint[] Factors = [0, 1, 0x0306, 0x0300, 0x0307, 0x0302, 0x0301, 0x0304, 0x0305, 0x0308, 0x0303];

    public static BlendState Of(Blending blend, PropertySet material)
    {
        var state = blend switch
        {
            Blending.Alpha => new BlendState(Gl.SourceAlpha, Gl.OneMinusSourceAlpha, false),
            Blending.Premultiplied => new BlendState(Gl.One, Gl.OneMinusSourceAlpha, false),
            _ => new BlendState(Gl.One, 0, true),
        };
        if (material.Has(SourceId) && material.Has(DestinationId))
            state = state with { Source = Factor(material.GetInt(SourceId)), Destination = Factor(material.GetInt(DestinationId)) };
        return material.Has(DepthId) ? state with { WritesDepth = material.GetInt(DepthId) != 0 } : state;
    }

    private static uint Factor(int number) => Factors[Math.Clamp(number, 0, Factors.Length - 1)];
}
