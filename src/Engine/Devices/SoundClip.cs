using System.Buffers.Binary;

namespace Engine;

/// <summary>A recording as its file holds it; whoever plays it decodes it.</summary>
public sealed class SoundClip : Asset
{
    private const int HeaderSize = 44;

    /// <param name="data">The file.</param>
    /// <param name="ending">With its dot, such as ".wav" or ".ogg".</param>
    public SoundClip(byte[] data, string ending) => (Data, Ending) = (data, ending);

    public byte[] Data { get; }

    public string Ending { get; }

    /// <summary>One channel of samples from -1 to 1, for sounds that code makes.</summary>
    public static SoundClip FromSamples(ReadOnlySpan<float> samples, int samplesPerSecond)
    {
        var data = new byte[HeaderSize + (samples.Length * 2)];
        "RIFF"u8.CopyTo(data);
        Write(4, data.Length - 8);
        "WAVEfmt "u8.CopyTo(data.AsSpan(8));
        Write(16, 16);
        // Plain numbers in one channel, two bytes each.
        Write(20, 1 | (1 << 16));
        Write(24, samplesPerSecond);
        Write(28, samplesPerSecond * 2);
        Write(32, 2 | (16 << 16));
        "data"u8.CopyTo(data.AsSpan(36));
        Write(40, samples.Length * 2);
        for (var index = 0; index < samples.Length; index++)
            BinaryPrimitives.WriteInt16LittleEndian(data.AsSpan(HeaderSize + (index * 2)), (short)(Math.Clamp(samples[index], -1, 1) * short.MaxValue));
        return new SoundClip(data, ".wav");

        void Write(int at, int value) => BinaryPrimitives.WriteInt32LittleEndian(data.AsSpan(at), value);
    }
}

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

    /// <summary>Distance at which a placed sound has faded away.</summary>
    public float Reach = 60;

    /// <summary>The mixer group; empty for music or sound, by the path.</summary>
    public string Group = "";
}

/// <summary>One voice of an event: any of its clips, heard in some states of the event's parameter.</summary>
public sealed class SoundLayer
{
    public List<SoundClip> Clips = [];

    public float Volume = 1;

    /// <summary>Values of the event's parameter; empty for all.</summary>
    public int[] States = [];
}
