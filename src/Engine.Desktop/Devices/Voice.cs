using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>One playing recording.</summary>
internal abstract unsafe class Voice : IDisposable
{
    public abstract bool IsPlaying { get; }

    public static Voice Create(SoundClip clip, bool loops) => loops ? new LoopingVoice(clip) : new ShortVoice(clip);

    public abstract void Start(float pitch);

    /// <param name="volume">From 0 to 1.</param>
    /// <param name="side">From -1 (left) to 1 (right).</param>
    public abstract void Update(float volume, float side);

    public abstract void Stop();

    public abstract void Dispose();

    /// <summary>The mixer counts from right to left.</summary>
    private static float Pan(float side) => 0.5f - (side * 0.5f);

    private sealed class ShortVoice : Voice
    {
        private readonly Sound _sound;

        public ShortVoice(SoundClip clip)
        {
            using var ending = clip.Ending.ToAnsiBuffer();
            fixed (byte* data = clip.Data)
            {
                var wave = Raylib.LoadWaveFromMemory(ending.AsPointer(), data, clip.Data.Length);
                _sound = Raylib.LoadSoundFromWave(wave);
                Raylib.UnloadWave(wave);
            }
        }

        public override bool IsPlaying => Raylib.IsSoundPlaying(_sound);

        public override void Start(float pitch)
        {
            Raylib.SetSoundPitch(_sound, pitch);
            Raylib.PlaySound(_sound);
        }

        public override void Update(float volume, float side)
        {
            Raylib.SetSoundVolume(_sound, volume);
            Raylib.SetSoundPan(_sound, Pan(side));
        }

        public override void Stop() => Raylib.StopSound(_sound);

        public override void Dispose() => Raylib.UnloadSound(_sound);
    }

    private sealed class LoopingVoice : Voice
    {
        private readonly Music _music;
        private readonly byte* _data;

        public LoopingVoice(SoundClip clip)
        {
            // The stream reads from this memory as long as it plays.
            _data = (byte*)NativeMemory.Alloc((nuint)clip.Data.Length);
            clip.Data.CopyTo(new Span<byte>(_data, clip.Data.Length));
            using var ending = clip.Ending.ToAnsiBuffer();
            _music = Raylib.LoadMusicStreamFromMemory(ending.AsPointer(), _data, clip.Data.Length);
            _music.Looping = true;
        }

        public override bool IsPlaying => Raylib.IsMusicStreamPlaying(_music);

        public override void Start(float pitch)
        {
            Raylib.SetMusicPitch(_music, pitch);
            Raylib.PlayMusicStream(_music);
        }

        public override void Update(float volume, float side)
        {
            Raylib.SetMusicVolume(_music, volume);
            Raylib.SetMusicPan(_music, Pan(side));
            Raylib.UpdateMusicStream(_music);
        }

        public override void Stop() => Raylib.StopMusicStream(_music);

        public override void Dispose()
        {
            Raylib.UnloadMusicStream(_music);
            NativeMemory.Free(_data);
        }
    }
}
