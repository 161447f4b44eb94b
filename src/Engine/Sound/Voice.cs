using System.Numerics;

namespace Engine;

/// <summary>
/// One event while it sounds. The main thread starts it and steers it; the mixer's thread plays it and lets it go when it has ended.
/// What is steered is single numbers that the playing glides to, so neither ever waits for the other.
/// </summary>
internal sealed class Voice
{
    public const int MostLayers = 4;

    /// <summary>Seconds: as sudden as a sound can end without a click.</summary>
    public const float Cut = 0.008f;

    private const float LayerFadeSeconds = 1.5f;

    private readonly Playhead[] _layers = new Playhead[MostLayers];
    private volatile bool _isPlaying;
    private volatile float _fadeStep;
    private float _fade;

    public bool IsPlaying => _isPlaying;

    /// <summary>Plays and has not been told to end.</summary>
    public bool IsHeld => _isPlaying && _fadeStep == 0;

    public SoundEvent Sound { get; private set; } = null!;

    public SoundBus Bus { get; private set; }

    /// <summary>Who steers it; nobody for what was played once and forgotten.</summary>
    public SoundInstance? Owner { get; set; }

    public Vector3? Position { get; set; }

    public Hearing Hearing { get; set; }

    /// <summary>The value of the event's parameter.</summary>
    public int State { get; set; }

    /// <summary>How much it would be missed: what dies away counts less the older it is.</summary>
    public float Weight => Hearing.Gain * (Sound.Loops ? 1 : 1 - _layers[0].Share);

    public void Start(SoundEvent sound, Random random)
    {
        (Sound, Bus, _fade, _fadeStep) = (sound, sound.Bus, 1, 0);
        var pitch = 1 + (((random.NextSingle() * 2) - 1) * sound.PitchSpread);
        for (var index = 0; index < sound.Layers.Count; index++)
        {
            var layer = sound.Layers[index];
            _layers[index] = new Playhead(layer.Clips[random.Next(layer.Clips.Count)], pitch, sound.Loops) { Level = Wanted(layer) };
            // A loop begins in the middle of its wave and must swell; anything else begins with its attack.
            if (!sound.Loops) _layers[index].Gains = GainsOf(index);
        }

        _isPlaying = true;
    }

    public void Stop(float seconds) => _fadeStep = MathF.Max(_fadeStep, Mixer.BlockSeconds / MathF.Max(seconds, Cut));

    /// <summary>Adds the next block; on the mixer's thread.</summary>
    public void AddTo(Span<Vector4> bus)
    {
        _fade = MathF.Max(0, _fade - _fadeStep);
        var (smoothing, thinning) = (ShareOf(Hearing.Brightness), ShareOf(Hearing.Depth));
        var goesOn = false;
        for (var index = 0; index < Sound.Layers.Count; index++)
        {
            ref var layer = ref _layers[index];
            const float Step = Mixer.BlockSeconds / LayerFadeSeconds;
            layer.Level += Math.Clamp(Wanted(Sound.Layers[index]) - layer.Level, -Step, Step);
            goesOn |= layer.AddTo(bus, GainsOf(index), smoothing, thinning);
        }

        if (!goesOn || _fade == 0) _isPlaying = false;
    }

    /// <summary>By which a filter follows its input, for the hertz up to which it does.</summary>
    private static float ShareOf(float hertz) => 1 - MathF.Exp(-MathF.Tau * hertz / Mixer.Rate);

    private float Wanted(SoundLayer layer) => layer.States.Length == 0 || layer.States.AsSpan().Contains(State) ? 1 : 0;

    /// <summary>Left, right and echo; as loud on one side as in the middle.</summary>
    private Vector4 GainsOf(int index)
    {
        var (hearing, layer) = (Hearing, Sound.Layers[index]);
        var (right, left) = MathF.SinCos((Math.Clamp(hearing.Side + layer.Side, -1, 1) + 1) * MathF.PI / 4);
        var level = layer.Volume * _layers[index].Level * _fade * _fade;
        return new Vector4(left * hearing.Gain, right * hearing.Gain, hearing.Echo, 0) * level;
    }
}
