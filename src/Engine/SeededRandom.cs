using System.Numerics;

namespace Engine;

/// <summary>
/// A random generator whose sequence depends on its seed alone, not on the runtime's version. A simulation keeps its own ones,
/// so that a seed repeats it: one that is seeded anew for every shot (server and client then agree), one for all other chance.
/// </summary>
public sealed class SeededRandom
{
    private ulong _state;

    public SeededRandom(int seed) => Seed(seed);

    public void Seed(int seed)
    {
        // Mixed first: otherwise the next seed would give the same sequence, one draw further on.
        _state = Mix((uint)seed * 0x9E3779B97F4A7C15UL + 0xD1B54A32D192ED03UL);
    }

    /// <summary>Uniform over all 32-bit numbers.</summary>
    public uint Next()
    {
        _state += 0x9E3779B97F4A7C15UL;
        return (uint)(Mix(_state) >> 32);
    }

    /// <summary>From min up to, but without, max; min when the range is empty.</summary>
    public int Range(int min, int max)
    {
        var size = (long)max - min;
        var draw = Next();
        return size <= 0 ? min : (int)(min + (long)((ulong)draw * (ulong)size >> 32));
    }

    /// <summary>From min to max, both ends included.</summary>
    public float Range(float min, float max) => min + (max - min) * Value();

    /// <summary>From 0 to 1, both ends included.</summary>
    public float Value() => (Next() >> 8) / 16777215f;

    /// <summary>A point inside the disc of radius 1; always takes two draws.</summary>
    public Vector2 InDisc()
    {
        var radius = MathF.Sqrt(Value());
        var (sine, cosine) = MathF.SinCos(Value() * MathF.Tau);
        return new Vector2(cosine, sine) * radius;
    }

    /// <summary>A point inside the ball of radius 1; always takes three draws.</summary>
    public Vector3 InBall()
    {
        var radius = MathF.Cbrt(Value());
        var height = Range(-1f, 1f);
        var (sine, cosine) = MathF.SinCos(Value() * MathF.Tau);
        var ring = MathF.Sqrt(MathF.Max(0f, 1f - height * height));
        return new Vector3(cosine * ring, height, sine * ring) * radius;
    }

    private static ulong Mix(ulong bits)
    {
        bits = (bits ^ (bits >> 30)) * 0xBF58476D1CE4E5B9UL;
        bits = (bits ^ (bits >> 27)) * 0x94D049BB133111EBUL;
        return bits ^ (bits >> 31);
    }
}
