namespace Workshop;

public enum Wave
{
    Sine,
    Triangle,
    Saw,
    Square,
    Noise,

    /// <summary>Single clicks at random, as many a second as the pitch says: fire, sparks, falling gravel.</summary>
    Crackle,
}

/// <summary>One voice of a sound: a wave whose pitch and brightness slide from one value to another while it dies away.</summary>
public sealed record Tone
{
    public Wave Wave { get; init; }

    /// <summary>
    /// Hertz at the start and at the end; for noise only the filters matter. In an instrument that plays notes, pitch and filter
    /// count in multiples of the note.
    /// </summary>
    public Vector2 Pitch { get; init; } = new(440, 440);

    /// <summary>How much faster pitch and brightness slide at the start than at the end: 0 evenly, 6 as a struck skin does.</summary>
    public float Snap { get; init; }

    public float Seconds { get; init; } = 0.3f;

    public float Gain { get; init; } = 1;

    public float Attack { get; init; } = 0.001f;

    /// <summary>How fast it dies: 0 stays even, 5 is a drum, 12 a click.</summary>
    public float Decay { get; init; } = 5;

    /// <summary>Seconds before it begins.</summary>
    public float Delay { get; init; }

    /// <summary>Nothing above passes: hertz at the start and at the end.</summary>
    public Vector2 Below { get; init; } = new(14000, 14000);

    /// <summary>Lets the edge of <see cref="Below"/> ring, like a throat or a barrel: 1 colours, 10 whistles.</summary>
    public float Resonance { get; init; }

    /// <summary>Nothing under it passes.</summary>
    public float Above { get; init; } = 30;

    /// <summary>Presses the wave against its limits, for weight and grit.</summary>
    public float Drive { get; init; }

    /// <summary>A second wave bends the first: its multiple of the pitch, and how hard. Whole multiples give wood, others metal.</summary>
    public Vector2 Clang { get; init; }

    /// <summary>The share by which two more of the wave are out of tune, as a section of players is.</summary>
    public float Chorus { get; init; }

    /// <summary>The share by which its pitch wanders at random: a growl.</summary>
    public float Rough { get; init; }

    /// <summary>Times a second and share by which its loudness swings.</summary>
    public Vector2 Swing { get; init; }

    /// <summary>Times a second and share by which its pitch swings.</summary>
    public Vector2 Vibrato { get; init; }
}
