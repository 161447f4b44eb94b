using System.Numerics;

namespace Engine;

/// <summary>How a sound arrives at the player.</summary>
/// <param name="Gain">Of what comes straight.</param>
/// <param name="Side">From -1 (left) to 1 (right).</param>
/// <param name="Brightness">Hertz above which the air has swallowed it.</param>
/// <param name="Depth">Hertz below which it has thinned out: only what is near thumps, or a crowd would be one long rumble.</param>
/// <param name="Echo">Gain of what the surroundings throw back.</param>
internal readonly record struct Hearing(float Gain, float Side, float Brightness, float Depth, float Echo)
{
    /// <summary>The camera hangs this far behind the player's creature; nothing nearer is louder.</summary>
    public const float Near = 14;

    private const float Clear = 20000;
    private const float Dull = 900;

    /// <summary>Even near, so that nothing is left of a filter that was far a moment ago. No sound has anything there.</summary>
    private const float Deepest = 20;
    private const float Thin = 400;

    public static Hearing Everywhere(SoundEvent sound) => new(1, 0, Clear, 0, sound.Space);

    /// <param name="sound">One with a reach.</param>
    /// <param name="away">From the ear to the sound: x to the right, z ahead.</param>
    public static Hearing Of(SoundEvent sound, Vector3 away)
    {
        var distance = away.Length();
        var share = MathF.Min(distance / sound.Reach, 1);
        var (spread, left) = (Near / MathF.Max(distance, Near), 1 - (share * share));
        var direction = away / MathF.Max(distance, Near / 4);
        // Two loudspeakers can't tell behind from ahead; a duller sound can.
        var dullness = MathF.Min(1, ((1 - spread) * 0.75f) + (MathF.Max(0, -direction.Z) * 0.35f));
        // The echo thins out more slowly than the sound itself, which is most of what makes it seem far.
        var echo = sound.Space * MathF.Sqrt(spread) * left;
        return new Hearing(
            spread * left, direction.X * 0.8f, Clear * MathF.Pow(Dull / Clear, dullness), float.Lerp(Thin, Deepest, spread), echo);
    }

    public Hearing Times(float volume) => this with { Gain = Gain * volume, Echo = Echo * volume };
}
