/*
 * Holds the easing curves as a small value: At limits the share of time to 0 to 1 and picks the
 * formula by Kind. The accelerating curves are the base; Out kinds mirror them, and InOut kinds
 * join two halves at the middle. Overshoot and Period matter only to the Back and Flash kinds, and
 * for Flash the overshoot carries the number of legs.
 */
namespace Engine;

public enum EaseKind
{
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InBack,
    OutBack,
    InOutBack,
    Flash,
}

/// <summary>How a movement gathers and loses speed: turns the share of time into a share of the way.</summary>
public readonly record struct Ease(EaseKind Kind, float Overshoot = 1.70158f, float Period = 0)
{
    /// <summary>Where a tween names no ease.</summary>
    public static Ease Default => EaseKind.OutQuad;

    /// <summary>
    /// Flash converted this way has the default overshoot, which is cut to a single leg.
    /// </summary>
    public static implicit operator Ease(EaseKind kind) => new(kind);

    /// <summary>
    /// Goes to the end value and back in equal legs; an even count ends on the start value. The period, from -1 to 1, makes each
    /// leg start slowly (above 0) or end slowly (below 0).
    /// </summary>
    public static Ease Flash(int legs, float period = 0) => new(EaseKind.Flash, legs, period);

    /// <summary>
    /// The result may leave 0 to 1: InBack at 0.5 gives about -0.088 with the default overshoot.
    /// </summary>
    public float At(float t)
    {
        t = Math.Clamp(t, 0, 1);
        return Kind switch
        {
            EaseKind.InSine => 1 - MathF.Cos(t * MathF.PI / 2),
            EaseKind.OutSine => MathF.Sin(t * MathF.PI / 2),
            EaseKind.InOutSine => (1 - MathF.Cos(t * MathF.PI)) / 2,
            EaseKind.InQuad => In(t, 2),
            EaseKind.OutQuad => Out(t, 2),
            EaseKind.InOutQuad => InOut(t, 2),
            EaseKind.InCubic => In(t, 3),
            EaseKind.OutCubic => Out(t, 3),
            EaseKind.InOutCubic => InOut(t, 3),
            EaseKind.InQuart => In(t, 4),
            EaseKind.OutQuart => Out(t, 4),
            EaseKind.InOutQuart => InOut(t, 4),
            EaseKind.InQuint => In(t, 5),
            EaseKind.OutQuint => Out(t, 5),
            EaseKind.InOutQuint => InOut(t, 5),
            EaseKind.InExpo => InExpo(t),
            EaseKind.OutExpo => 1 - InExpo(1 - t),
            EaseKind.InOutExpo => t < 0.5f ? InExpo(2 * t) / 2 : 1 - (InExpo(2 - (2 * t)) / 2),
            EaseKind.InBack => Back(t, Overshoot),
            EaseKind.OutBack => 1 - Back(1 - t, Overshoot),
            EaseKind.InOutBack => t < 0.5f ? Back(2 * t, Overshoot * 1.525f) / 2 : 1 - (Back(2 - (2 * t), Overshoot * 1.525f) / 2),
            EaseKind.Flash => FlashAt(t),
            _ => t,
        };
    }

    private static float In(float t, int power)
    {
        var value = t;
        for (var count = 1; count < power; count++) value *= t;
        return value;
    }

    private static float Out(float t, int power) => 1 - In(1 - t, power);

    /// <summary>
    /// Each half is squeezed to half size: with power 2, 0.25 gives 0.125 and 0.75 gives 0.875.
    /// </summary>
    private static float InOut(float t, int power) => t < 0.5f ? In(2 * t, power) / 2 : 1 - (In(2 - (2 * t), power) / 2);

    /// <summary>
    /// The power alone would give about 0.001 at 0, so the start is pinned to exactly 0.
    /// </summary>
    private static float InExpo(float t) => t <= 0 ? 0 : t >= 1 ? 1 : MathF.Pow(2, 10 * (t - 1));

    private static float Back(float t, float overshoot) => t * t * (((overshoot + 1) * t) - overshoot);

    private float FlashAt(float t)
    {
        var legs = Math.Max((int)Overshoot, 1);
        // At t = 1 the product equals the number of legs; the cap keeps the last leg, whose share
        // is then 1.
        var leg = Math.Min((int)(t * legs), legs - 1);
        var share = Math.Clamp((t * legs) - leg, 0, 1);
        // A share of 0.5 becomes 0.25 with period 1, and 0.75 with period -1.
        if (Period > 0) share = MathF.Pow(share, 1 + Period);
        else if (Period < 0) share = 1 - MathF.Pow(1 - share, 1 - Period);
        // Even legs go out, odd ones return: with 2 legs, 0.75 is halfway through leg 1 and 1 ends
        // at 0.
        return leg % 2 == 0 ? share : 1 - share;
    }
}
