using System.Numerics;

namespace Engine;

/// <summary>How one kind of step moves its target.</summary>
internal abstract class Motion
{
    public abstract void Begin(ref TweenStep step);

    /// <param name="share">Of the step's time, not yet eased.</param>
    public abstract void Show(in TweenStep step, float share);
}

/// <summary>Up to four numbers of a target, from what they are to an end value.</summary>
internal class ValueMotion<T> : Motion where T : EngineObject
{
    public static readonly ValueMotion<T> Straight = new();

    public override void Begin(ref TweenStep step) => step.From = ((Func<T, Vector4>)step.Get!)((T)step.Target!);

    public override void Show(in TweenStep step, float share) => ((Action<T, Vector4>)step.Set!)((T)step.Target!, ValueAt(step, share));

    protected virtual Vector4 ValueAt(in TweenStep step, float share) =>
        step.Ease.At(share) is var way && way == 1 ? step.To : step.From + ((step.To - step.From) * way);
}

/// <summary>To another rotation, the short way round.</summary>
internal sealed class RotationMotion : ValueMotion<Transform>
{
    public static readonly RotationMotion Instance = new();

    protected override Vector4 ValueAt(in TweenStep step, float share) =>
        Quaternion.Slerp(step.From.AsQuaternion(), step.To.AsQuaternion(), step.Ease.At(share)).AsVector4();
}

/// <summary>Turns on by an angle about the local axes, full turns included.</summary>
internal sealed class TurnMotion : ValueMotion<Transform>
{
    public static readonly TurnMotion Instance = new();

    protected override Vector4 ValueAt(in TweenStep step, float share) =>
        (step.From.AsQuaternion() * Rotations.FromEuler(step.To.AsVector3() * step.Ease.At(share))).AsVector4();
}

/// <summary>Runs through offsets from the start value, with less and less strength, and ends where it began.</summary>
internal abstract class SwingMotion : ValueMotion<Transform>
{
    /// <summary>Which way a leg ends, at full strength.</summary>
    protected abstract Vector3 Way(in TweenStep step, int leg);

    protected override Vector4 ValueAt(in TweenStep step, float share)
    {
        var place = share * step.Legs;
        var leg = Math.Min((int)place, step.Legs - 1);
        return step.From + new Vector4(Vector3.Lerp(Offset(step, leg - 1), Offset(step, leg), step.Ease.At(place - leg)), 0);
    }

    private Vector3 Offset(in TweenStep step, int leg) =>
        leg < 0 || leg == step.Legs - 1
            ? Vector3.Zero
            : step.To.AsVector3() * Way(step, leg) * (step.KeepsStrength ? 1 : 1 - ((float)leg / step.Legs));
}

/// <summary>
/// There and back. The fourth end value says how far it swings to the other side: 0 not at all, 1 as far as to the first.
/// </summary>
internal sealed class PunchMotion : SwingMotion
{
    public static readonly PunchMotion Instance = new();

    protected override Vector3 Way(in TweenStep step, int leg) => new(leg % 2 == 0 ? 1 : -step.To.W);
}

/// <summary>Through the middle again and again. The fourth end value says how many degrees each leg may leave that way.</summary>
internal sealed class ShakeMotion : SwingMotion
{
    public static readonly ShakeMotion Instance = new();

    /// <summary>The fourth start value is free, and holds the chance of this shake.</summary>
    public override void Begin(ref TweenStep step)
    {
        base.Begin(ref step);
        step.From.W = ((Transform)step.Target!).Runtime.Random.NextSingle() * 360;
    }

    protected override Vector3 Way(in TweenStep step, int leg)
    {
        var scatter = MathF.Sin(step.From.W * (leg + 1)) * step.To.W;
        var (sine, cosine) = MathF.SinCos((step.From.W + (180 * leg) + scatter) * Vectors.RadiansPerDegree);
        return new Vector3(cosine, sine, cosine * sine * 2);
    }
}

/// <summary>Something of the caller's own, such as a number exact enough to count money. One is made for each step.</summary>
internal sealed class OwnMotion<T>(Func<T> get, Action<T> set, Func<T, float, T> towardsEnd) : Motion
{
    private T _from = default!;

    public override void Begin(ref TweenStep step) => _from = get();

    public override void Show(in TweenStep step, float share) => set(towardsEnd(_from, step.Ease.At(share)));
}
