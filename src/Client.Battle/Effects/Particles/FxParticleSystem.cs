using System.Numerics;
using Client.Effects;
using Engine;

namespace Client.Battle;

/// <summary>
/// Beside a particle system below an <see cref="FxParticleEffect"/>: emits for the effect's instances and moves their particles.
/// </summary>
public sealed class FxParticleSystem : Component
{
    private ParticleSystem _particleSystem = null!;
    private FxEngine _engine = null!;
    private Particle[] _particles = [];
    private bool _burstMode;
    private double _lastTimeActive = -1;

    /// <summary>The lowest quality that shows it.</summary>
    [Authored]
    private FxQualityLevel _qualityLevel = FxQualityLevel.Low;

    [Authored]
    private bool _frustumCulling = false;

    [Authored]
    private float _distanceCulling = 0;

    /// <summary>Seconds without particles until it is switched off.</summary>
    [Authored]
    private float _sleepTimeout = 3;

    /// <summary>Seconds that particles outlive their instance.</summary>
    [Authored]
    private float _killTimeout = 0;

    /// <summary>Particles fly with their instance's velocity, times the scale.</summary>
    [Authored]
    private bool _velocityOriented = false;

    /// <summary>Particles fly by themselves and are not put where their instance is.</summary>
    [Authored]
    private bool _velocityDriven = false;

    [Authored]
    private float _velocityScale = 1;

    /// <summary>Particles follow the object that their instance is linked to.</summary>
    [Authored]
    private bool _supportsTransform = false;

    /// <summary>Added to the rotation of edges, in degrees.</summary>
    [Authored]
    private Vector3 _edgeShapeRotation = new(90, 0, 0);

    public FxQualityLevel QualityLevel => _qualityLevel;

    public float LifeTime { get; private set; }

    public void Initialize(FxEngine engine, int maxCount)
    {
        _engine = engine;
        _particleSystem = GetComponent<ParticleSystem>() ?? throw new InvalidOperationException($"\"{Name}\" has no particle system.");
        if (_particleSystem.Loops) throw new InvalidOperationException($"Loop mode enabled on {Name}.");
        (Transform.LocalPosition, Transform.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        SceneObject.Active = false;
        _particleSystem.Stop(false);
        (_particleSystem.MaxParticles, _particleSystem.PlaysOnStart, _particleSystem.UsesWorldSpace) = (maxCount, false, true);
        LifeTime = _particleSystem.StartLifetime.Max;
        var bursts = _particleSystem.Bursts;
        _burstMode = bursts.Count >= 2 || (bursts.Count == 1 && (bursts[0].Count.Min != bursts[0].Count.Max || bursts[0].Count.Max > 1));
        _particleSystem.Reserve(maxCount);
        _particles = new Particle[maxCount];
    }

    /// <param name="uid">The instance's slot and version.</param>
    /// <param name="position">In the world.</param>
    /// <param name="velocity">Of the instance.</param>
    /// <param name="rotation">Of the emitter, in degrees.</param>
    /// <param name="maxDistance">The particles' way, 0 for no limit.</param>
    public void Emit(uint uid, Vector3 position, Vector3 velocity, Vector3? rotation, float maxDistance)
    {
        if (_distanceCulling > 0 && _engine.FrustumCulling.DistanceToPointSq(position) > _distanceCulling * _distanceCulling) return;
        if (_frustumCulling && _engine.FrustumCulling.CullPoint(position)) return;
        if (_lastTimeActive < 0)
        {
            _lastTimeActive = Clock.TimeSinceSceneLoad;
            SceneObject.Active = true;
        }

        var emission = default(ParticleEmission);
        var shape = _particleSystem.Shape;
        if (shape.Enabled)
        {
            shape.Position = position;
            if (rotation is { } turned) shape.Rotation = shape.Kind == ParticleShapeKind.Edge ? turned + _edgeShapeRotation : turned;
        }
        else
        {
            emission.Position = position;
            if (_velocityOriented)
            {
                emission.Velocity = velocity * _velocityScale;
                var speed = emission.Velocity.Value.Length();
                if (maxDistance > 0 && speed > 0) emission.Lifetime = MathF.Min(_particleSystem.StartLifetime.Min, maxDistance / speed);
            }
        }

        var random = Runtime.Random;
        for (var count = _burstMode ? (int)_particleSystem.Bursts[0].Count.At(random.NextSingle()) : 1; count > 0; count--)
        {
            emission.Seed =
                (uid & ((1u << FxParticleEffect.ParticleRandomShift) - 1)) | ((uint)random.Next() << FxParticleEffect.ParticleRandomShift);
            _particleSystem.Emit(emission);
        }
    }

    /// <summary>Moves each particle as its instance moved, and ends those whose instance is gone.</summary>
    public void SetParticles(ReadOnlySpan<FxParticleData> instances)
    {
        var count = _particleSystem.ParticleCount;
        if (count == 0)
        {
            if (_lastTimeActive < 0 || Clock.TimeSinceSceneLoad - _lastTimeActive <= _sleepTimeout) return;
            SceneObject.Active = false;
            _lastTimeActive = -1;
            return;
        }

        _lastTimeActive = Clock.TimeSinceSceneLoad;
        // Bursts fly on their own.
        if (_burstMode && !_supportsTransform) return;
        var particles = _particles.AsSpan(0, _particleSystem.GetParticles(_particles));
        foreach (ref var particle in particles)
        {
            var slot = (int)(particle.Seed & FxParticleEffect.ParticleIdMask);
            if (slot < instances.Length) Drive(ref particle, instances[slot]);
        }

        _particleSystem.SetParticles(particles);
    }

    private void Drive(ref Particle particle, in FxParticleData instance)
    {
        var version = (particle.Seed >> FxParticleEffect.ParticleVersionShift) & FxParticleEffect.ParticleVersionMask;
        if (version != (instance.Version & FxParticleEffect.ParticleVersionMask))
        {
            particle.RemainingLifetime = 0;
        }
        else if (instance.LifeTime < 0)
        {
            // From now on it belongs to nobody.
            (particle.RemainingLifetime, particle.Seed) = (_velocityDriven ? TimeTo(instance.Position, particle) : _killTimeout,
                uint.MaxValue);
        }
        else if (_supportsTransform && instance.TransformLink > 0)
        {
            particle.Position = Vector3.Transform(particle.Position, instance.Transform);
            particle.Velocity = Vector3.TransformNormal(particle.Velocity, instance.Transform);
        }
        else
        {
            if (_velocityOriented) particle.Velocity = instance.Velocity * _velocityScale;
            if (!_velocityDriven) particle.Position = instance.Position;
        }
    }

    /// <summary>What flies by itself still flies to where its instance ended, but never beyond.</summary>
    private float TimeTo(Vector3 end, in Particle particle)
    {
        var speed = particle.Velocity.LengthSquared();
        return speed > 0 ? Math.Clamp(Vector3.Dot(end - particle.Position, particle.Velocity) / speed, 0, _killTimeout) : _killTimeout;
    }
}
