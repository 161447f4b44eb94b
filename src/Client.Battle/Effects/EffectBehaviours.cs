using System.Numerics;
using Engine;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>The particles of an ability's stage.</summary>
public class AbilityFxBehavior : WornFxBehavior
{
    public ParticleSystem? ParticleSystem;

    /// <summary>Plays out by itself: its owner gives it back right after the start.</summary>
    public bool PlayAndDestroy;

    /// <summary>Its owner stops it before giving it back, when the stage ends.</summary>
    public bool CallStop;

    public virtual void Init(GameState gameState, ITharnWorld world)
    {
    }

    public virtual void Play() => ParticleSystem?.Play();

    public virtual void Stop() => ParticleSystem?.Stop();
}

/// <summary>The particles of a status effect, at a bone of the creature.</summary>
public class EffectFxBehavior : WornFxBehavior
{
    [Authored]
    private ParticleSystem? _particleSystem = null;

    public void Play() => _particleSystem?.Play();

    public void Stop() => _particleSystem?.Stop();

    /// <inheritdoc cref="WornFxBehavior.PutOn"/>
    public void Spawn(IFxSpawnPlace spawnPlace, string boneName)
    {
        SceneObject.Active = true;
        PutOn(spawnPlace, boneName);
        Play();
    }
}

/// <summary>The fire at a weapon's muzzle: once for each shot, or on and on while shots keep coming.</summary>
public sealed class ShotFxBehavior : TimedDisposeFxBehavior
{
    private double _timeToPause;
    private bool _isPlaying;
    private ShotAudio? _shotAudio;

    public ParticleSystem? ParticleSystem;

    /// <summary>Every shot starts the effect anew.</summary>
    public bool BurstMode;

    /// <summary>Seconds for which a lasting effect goes on after the last shot.</summary>
    public float AfterClickDuration = 2;
    [Names(Named.Sound)] public string BurstSound = "";
    public float BurstSoundCooldown = 0.2f;
    [Names(Named.Sound)] public string OneShotSound = "";

    /// <summary>
    /// The effect engine's number of the <see cref="FxParticleEffect"/> beside it; -1 where the object itself is the effect.
    /// </summary>
    public int Fx => FxIds.Of(this);

    public void Play()
    {
        // Nobody sees or hears the fire of who hides.
        if (ParticleSystem is null || !SceneObject.ActiveInHierarchy) return;
        if (BurstMode || !_isPlaying)
        {
            // One that still emits would not begin anew.
            ParticleSystem.Stop();
            ParticleSystem.Play();
            _shotAudio?.PlayAudio();
            _isPlaying = !BurstMode;
        }

        _timeToPause = Clock.Time + AfterClickDuration;
    }

    public void Stop()
    {
        _isPlaying = false;
        ParticleSystem?.Stop();
        _shotAudio?.StopAudio();
    }

    protected override void OnCreated() => _shotAudio = GetComponent<ShotAudio>();

    /// <summary>The next shot that is seen lights it again.</summary>
    protected override void OnDisabled()
    {
        if (_isPlaying) Stop();
    }

    protected override void OnUpdate()
    {
        AnrProfiler.Sample("fx_shot_enter");
        if (_isPlaying && Clock.Time > _timeToPause) Stop();
        AnrProfiler.Sample("fx_shot_exit");
    }
}

/// <summary>Lets a creature's weapons glow with their charge, and shows when it is full.</summary>
public sealed class ChargeFxBehaviour : FxBehavior
{
    private static readonly int EmissionColorId = NameId.Of("_EmissionColor");

    private SkinnedMeshRenderer? _bakedWeapons;
    private FloatInterpolator? _chargeInterpolator;
    private bool _fullChargeActivated;

    public string BoneName = "";

    [Authored]
    private int _maxCharge = 10;

    [Authored]
    private SceneObject? _fullChargeFx = null;

    /// <summary>Grows with the charge.</summary>
    [Authored]
    private Transform? _glow = null;

    [Authored]
    private Gradient _chargeColor = Gradient.Constant(Color.White);

    [Authored]
    private float _chargeColorScale = 1;

    /// <summary>The share of the way that the glow covers in a second.</summary>
    [Authored]
    private float _chargeInterpolationTime = 0.3f;
    [Names(Named.Sound)] public string FullChargeSound = "";

    public void Init(TharnBody body)
    {
        _bakedWeapons = body.Materials?.BakedWeapons;
        _chargeInterpolator?.Reset();
        _fullChargeActivated = false;
        if (_fullChargeFx is not null) _fullChargeFx.Active = false;
    }

    /// <summary>Every frame.</summary>
    public void SetCharge(int charge)
    {
        var shown = _chargeInterpolator!;
        shown.Update((float)charge / _maxCharge, Clock.DeltaTime);
        _glow?.LocalScale = new Vector3(MathF.Max(shown.CurrentValue, 0.01f));
        if (_bakedWeapons.IsAlive() && _bakedWeapons.SharedMaterial is { } material)
        {
            if (shown.CurrentValue > 0)
            {
                material.EnableKeyword("_EMISSION");
                material.Properties.SetColor(EmissionColorId, _chargeColor.Evaluate(shown.CurrentValue) * _chargeColorScale);
            }
            else
            {
                material.DisableKeyword("_EMISSION");
            }
        }

        var isFull = charge == _maxCharge;
        if (isFull == _fullChargeActivated) return;
        _fullChargeActivated = isFull;
        if (_fullChargeFx is not null) _fullChargeFx.Active = isFull;
        if (isFull && FullChargeSound.Length > 0) Runtime.Sound.PlayOnce(FullChargeSound, Transform.Position);
    }

    protected override void OnCreated() => _chargeInterpolator = new FloatInterpolator(0, _chargeInterpolationTime);

    /// <summary>Runs after a value, slower the nearer it comes.</summary>
    public sealed class FloatInterpolator
    {
        private readonly float _initialValue;
        private readonly float _lerpSpeed;

        /// <param name="initialValue">Where it begins.</param>
        /// <param name="lerpSpeed">The share of the way that it covers in a second.</param>
        public FloatInterpolator(float initialValue, float lerpSpeed)
        {
            (_initialValue, _lerpSpeed) = (initialValue, lerpSpeed);
            CurrentValue = initialValue;
        }

        public float CurrentValue { get; private set; }

        public void Update(float newTarget, float seconds) =>
            CurrentValue += (newTarget - CurrentValue) * Math.Clamp(seconds * _lerpSpeed, 0, 1);

        public void Reset() => CurrentValue = _initialValue;
    }
}

/// <summary>The waves of a roar: they fill the cone that it reaches.</summary>
public sealed class ScreamFx : AbilityFxBehavior
{
    /// <summary>Of the cone, in degrees.</summary>
    [Authored]
    private float _angle = 60;

    [Authored]
    private ParticleSystem? _waves = null;

    public override void Init(GameState gameState, ITharnWorld world)
    {
        if (_waves is not null) _waves.StartSize = MathF.Tan(_angle / 2 * Vectors.RadiansPerDegree);
    }

    public override void Play()
    {
        base.Play();
        _waves?.Play();
    }

    public override void Stop()
    {
        base.Stop();
        _waves?.Stop();
    }

    protected override void OnUpdate()
    {
        AnrProfiler.Sample("fx_roar_enter");
        AnrProfiler.Sample("fx_roar_exit");
    }
}
