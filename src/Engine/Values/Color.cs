using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>A colour with parts from 0 to 1; content files write it as "#RGB", "#RRGGBB", "#RRGGBBAA" or an array of numbers.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static Color White => new(1, 1, 1);

    public static Color Black => new(0, 0, 0);

    public static Color Clear => new(0, 0, 0, 0);

    public static Color Red => new(1, 0, 0);

    public static Color Green => new(0, 1, 0);

    public static Color Blue => new(0, 0, 1);

    public static Color Yellow => new(1, 1, 0);

    public static Color Gray => new(0.5f, 0.5f, 0.5f);

    public static Color FromVector(Vector4 value) => new(value.X, value.Y, value.Z, value.W);

    public static Color FromBytes(byte red, byte green, byte blue, byte alpha = 255) =>
        new(red / 255f, green / 255f, blue / 255f, alpha / 255f);

    public static Color Lerp(Color from, Color to, float share) =>
        FromVector(Vector4.Lerp(from.ToVector(), to.ToVector(), Math.Clamp(share, 0, 1)));

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static Color operator *(Color a, float factor) => FromVector(a.ToVector() * factor);

    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        color = White;
        if (text.Length == 0 || text[0] != '#') return false;
        text = text[1..];
        if (text.Length is not (3 or 4 or 6 or 8)
            || !uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var bits))
        {
            return false;
        }
        if (text.Length is 3 or 6) bits = text.Length == 3 ? (bits << 4) | 0xF : (bits << 8) | 0xFF;
        color = text.Length is 3 or 4
            ? FromBytes(Twice(bits >> 12), Twice(bits >> 8), Twice(bits >> 4), Twice(bits))
            : FromBytes((byte)(bits >> 24), (byte)(bits >> 16), (byte)(bits >> 8), (byte)bits);
        return true;

        static byte Twice(uint digit) => (byte)((digit & 0xF) * 17);
    }

    public Vector4 ToVector() => new(R, G, B, A);

    /// <summary>Four bytes, red lowest.</summary>
    public uint ToBytes() => Part(R) | (Part(G) << 8) | (Part(B) << 16) | (Part(A) << 24);

    public Color WithAlpha(float alpha) => this with { A = alpha };

    /// <summary>"#RRGGBB", with the alpha part only where the colour is not opaque.</summary>
    public override string ToString()
    {
        var text = $"#{Part(R):X2}{Part(G):X2}{Part(B):X2}";
        return Part(A) == 255 ? text : $"{text}{Part(A):X2}";
    }

    private static uint Part(float value) => (uint)((Math.Clamp(value, 0, 1) * 255) + 0.5f);
}
