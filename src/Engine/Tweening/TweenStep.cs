using System.Numerics;

namespace Engine;

/// <summary>One stretch of a sequence. It reads its start value when play first reaches it.</summary>
internal abstract class TweenStep
{
    public float Start { get; set; }

    public float Duration { get; init; }

    public float End => Start + Duration;

    public Ease Ease { get; set; } = Ease.Default;

    /// <summary>Its sequence stops when this is destroyed.</summary>
    public EngineObject? Target { get; init; }

    public bool HasBegun { get; private set; }

    /// <summary>The share of the way that was applied last; below 0 before the first time.</summary>
    public float Applied { get; set; } = -1;

    public void Apply(float share)
    {
        if (!HasBegun)
        {
            HasBegun = true;
            Begin();
        }

        if (share == Applied) return;
        Applied = share;
        Set(share);
    }

    protected virtual void Begin()
    {
    }

    protected abstract void Set(float share);
}

internal sealed class CallStep(Action action) : TweenStep
{
    public void Run()
    {
        try
        {
            action();
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
        }
    }

    protected override void Set(float share)
    {
    }
}

/// <summary>Up to four numbers of a target, from what they are to an end value.</summary>
internal sealed class ValueStep<T>(T owner, Func<T, Vector4> get, Action<T, Vector4> set, Vector4 end) : TweenStep
{
    private Vector4 _from;

    protected override void Begin() => _from = get(owner);

    protected override void Set(float share)
    {
        var way = Ease.At(share);
        set(owner, way == 1 ? end : _from + ((end - _from) * way));
    }
}

/// <summary>A number of the caller's own, exact enough to count money.</summary>
internal sealed class NumberStep(Func<double> get, Action<double> set, double end) : TweenStep
{
    private double _from;

    protected override void Begin() => _from = get();

    protected override void Set(float share) => set(_from + ((end - _from) * Ease.At(share)));
}

internal sealed class RotationStep(Transform transform, Quaternion end, bool isLocal) : TweenStep
{
    private Quaternion _from;

    protected override void Begin() => _from = isLocal ? transform.LocalRotation : transform.Rotation;

    protected override void Set(float share)
    {
        var rotation = Quaternion.Slerp(_from, end, Ease.At(share));
        if (isLocal) transform.LocalRotation = rotation;
        else transform.Rotation = rotation;
    }
}

/// <summary>Turns on by an angle about the local axes, full turns included.</summary>
internal sealed class TurnStep(Transform transform, Vector3 degrees) : TweenStep
{
    private Quaternion _from;

    protected override void Begin() => _from = transform.LocalRotation;

    protected override void Set(float share) => transform.LocalRotation = _from * Rotations.FromEuler(degrees * Ease.At(share));
}

/// <summary>Runs through offsets from the start value, with less and less strength, and ends where it began.</summary>
internal sealed class SwingStep(Func<Vector3> get, Action<Vector3> set, Func<Vector3[]> makeOffsets) : TweenStep
{
    private Vector3 _from;
    private Vector3[] _offsets = [];

    protected override void Begin()
    {
        _from = get();
        _offsets = makeOffsets();
    }

    protected override void Set(float share)
    {
        var place = share * _offsets.Length;
        var leg = Math.Min((int)place, _offsets.Length - 1);
        var from = leg == 0 ? Vector3.Zero : _offsets[leg - 1];
        set(_from + Vector3.Lerp(from, _offsets[leg], Ease.At(place - leg)));
    }

    /// <param name="vibrato">Legs in a second.</param>
    /// <param name="elasticity">How far it swings to the other side: 0 not at all, 1 as far as to the first.</param>
    public static Vector3[] Punch(Vector3 strength, float seconds, int vibrato, float elasticity)
    {
        var offsets = new Vector3[Math.Max((int)(vibrato * seconds), 2)];
        for (var leg = 0; leg < offsets.Length - 1; leg++)
        {
            var rest = 1 - ((float)leg / offsets.Length);
            offsets[leg] = strength * (leg % 2 == 0 ? rest : -rest * elasticity);
        }

        return offsets;
    }

    /// <param name="randomness">How far each leg may leave the way back through the middle, in degrees.</param>
    public static Vector3[] Shake(Random random, Vector3 strength, float seconds, int vibrato, float randomness)
    {
        var offsets = new Vector3[Math.Max((int)(vibrato * seconds), 2)];
        var angle = random.NextSingle() * 360;
        for (var leg = 0; leg < offsets.Length - 1; leg++)
        {
            angle += 180 + ((random.NextSingle() - 0.5f) * 2 * randomness);
            var (sine, cosine) = MathF.SinCos(angle * Vectors.RadiansPerDegree);
            offsets[leg] = strength * new Vector3(cosine, sine, cosine * sine * 2) * (1 - ((float)leg / offsets.Length));
        }

        return offsets;
    }
}
