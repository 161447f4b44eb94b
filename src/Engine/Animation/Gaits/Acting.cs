using static Engine.Pose;

namespace Engine;

/// <summary>What an animal does besides walking, as the few measures that its trunk is posed by. All are 0 while it does nothing.</summary>
internal readonly struct Acting
{
    public Acting(Gait gait, double time)
    {
        // A bite draws back with open jaws, strikes, snaps and shakes.
        var (draw, strike) = (Swell(gait.Bite, 0.18f, 0.18f, 0.4f), Swell(gait.Bite, 0.42f, 0.55f, 1));
        strike -= draw * 0.7f;
        var (roar, rush, brace) = (Swell(gait.Roar, 0.16f, 0.65f, 1), Swell(gait.Rush, 0.12f, 0.75f, 1), Swell(gait.Brace, 0.2f, 0.5f, 1));
        // The dying throw up their heads before they go down.
        var cry = gait.Death > 0 ? Swell(1 - gait.Death, 0.2f, 0.3f, 0.7f) : 0;
        Lunge = (strike * 0.26f) - (gait.Recoil * 0.10f);
        Crouch = (strike * 0.06f) + (rush * 0.06f) + (brace * 0.16f);
        Rear = (roar * 0.17f) + (cry * 0.16f) + (gait.Recoil * 0.05f) - (strike * 0.09f) - (rush * 0.07f);
        Neck = (roar * 0.36f) + (cry * 0.5f) + (draw * 0.2f) - (strike * 0.4f) - (rush * 0.42f) - (brace * 0.22f);
        Chin = (roar * 0.2f) + (cry * 0.25f) + (draw * 0.2f) + (strike * 0.3f) + (rush * 0.15f) - (gait.Flinch * 0.2f);
        Gape = (Swell(gait.Bite, 0.16f, 0.32f, 0.44f) * 0.75f) - (Swell(gait.Bite, 0.44f, 0.8f, 1) * 0.2f)
            + ((roar + cry) * 0.65f) + (gait.Flinch * 0.3f) + (gait.Recoil * 0.06f);
        Shake = (gait.Flinch * MathF.Sin(gait.Flinch * 9) * 0.16f)
            + ((float)Math.Sin(time * 26) * ((roar * 0.04f) + (MathF.Max(strike, 0) * 0.07f)));
        Spread = MathF.Min(1, roar + cry + (rush * 0.4f) + (gait.Flinch * 0.3f) + (gait.Recoil * 0.15f));
        var sweep = MathF.Abs(gait.Sweep);
        Sweep = MathF.Sign(gait.Sweep) * ((Swell(sweep, 0.45f, 0.5f, 1) * 1.5f) - (Swell(sweep, 0.14f, 0.14f, 0.4f) * 0.7f));
    }

    /// <summary>Forwards, in lengths of a leg.</summary>
    public float Lunge { get; }

    /// <summary>Down, in lengths of a leg.</summary>
    public float Crouch { get; }

    /// <summary>Lifts the chest; this and the following ones are radians.</summary>
    public float Rear { get; }

    public float Neck { get; }

    public float Chin { get; }

    public float Gape { get; }

    public float Shake { get; }

    /// <summary>Swings the tail around.</summary>
    public float Sweep { get; }

    /// <summary>From 0 to 1: opens arms and wings.</summary>
    public float Spread { get; }

    /// <summary>Rises, holds and falls while a number runs out from 1; the three moments are shares of that time.</summary>
    private static float Swell(float left, float risen, float held, float fallen) =>
        Ease((1 - left) / risen) * (1 - Ease((1 - left - held) / (fallen - held)));
}
