using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A recording in one channel, played straight from the bytes of its WAV file.</summary>
public sealed class SoundClip : Asset
{
    private const int HeaderSize = 44;

    /// <summary>Plain numbers in one channel.</summary>
    private const int Format = 1 | (1 << 16);

    /// <summary>Two bytes, sixteen bits.</summary>
    private const int SampleSize = 2 | (16 << 16);

    /// <exception cref="InvalidDataException">It is not what <see cref="FromSamples"/> writes.</exception>
    public SoundClip(byte[] data)
    {
        if (data.Length < HeaderSize + sizeof(short) || Read(20) != Format || Read(32) != SampleSize
            || !data.AsSpan(36).StartsWith("data"u8))
        {
            throw new InvalidDataException("a sound must be a plain WAV file of 16 bits in one channel");
        }

        (Data, SamplesPerSecond) = (data, Read(24));

        int Read(int at) => BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(at));
    }

    public byte[] Data { get; }

    public int SamplesPerSecond { get; }

    public ReadOnlySpan<short> Samples => MemoryMarshal.Cast<byte, short>(Data.AsSpan(HeaderSize));

    /// <summary>One channel of samples from -1 to 1, for sounds that code makes.</summary>
    public static SoundClip FromSamples(ReadOnlySpan<float> samples, int samplesPerSecond)
    {
        var data = new byte[HeaderSize + (samples.Length * 2)];
        "RIFF"u8.CopyTo(data);
        Write(4, data.Length - 8);
        "WAVEfmt "u8.CopyTo(data.AsSpan(8));
        Write(16, 16);
        Write(20, Format);
        Write(24, samplesPerSecond);
        Write(28, samplesPerSecond * 2);
        Write(32, SampleSize);
        "data"u8.CopyTo(data.AsSpan(36));
        Write(40, samples.Length * 2);
        for (var index = 0; index < samples.Length; index++)
        {
            var sample = (short)(Math.Clamp(samples[index], -1, 1) * short.MaxValue);
            BinaryPrimitives.WriteInt16LittleEndian(data.AsSpan(HeaderSize + (index * 2)), sample);
        }

        return new SoundClip(data);

        void Write(int at, int value) => BinaryPrimitives.WriteInt32LittleEndian(data.AsSpan(at), value);
    }
}
