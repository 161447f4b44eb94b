using System.Numerics;
using Client.Creatures;
using Client.View;
using Engine;
using Tharn.Net.Gameplay;

namespace Client.Battle;

/// <summary>
/// On a tower: its upper part rises while it is captured and turns from then on, its weak spots burn in the colour of their owner and go
/// out as they lose health.
/// </summary>
public sealed class TowerVisualController : BaseRenderComponent
{
    private TowerCaptureState _captureState;
    private TowerColorState _colorState;
    private Camera? _battleCamera;
    private IFxEngine? _fxEngine;
    private PropertySet _glowMaterialProps = null!;
    private TowerRayBehaviour? _ray;
    private SceneObject? _tutorialEffect;
    private ModelInstance? _body;
    private Color _paint = SideColors.Paint(TowerColorState.Neutral);
    private float _rotateAnimationTime;
    private float _levelAnimationTime;
    private float _levelUpAnimationLastFrameTime;
    private float _alphaAnimationTime;
    private float _rotationSpeed;
    private float _capturedProgress;
    private bool _isInUpState;

    [Authored]
    private WeakSpotVisual[] _weakSpots = [];

    [Authored]
    private int _weakSpotExplosionId = -1;

    [Authored]
    private SceneObject? _rayPrefab = null;

    [Authored]
    private SceneObject? _tutorial = null;

    [Authored]
    private SceneObject? _weakSpotTutorial = null;

    [Authored]
    private Transform? _rayRoot = null;

    [Authored]
    private Transform? _towerUpPart;

    [Authored]
    private Transform? _downPosition = null;

    [Authored]
    private Transform? _upPosition = null;

    /// <summary>The progress of a capture at which the upper part begins to rise.</summary>
    [Authored]
    private float _upProgress = 0;

    [Authored]
    private Curve _upAnimation = Curve.Linear;

    /// <summary>Degrees a second, over the time since the tower went up.</summary>
    [Authored]
    private Curve _rotateAnimation = Curve.Constant(0);

    /// <summary>Degrees a second, over the time since it was lost.</summary>
    [Authored]
    private Curve _rotateSopAnimation = Curve.Constant(0);

    [Authored]
    private Curve _alphaAnimation = Curve.Constant(1);

    [Authored]
    private Curve _alphaDownAnimation = Curve.Constant(0);

    [Authored]
    private Curve _levelUpAnimation = Curve.Constant(1);

    [Authored]
    private float _weakSpotPixelSize = 100;

    [Authored]
    private Vector2 _alphaPulseLimits = new(0.8f, 1);

    [Authored]
    private Vector2 _pixelPulseLimits = new(0.8f, 1);

    [Authored]
    private float _pixelizationMaxCamDist = 40;

    public CaptureProjectorColors? Colors;

    public int WeakSpotCount => _weakSpots.Length;

    public void Initialize(Camera battleCamera, IFxEngine fxEngine)
    {
        (_battleCamera, _fxEngine) = (battleCamera, fxEngine);
        if (_downPosition is not null) _tutorialEffect?.Transform.Position = _downPosition.Position;
        foreach (var spot in _weakSpots) spot.Initialize(fxEngine, _weakSpotExplosionId, _weakSpotTutorial, Transform);
    }

    /// <summary>For towers that are put together in code: the part that rises, and the visible weak spots in their order.</summary>
    public void Assemble(ModelInstance body, Transform? upperPart, WeakSpotVisual[] weakSpots)
    {
        (_body, _towerUpPart, _weakSpots) = (body, upperPart, weakSpots);
        if (_fxEngine is null) return;
        foreach (var spot in _weakSpots) spot.Initialize(_fxEngine, _weakSpotExplosionId, _weakSpotTutorial, Transform);
    }

    public void UpdateState(TowerModel model)
    {
        _capturedProgress = model.CaptureProgress;
        _ray?.SetState(model.CaptureState, model.ColorState);
        UpdateColor(model.ColorState);
        UpdateCapture(model.CaptureState);
        UpdateWeakSpots(model.WeakSpots);
        _tutorialEffect?.Active = model.IsTutorialActive;
    }

    protected override void OnCreated()
    {
        _glowMaterialProps = new PropertySet();
        _levelUpAnimationLastFrameTime = _levelUpAnimation.LastTime;
        if (_rayPrefab is not null) _ray = _rayPrefab.Instantiate(_rayRoot ?? Transform).GetComponent<TowerRayBehaviour>();
        _tutorialEffect = _tutorial?.Instantiate(Transform);
        _tutorialEffect?.Active = false;
    }

    protected override void OnUpdate()
    {
        var seconds = Clock.DeltaTime;
        _alphaAnimationTime += seconds;
        if (_captureState == TowerCaptureState.Captured) UpdateActiveTower(seconds);
        else PulseWeakSpotsAlpha(_alphaDownAnimation.Evaluate(_alphaAnimationTime));
        UpdateTransformAnimation();
        UpdateRotationAnimation(seconds);
        PaintBody(seconds);
        var far = _battleCamera is null
            ? -1
            : MathF.Min(Vector3.Distance(_battleCamera.Transform.Position, Transform.Position),
                _pixelizationMaxCamDist) / _pixelizationMaxCamDist;
        foreach (var spot in _weakSpots)
        {
            if (far >= 0) spot.SetPixelization(far);
            spot.ApplyMaterialProps();
        }
    }

    /// <summary>The body takes on its owner's colour while he captures it, and loses it when he does.</summary>
    private void PaintBody(float seconds)
    {
        if (_body is null) return;
        var share = _captureState == TowerCaptureState.Captured ? 1 : _capturedProgress * 0.7f;
        var goal = Color.Lerp(SideColors.Paint(TowerColorState.Neutral), SideColors.Paint(_colorState), share);
        if (_paint == goal) return;
        _paint = Color.Lerp(_paint, goal, MathF.Min(1, seconds * 4));
        if (Vector4.DistanceSquared(_paint.ToVector(), goal.ToVector()) < 1e-5f) _paint = goal;
        _body.SetTeam(_paint);
    }

    private void UpdateActiveTower(float seconds)
    {
        PulseWeakSpotsAlpha(_alphaAnimation.Evaluate(_alphaAnimationTime));
        if (_levelAnimationTime > _levelUpAnimationLastFrameTime) return;
        _levelAnimationTime += seconds;
        var level = _levelUpAnimation.Evaluate(_levelAnimationTime);
        foreach (var spot in _weakSpots) spot.SetBlockLevel(level);
    }

    private void PulseWeakSpotsAlpha(float alpha)
    {
        var random = Runtime.Random;
        var strength = alpha * float.Lerp(_alphaPulseLimits.X, _alphaPulseLimits.Y, random.NextSingle());
        var size = _weakSpotPixelSize * float.Lerp(_pixelPulseLimits.X, _pixelPulseLimits.Y, random.NextSingle());
        foreach (var spot in _weakSpots)
        {
            spot.SetBlockAlpha(strength);
            spot.SetBlockSize(size);
        }
    }

    /// <summary>Once up, it stays up.</summary>
    private void UpdateTransformAnimation()
    {
        if (_isInUpState) return;
        if (_towerUpPart is not null && _downPosition is not null && _upPosition is not null)
        {
            var share = Math.Clamp(_capturedProgress - _upProgress, 0, 1) / MathF.Max(1 - _upProgress, 0.001f);
            _towerUpPart.Position = Vector3.Lerp(
                _downPosition.Position, _upPosition.Position, Math.Clamp(_upAnimation.Evaluate(share), 0, 1));
        }

        _isInUpState = _capturedProgress >= 1 || _captureState == TowerCaptureState.Captured;
    }

    private void UpdateRotationAnimation(float seconds)
    {
        if (_captureState == TowerCaptureState.Inactive)
        {
            _rotationSpeed = _rotateSopAnimation.Evaluate(_alphaAnimationTime);
        }
        else if (_isInUpState)
        {
            _rotateAnimationTime += seconds;
            _rotationSpeed = _rotateAnimation.Evaluate(_rotateAnimationTime);
        }

        if (_rotationSpeed > 0 && _towerUpPart is not null) _towerUpPart.LocalRotation *= Rotations.Yaw(_rotationSpeed * seconds);
    }

    private void UpdateColor(TowerColorState colorState)
    {
        if (_colorState == colorState) return;
        _colorState = colorState;
        if (colorState == TowerColorState.Neutral || Colors is null) return;
        var isAlly = colorState == TowerColorState.Ally;
        _glowMaterialProps.SetColor(Material.ColorId, isAlly ? Colors.GlowSpotAllyColor : Colors.GlowSpotEnemyColor);
        foreach (var spot in _weakSpots)
        {
            spot.SetBlockColor(isAlly ? Colors.WeakSpotAllyColor : Colors.WeakSpotEnemyColor);
            spot.SetGlowProperties(_glowMaterialProps);
        }
    }

    private void UpdateCapture(TowerCaptureState captureState)
    {
        if (_captureState == captureState) return;
        _captureState = captureState;
        if (captureState == TowerCaptureState.Inactive) _rotateAnimationTime = 0;
        foreach (var spot in _weakSpots)
        {
            if (captureState == TowerCaptureState.Inactive) spot.Deactivate();
            else spot.SetActive(true);
        }

        _alphaAnimationTime = _levelAnimationTime = 0;
    }

    private void UpdateWeakSpots(TowerWeakSpotModel[] models)
    {
        for (var index = 0; index < Math.Min(models.Length, _weakSpots.Length); index++)
        {
            var (model, spot) = (models[index], _weakSpots[index]);
            if (!model.IsAlive)
            {
                spot.Kill();
                continue;
            }

            if (model.MaxHealth > 0) spot.SetBlockLevel(model.CurrentHealth / model.MaxHealth);
            spot.SetTutorialActive(model.IsTutorialActive);
        }
    }
}
