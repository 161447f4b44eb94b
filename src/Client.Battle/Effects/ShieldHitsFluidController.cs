using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>The ripple where a shield was hit. Switch its object on for each hit; it switches itself off.</summary>
public sealed class ShieldHitsFluidController : Component
{
    private static readonly int AlphaId = NameId.Of("_Alpha");
    private static readonly int CenterId = NameId.Of("_Center");
    private static readonly int RadiusId = NameId.Of("_Radius");
    private static readonly int FrequencyId = NameId.Of("_FluidFrequency");
    private static readonly int SpeedId = NameId.Of("_ElectricShock_WAVE_Speed1");
    private static readonly int LineWidthId = NameId.Of("_ElectricShock_WAVE_Line_Width");
    private static readonly int ArcWidthId = NameId.Of("_ElectricShock_WAVE_Arc_Width");
    private static readonly int EdgeColorId = NameId.Of("_ElectricShock_WIRE_Edge_Color");
    private static readonly int LineColorId = NameId.Of("_ElectricShock_Electro_Line_Color");

    private readonly PropertySet _matBlock = new();
    private Vector3 _localSize;
    private float _destroyTimer;

    [Authored]
    private Material? _universalHitMaterial = null;

    [Authored]
    private float _effectRadius = 1;

    [Authored]
    private float _effectFrequency = 1;

    [Authored]
    private float _effectSpeed = 1;

    [Authored]
    private float _effectLightWidth = 1;

    [Authored]
    private float _effectArcWidth = 1;

    [Authored]
    private Color _effectLightColor = Color.White;

    [Authored]
    private Color _effectArcColor = Color.White;

    /// <summary>Over the share of its life, or over the scene's time where it lives for ever.</summary>
    [Authored]
    private Curve _alphaAnimation = Curve.Constant(1);

    /// <summary>Seconds; 0 for ever.</summary>
    [Authored]
    private float timeToDestroy = 1;

    [Authored]
    private Renderer? _effectObject = null;

    /// <summary>Each hit is larger or smaller by a factor in this range.</summary>
    [Authored]
    private FloatRange _randomLimits = 1;

    protected override void OnCreated()
    {
        _localSize = Transform.LocalScale;
        if (_effectObject is not null) _effectObject.SharedMaterial = _universalHitMaterial;
    }

    protected override void OnEnabled()
    {
        _destroyTimer = timeToDestroy;
        var size = _randomLimits.At(Runtime.Random.NextSingle());
        Transform.LocalScale = _localSize * size;
        _matBlock.SetFloat(RadiusId, _effectRadius * size);
        _matBlock.SetFloat(FrequencyId, _effectFrequency);
        _matBlock.SetFloat(SpeedId, _effectSpeed);
        _matBlock.SetFloat(LineWidthId, _effectLightWidth);
        _matBlock.SetFloat(ArcWidthId, _effectArcWidth);
        _matBlock.SetColor(EdgeColorId, _effectLightColor);
        _matBlock.SetColor(LineColorId, _effectArcColor);
        Push();
    }

    protected override void OnUpdate()
    {
        _destroyTimer -= Clock.DeltaTime;
        if (timeToDestroy > 0 && _destroyTimer <= 0)
        {
            SceneObject.Active = false;
            return;
        }

        _matBlock.SetFloat(
            AlphaId, _alphaAnimation.Evaluate(timeToDestroy > 0 ? 1 - (_destroyTimer / timeToDestroy) : (float)Clock.TimeSinceSceneLoad));
        Push();
    }

    private void Push()
    {
        _matBlock.SetVector(CenterId, new Vector4(Transform.Position, 0));
        if (_effectObject is not null) _effectObject.PropertyBlock = _matBlock;
    }
}
