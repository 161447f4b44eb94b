namespace Workshop;

/// <summary>A piece of music: bars of sixteen steps over chords, in layers that the game fades in and out.</summary>
public sealed record MusicPlan
{
    /// <summary>Beats a minute, four steps each.</summary>
    public float Tempo { get; init; } = 100;

    /// <summary>The key note in hertz.</summary>
    public float Root { get; init; } = 110;

    /// <summary>Semitones over the key note, within one octave.</summary>
    public int[] Scale { get; init; } = [0, 2, 3, 5, 7, 8, 10];

    /// <summary>One for each bar: semitones over the key note.</summary>
    public int[][] Chords { get; init; } = [];

    /// <summary>Each becomes a file of its own.</summary>
    public Dictionary<string, MusicPart[]> Layers { get; init; } = [];
}

/// <summary>What one instrument plays.</summary>
public sealed record MusicPart
{
    public required string Instrument { get; init; }

    /// <summary>
    /// One sign for each step, repeated to the part's end; spaces don't count. A dot rests, a dash holds the note before it, 0 to 9 play
    /// that note of the chord and a to n that note of the scale (both going on in the next octave), x plays the whole chord, and o strikes
    /// a drum softly that 0 strikes hard.
    /// </summary>
    public required string Steps { get; init; }

    /// <summary>Its first and its last bar, from 1; empty for all.</summary>
    public int[] Bars { get; init; } = [];

    public int Octave { get; init; }

    public float Gain { get; init; } = 1;
}
