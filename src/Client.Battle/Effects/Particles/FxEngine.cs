using System.Numerics;
using Client.Effects;
using Engine;

namespace Client.Battle;

/// <summary>
/// Shows hits, explosions, flashes and tracers: one object for each kind of effect, which all its instances share. It is made once for a
/// client; whoever shows a battle updates it each frame.
/// </summary>
public sealed class FxEngine : Component, IFxEngine
{
    /// <summary>The content's template.</summary>
    public const string FileName = "fxengine.prefab";

    private const int None = -1;
    private const int MaxLateTransforms = 100;
    private const int InstanceIdShift = 8;
    private const int SystemIdMask = (1 << InstanceIdShift) - 1;

    private readonly LateTransform[] _lateTransforms = new LateTransform[MaxLateTransforms];
    private int _lateTransformCount;
    private FxParticleEffect[] _systems = [];

    /// <summary>The place in this list is the effect's id.</summary>
    [Authored]
    private FxParticleEffect[] _effects = [];

    public FxQualityLevel QualityLevel { get; private set; } = FxQualityLevel.High;

    public FxFrustumCulling FrustumCulling { get; private set; } = null!;

    public FxSoundManager SoundManager { get; private set; } = null!;

    /// <summary>The template of an effect, by its id.</summary>
    public FxParticleEffect this[int fx] => _effects[fx];

    /// <summary>Call once, before anything else.</summary>
    public void Initialize(Camera mainCamera)
    {
        if (_effects.Length > SystemIdMask + 1)
            throw new ContentException([new ContentProblem(FileName, 0, Name, "_effects", $"holds more than {SystemIdMask + 1} effects")]);
        FrustumCulling = new FxFrustumCulling(mainCamera);
        SoundManager = new FxSoundManager(Runtime);
        for (var fx = 0; fx < _effects.Length; fx++) _effects[fx].EffectId = fx;
        _systems = Array.ConvertAll(_effects, CreateSystem);
    }

    public void SetQualityLevel(FxQualityLevel level) => QualityLevel = level;

    public int SpawnEffect(int fx, Vector3 position, Vector3 rotation) =>
        HandleOf(fx, _systems[fx].Spawn(position, rotation, Vector3.Zero, 0));

    /// <param name="fx">The effect's id.</param>
    /// <param name="position">The muzzle.</param>
    /// <param name="direction">Of the flight.</param>
    /// <param name="distance">After which it ends; 0 for one that somebody kills.</param>
    public int SpawnBullet(int fx, Vector3 position, Vector3 direction, float distance) =>
        HandleOf(fx, _systems[fx].Spawn(position, null, direction, distance));

    public void SetTransform(int handle, Vector3 position, Vector3 velocity) =>
        _systems[handle & SystemIdMask].SetTransform(handle >> InstanceIdShift, position, velocity);

    /// <summary>Forget the handle then: another instance gets it.</summary>
    public void KillEffect(int handle) => _systems[handle & SystemIdMask].Kill(handle >> InstanceIdShift);

    /// <summary>Lets an effect follow an object. False where it can't.</summary>
    public bool LinkTransform(int handle, Transform transform) =>
        _systems[handle & SystemIdMask].LinkTransform(handle >> InstanceIdShift, transform);

    /// <summary>Moves an effect to its end once this frame's particles have flown. False where too many wait already.</summary>
    public bool TransformAndKill(int handle, Vector3 position, Vector3 velocity)
    {
        if (_lateTransformCount == MaxLateTransforms) return false;
        _lateTransforms[_lateTransformCount++] = new LateTransform(handle, position, velocity);
        return true;
    }

    /// <summary>Once a frame, after everybody has spawned.</summary>
    public void UpdateEffects()
    {
        FrustumCulling.Update();
        foreach (var system in _systems) system.UpdateSystems(Clock.DeltaTime);
        foreach (var (handle, position, velocity) in _lateTransforms.AsSpan(0, _lateTransformCount))
        {
            SetTransform(handle, position, velocity);
            KillEffect(handle);
        }

        _lateTransformCount = 0;
        SoundManager.PlayDeferred();
    }

    private static int HandleOf(int fx, int slot) => slot < 0 ? None : fx | (slot << InstanceIdShift);

    private FxParticleEffect CreateSystem(FxParticleEffect template)
    {
        var system = template.SceneObject.Instantiate(Transform).GetComponent<FxParticleEffect>()!;
        system.Initialize(this);
        return system;
    }

    private readonly record struct LateTransform(int Handle, Vector3 Position, Vector3 Velocity);
}
