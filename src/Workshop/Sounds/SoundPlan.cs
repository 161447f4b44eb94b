using System.Numerics;

namespace Workshop;

public enum Wave
{
    Sine,
    Triangle,
    Saw,
    Square,
    Noise,
}

/// <summary>One voice of a sound: a wave whose pitch and brightness slide from one value to another while it dies away.</summary>
public sealed record Tone
{
    public Wave Wave { get; init; }

    /// <summary>Hertz at the start and at the end. For noise only the filters matter.</summary>
    public Vector2 Pitch { get; init; } = new(440, 440);

    public float Seconds { get; init; } = 0.3f;

    public float Gain { get; init; } = 1;

    public float Attack { get; init; } = 0.002f;

    /// <summary>How fast it dies: 0 stays even, 5 is a drum, 12 a click.</summary>
    public float Decay { get; init; } = 5;

    /// <summary>Seconds before it begins.</summary>
    public float Delay { get; init; }

    /// <summary>Nothing above passes: hertz at the start and at the end.</summary>
    public Vector2 Below { get; init; } = new(16000, 16000);

    /// <summary>Nothing under it passes.</summary>
    public float Above { get; init; } = 20;

    /// <summary>Presses the wave against its limits, for weight and grit.</summary>
    public float Drive { get; init; }

    /// <summary>Times a second and share by which its loudness swings.</summary>
    public Vector2 Swing { get; init; }

    /// <summary>Times a second and share by which its pitch swings.</summary>
    public Vector2 Vibrato { get; init; }
}

/// <summary>A sound as its tones together.</summary>
public sealed record SoundPlan
{
    public Tone[] Tones { get; init; } = [];

    /// <summary>The highest peak, from 0 to 1.</summary>
    public float Loudness { get; init; } = 0.8f;

    /// <summary>Takes of it that differ a little, so that it doesn't tire.</summary>
    public int Takes { get; init; } = 1;

    /// <summary>Its end runs into its beginning.</summary>
    public bool Loops { get; init; }

    /// <summary>Seconds and share of one echo off the cliffs.</summary>
    public Vector2 Echo { get; init; }
}

/// <summary>A piece of music: bars of sixteen steps over chords, in layers that the game fades in and out.</summary>
public sealed record MusicPlan
{
    /// <summary>Beats a minute, four steps each.</summary>
    public float Tempo { get; init; } = 100;

    /// <summary>The key note in hertz.</summary>
    public float Root { get; init; } = 110;

    /// <summary>One for each bar: semitones over the key note.</summary>
    public int[][] Chords { get; init; } = [];

    public Dictionary<string, Tone> Instruments { get; init; } = [];

    /// <summary>Each becomes a file of its own.</summary>
    public Dictionary<string, MusicPart[]> Layers { get; init; } = [];
}

/// <summary>What one instrument plays.</summary>
public sealed record MusicPart
{
    public required string Instrument { get; init; }

    /// <summary>
    /// One sign for each step, repeated to the end: a dot rests, 0 to 9 play that note of the chord (going on in the next octave), and x
    /// plays the whole chord.
    /// </summary>
    public required string Steps { get; init; }

    public int Octave { get; init; }

    public float Gain { get; init; } = 1;
}
