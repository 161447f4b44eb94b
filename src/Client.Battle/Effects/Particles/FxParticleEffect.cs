using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>
/// All instances of one kind of effect. Its particle systems are the ones on its children. A particle carries the slot of its instance and
/// the slot's version in its seed, so that nothing else has to remember which particle belongs to whom.
/// </summary>
public sealed class FxParticleEffect : Component
{
    internal const int ParticleIdMask = 4095;
    internal const int ParticleVersionShift = 12;
    internal const int ParticleVersionMask = 4095;
    internal const int ParticleRandomShift = 24;

    private const int None = -1;
    private const float ShortestLife = 0.001f;

    private FxEngine _engine = null!;
    private List<FxParticleSystem> _particleSystems = [];
    private FxParticleData[] _particleData = [];
    private (int Instance, Transform Transform)[] _transformLinks = [];
    private Matrix4x4[] _transformCache = [];
    private int _numAlive;
    private int _numLinks;
    private bool _particlesDirty;

    [Authored]
    private int _maxCount = 1000;

    [Authored]
    private bool _frustumCulling = false;

    /// <summary>Nobody sees it from farther away; 0 for no limit.</summary>
    [Authored]
    private float _distanceCulling = 0;

    /// <summary>Seconds that an instance goes on after it was killed.</summary>
    [Authored]
    private float _killTimeout = 0;

    /// <summary>Instances may follow an object.</summary>
    [Authored]
    private bool _canAttach = false;

    /// <summary>The event that sounds where an instance begins.</summary>
    [Authored, Names(Named.Sound)]
    private string _emitSound = "";

    /// <summary>Its place in the engine's list, which the engine writes; -1 for a template that is in none.</summary>
    public int EffectId { get; internal set; } = None;

    public float LifeTime { get; private set; }

    public void Initialize(FxEngine engine)
    {
        _engine = engine;
        _maxCount = Math.Clamp(_maxCount, 1, ParticleIdMask + 1);
        _particleData = new FxParticleData[_maxCount];
        if (_canAttach) (_transformLinks, _transformCache) = (new (int, Transform)[_maxCount], new Matrix4x4[_maxCount]);
        // Templates name the driver only where they set something on it.
        _particleSystems = SceneObject.GetComponentsInChildren<ParticleSystem>(true)
            .ConvertAll(static layer => layer.GetComponent<FxParticleSystem>() ?? layer.AddComponent<FxParticleSystem>());
        foreach (var system in _particleSystems)
        {
            system.Initialize(engine, _maxCount);
            LifeTime = MathF.Max(LifeTime, system.LifeTime);
        }
    }

    /// <summary>Answers the slot, or -1 where nobody would see it or all slots are taken.</summary>
    public int Spawn(Vector3 position, Vector3? rotation, Vector3 velocity, float maxDistance)
    {
        var distanceSq = _engine.FrustumCulling.DistanceToPointSq(position);
        if (_distanceCulling > 0 && distanceSq > _distanceCulling * _distanceCulling) return None;
        if (_emitSound.Length > 0) _engine.SoundManager.EmitSound(_emitSound, position, distanceSq);
        if (_frustumCulling && _engine.FrustumCulling.CullPoint(position)) return None;
        var slot = 0;
        while (slot < _maxCount && _particleData[slot].LifeTime > 0) slot++;
        if (slot == _maxCount) return None;
        _numAlive = Math.Max(_numAlive, slot + 1);
        ref var data = ref _particleData[slot];
        if (data.TransformLink > 0) RemoveLinkByIndex(data.TransformLink - 1);
        (data.Position, data.Velocity, data.LifeTime) = (position, velocity, LifeTime);
        data.Version++;
        var uid = (uint)slot | (data.Version << ParticleVersionShift);
        foreach (var system in _particleSystems)
        {
            if (system.QualityLevel <= _engine.QualityLevel) system.Emit(uid, position, velocity, rotation, maxDistance);
        }

        return slot;
    }

    public void SetTransform(int slot, Vector3 position, Vector3 velocity)
    {
        (_particleData[slot].Position, _particleData[slot].Velocity) = (position, velocity);
        _particlesDirty = true;
    }

    public bool LinkTransform(int slot, Transform transform)
    {
        if (!_canAttach || _numLinks == _maxCount) return false;
        if (_particleData[slot].TransformLink > 0) RemoveLinkByIndex(_particleData[slot].TransformLink - 1);
        _transformCache[_numLinks] = transform.LocalToWorld;
        _transformLinks[_numLinks++] = (slot, transform);
        _particleData[slot].TransformLink = _numLinks;
        _particleData[slot].Transform = Matrix4x4.Identity;
        return true;
    }

    public void Kill(int slot)
    {
        ref var life = ref _particleData[slot].LifeTime;
        if (life <= 0) return;
        life = life < ShortestLife ? ShortestLife : MathF.Min(life, _killTimeout);
        _particlesDirty = true;
    }

    public void UpdateSystems(float seconds)
    {
        UpdateLifeTime(seconds);
        UpdateTransformLinks();
        if (!_particlesDirty) return;
        foreach (var system in _particleSystems) system.SetParticles(_particleData);
        _particlesDirty = false;
    }

    private void UpdateLifeTime(float seconds)
    {
        var alive = 0;
        for (var slot = 0; slot < _numAlive; slot++)
        {
            ref var data = ref _particleData[slot];
            if (data.LifeTime < 0) continue;
            alive = slot + 1;
            data.LifeTime -= seconds;
            if (data.LifeTime < 0 && data.TransformLink > 0) RemoveLinkByIndex(data.TransformLink - 1);
        }

        _numAlive = alive;
    }

    private void UpdateTransformLinks()
    {
        for (var index = 0; index < _numLinks;)
        {
            var (slot, transform) = _transformLinks[index];
            if (transform.IsDestroyed)
            {
                RemoveLinkByIndex(index);
                continue;
            }

            ref readonly var now = ref transform.LocalToWorld;
            _particleData[slot].Transform = Matrix4x4.Invert(_transformCache[index], out var back) ? back * now : Matrix4x4.Identity;
            _transformCache[index++] = now;
            _particlesDirty = true;
        }
    }

    /// <summary>The last link takes its place.</summary>
    private void RemoveLinkByIndex(int index)
    {
        _particleData[_transformLinks[index].Instance].TransformLink = 0;
        _numLinks--;
        if (index < _numLinks)
        {
            (_transformLinks[index], _transformCache[index]) = (_transformLinks[_numLinks], _transformCache[_numLinks]);
            _particleData[_transformLinks[index].Instance].TransformLink = index + 1;
        }

        _transformLinks[_numLinks] = default;
    }
}

/// <summary>One slot of an effect.</summary>
public struct FxParticleData
{
    public Vector3 Position;
    public Vector3 Velocity;

    /// <summary>Seconds left. A slot is free at 0 and below.</summary>
    public float LifeTime;

    /// <summary>Grows with each instance.</summary>
    public uint Version;

    /// <summary>One more than the place of its link; 0 for none.</summary>
    public int TransformLink;

    /// <summary>How the object that it follows moved since the last update.</summary>
    public Matrix4x4 Transform;
}
