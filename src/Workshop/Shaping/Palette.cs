namespace Workshop;

/// <summary>A colour as authors write it: <c>"#RRGGBB"</c>.</summary>
public readonly record struct Paint(uint Hex)
{
    public static implicit operator Paint(uint hex) => new(hex);

    public Vector3 ToVector() => new Vector3(Hex >> 16 & 255, Hex >> 8 & 255, Hex & 255) / 255;

    /// <summary>As vertices hold it; alpha is the share of the owner's team colour.</summary>
    public uint ToVertex(float team = 0) => (Hex >> 16 & 255) | (Hex & 0xFF00) | ((Hex & 255) << 16) | ((uint)(team * 255) << 24);

    public static Paint Mix(Paint a, Paint b, float share)
    {
        share = Math.Clamp(share, 0, 1);
        return new Paint(Channel(0) | Channel(8) | Channel(16));

        uint Channel(int shift)
        {
            var (from, to) = ((int)(a.Hex >> shift & 255), (int)(b.Hex >> shift & 255));
            return (uint)(from + ((to - from) * share)) << shift;
        }
    }
}

/// <summary>What a vertex tells the lit materials besides its colour.</summary>
public static class Surface
{
    /// <param name="hide">1 takes the colour from the painted hide, 0.5 lets light through (sails).</param>
    /// <param name="gloss">How sharply the sun is mirrored.</param>
    /// <param name="glow">Light of its own; plants store here how far they sway.</param>
    /// <param name="open">How much sky the place sees.</param>
    public static uint Of(float hide = 0, float gloss = 0, float glow = 0, float open = 1) =>
        (uint)(hide * 255) | ((uint)(gloss * 255) << 8) | ((uint)(glow * 255) << 16) | ((uint)(Math.Clamp(open, 0, 1) * 255) << 24);
}
