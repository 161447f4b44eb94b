namespace Workshop;

/// <summary>A sound as its tones together.</summary>
public sealed record SoundPlan
{
    public Tone[] Tones { get; init; } = [];

    /// <summary>The highest peak, from 0 to 1.</summary>
    public float Loudness { get; init; } = 0.9f;

    /// <summary>Rounds the peaks off, so that the body is louder beside them: 1 gently, 4 like a microphone too near a gun.</summary>
    public float Drive { get; init; }

    /// <summary>Takes of it that differ a little, so that it doesn't tire.</summary>
    public int Takes { get; init; } = 1;

    /// <summary>Plays for so many seconds, and its end runs into its beginning. Each pitch must fit in a whole number of times.</summary>
    public float Loop { get; init; }

    /// <summary>Seconds and share of one echo off the cliffs.</summary>
    public Vector2 Echo { get; init; }
}
