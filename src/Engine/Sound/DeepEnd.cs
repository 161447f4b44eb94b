using System.Numerics;

namespace Engine;

/// <summary>
/// Leaves a thump whole and thins out what rumbles between thumps: many deep sounds at once are a wall behind which nothing else is heard.
/// </summary>
internal sealed class DeepEnd
{
    /// <summary>Share by which a filter follows its input; what it follows is below 300 Hz.</summary>
    private const float Depth = 0.0385f;

    /// <summary>Energy of a rumble that disturbs nobody: most guns make less while their trigger is held.</summary>
    private const float Calm = 0.002f;

    /// <summary>How far a thump must stand out of the rumble to be whole.</summary>
    private const float Distinct = 8;

    /// <summary>In which the deep end comes and goes: sooner would click.</summary>
    private const float TurnSeconds = 0.012f;
    private const float ThumpSeconds = 0.03f;
    private const float RumbleSeconds = 1.5f;

    private Vector4 _first;
    private Vector4 _second;
    private Vector4 _deepest;
    private float _thump;
    private float _rumble;
    private float _gain = 1;

    public void Thin(Span<Vector4> bus)
    {
        var wanted = MathF.Min(1, (Calm + (_thump / Distinct)) / MathF.Max(_rumble, Calm));
        var (change, energy) = ((wanted - _gain) / (TurnSeconds * Mixer.Rate), 0f);
        foreach (ref var frame in bus)
        {
            _first += (frame - _first) * Depth;
            var above = frame - _first;
            _second += (above - _second) * Depth;
            above -= _second;
            frame = above + ((frame - above) * (_gain += change));
            // Twice filtered, what is higher has no say.
            _deepest += (_first - _deepest) * Depth;
            energy += (_deepest.X * _deepest.X) + (_deepest.Y * _deepest.Y);
        }

        energy /= bus.Length;
        _thump += (energy - _thump) * (Mixer.BlockSeconds / ThumpSeconds);
        _rumble += (energy - _rumble) * (Mixer.BlockSeconds / RumbleSeconds);
    }
}
