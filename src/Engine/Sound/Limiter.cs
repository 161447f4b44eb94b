using System.Numerics;

namespace Engine;

/// <summary>Turns the whole mix down just before it would be too loud. To see that coming it is one block late.</summary>
internal sealed class Limiter
{
    private const float Ceiling = 0.89f;
    private const float ReturnSeconds = 0.25f;

    private readonly Vector2[] _waiting = new Vector2[Mixer.BlockSize];
    private float _allowed = 1;
    private float _gain = 1;

    /// <summary>Takes a block, and leaves the one before in its place.</summary>
    public void Limit(Span<Vector2> block)
    {
        var peak = new Vector2(Ceiling);
        foreach (var frame in block) peak = Vector2.Max(peak, Vector2.Abs(frame));
        var allowed = Ceiling / MathF.Max(peak.X, peak.Y);
        var end = MathF.Min(MathF.Min(_allowed, allowed), _gain + ((1 - _gain) * Mixer.BlockSeconds / ReturnSeconds));
        for (var index = 0; index < block.Length; index++)
            (block[index], _waiting[index]) = (_waiting[index] * float.Lerp(_gain, end, (index + 1f) / block.Length), block[index]);
        (_allowed, _gain) = (allowed, end);
    }
}
