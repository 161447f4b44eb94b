using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>
/// How one weak spot of a tower looks: a block that burns as long as it has health. Values reach its renderer once a frame.
/// </summary>
public sealed class WeakSpotVisual
{
    private static readonly int LineColorId = NameId.Of("_LineColor");
    private static readonly int GridColorId = NameId.Of("_GridColor");
    private static readonly int LifeLevelId = NameId.Of("_LifeLevel");
    private static readonly int LifeAlphaId = NameId.Of("_LifeAlpha");
    private static readonly int LineSizeId = NameId.Of("_LineSize");
    private static readonly int PixelizationId = NameId.Of("_Pixelization");

    private readonly PropertySet _materialProps = new();
    private Vector4 _blockColor;
    private float _alpha;
    private float _level;
    private float _size;
    private float _pixelization;
    private bool _materialsChanged;
    private bool _isActive;
    private int _explosionFxId = -1;
    private int? _explosionFxParticleId;
    private IFxEngine? _fxEngine;
    private SceneObject? _tutorialEffect;

    public Renderer? Renderer;
    public Renderer? EffectGlow;

    /// <summary>Where it explodes.</summary>
    public Transform? ExplosionRoot;

    public void Initialize(IFxEngine fxEngine, int explosionFxId, SceneObject? tutorialPrefab, Transform tower)
    {
        (_fxEngine, _explosionFxId) = (fxEngine, explosionFxId);
        _tutorialEffect ??= tutorialPrefab?.Instantiate(Vector3.Zero, Quaternion.Identity, tower);
        SetTutorialActive(false);
    }

    public void SetBlockColor(Color color)
    {
        var value = color.ToVector();
        if (Vector4.DistanceSquared(value, _blockColor) < 1e-10f) return;
        _blockColor = value;
        _materialProps.SetColor(LineColorId, color);
        _materialProps.SetColor(GridColorId, color);
        _materialsChanged = true;
    }

    /// <summary>The share of its health.</summary>
    public void SetBlockLevel(float level) => Set(ref _level, level, LifeLevelId);

    public void SetBlockAlpha(float alpha) => Set(ref _alpha, alpha, LifeAlphaId);

    public void SetBlockSize(float size) => Set(ref _size, size, LineSizeId);

    /// <summary>From 0 near the camera to 1 far away.</summary>
    public void SetPixelization(float pixelization) => Set(ref _pixelization, pixelization, PixelizationId);

    public void ApplyMaterialProps()
    {
        if (!_materialsChanged) return;
        _materialsChanged = false;
        if (Renderer is not null) Renderer.PropertyBlock = _materialProps;
    }

    public void SetGlowProperties(PropertySet block)
    {
        if (EffectGlow is not null) EffectGlow.PropertyBlock = block;
    }

    public void Activate() => SetActive(true);

    public void SetActive(bool isActive)
    {
        if (_isActive == isActive) return;
        _isActive = isActive;
        if (Renderer is not null) Renderer.SceneObject.Active = isActive;
        if (EffectGlow is not null) EffectGlow.SceneObject.Active = isActive;
    }

    /// <summary>The tower was lost.</summary>
    public void Deactivate()
    {
        if (_explosionFxParticleId is { } handle and >= 0) _fxEngine?.KillEffect(handle);
        _explosionFxParticleId = null;
        SetTutorialActive(false);
        SetActive(false);
    }

    /// <summary>It was shot to pieces: explodes once.</summary>
    public void Kill()
    {
        if (_isActive && _explosionFxParticleId is null && _explosionFxId >= 0 && _fxEngine is not null && ExplosionRoot is not null)
        {
            _explosionFxParticleId = _fxEngine.SpawnEffect(
                _explosionFxId, ExplosionRoot.Position, Rotations.ToEuler(ExplosionRoot.Rotation));
        }
        SetTutorialActive(false);
        SetActive(false);
    }

    public void SetTutorialActive(bool isActive)
    {
        if (_tutorialEffect is null) return;
        if (isActive && !_tutorialEffect.Active && Renderer is { Transform: var block })
            _tutorialEffect.Transform.SetPositionAndRotation(block.Position, block.Rotation);
        _tutorialEffect.Active = isActive && Renderer is not null;
    }

    private void Set(ref float known, float value, int id)
    {
        if (MathF.Abs(known - value) < float.Epsilon) return;
        known = value;
        _materialProps.SetFloat(id, value);
        _materialsChanged = true;
    }
}
