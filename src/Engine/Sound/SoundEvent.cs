namespace Engine;

/// <summary>What is heard when code names an event such as "event:/UI/ClickUnlock".</summary>
public sealed class SoundEvent : Asset
{
    public string Path = "";

    /// <summary>All sound together. A plain sound has one.</summary>
    public List<SoundLayer> Layers = [];

    public float Volume = 1;

    /// <summary>Each play is up to this share higher or lower, so that repeated sounds don't tire.</summary>
    public float PitchSpread;

    /// <summary>Plays until it is stopped.</summary>
    public bool Loops;

    /// <summary>Distance at which it has faded away; 0 for what has no place in the world, wherever its object is.</summary>
    public float Reach;

    /// <summary>The share of it that the surroundings throw back.</summary>
    public float Space;

    /// <summary>One more makes the faintest of them end.</summary>
    public int MostAtOnce = 4;

    /// <summary>Seconds in which it dies away when it is stopped.</summary>
    public float FadeSeconds = 0.25f;

    public SoundBus Bus =>
        Path.StartsWith("event:/Music", StringComparison.Ordinal) ? SoundBus.Music : Reach > 0 ? SoundBus.World : SoundBus.Cues;
}

/// <summary>One part of an event: any of its clips, heard in some states of the event's parameter.</summary>
public sealed class SoundLayer
{
    public List<SoundClip> Clips = [];

    public float Volume = 1;

    /// <summary>From -1 (left) to 1 (right).</summary>
    public float Side;

    /// <summary>Values of the event's parameter; empty for all.</summary>
    public int[] States = [];
}

/// <summary>Kinds of sounds by rank: each steps back while those before it are loud.</summary>
public enum SoundBus
{
    /// <summary>What the game tells the player: the interface, hits that landed, towers that fell.</summary>
    Cues,
    World,
    Music,
}
