using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>One flare on the lava, with its light.</summary>
public sealed class LavaFluidView : Component
{
    private static readonly int AnimationTimeId = NameId.Of("_AnimationTime");
    private static readonly int AlphaId = NameId.Of("_Alpha");
    private static readonly int RadiusId = NameId.Of("_FluidsRadius");
    private static readonly int CenterId = NameId.Of("_Center");

    private readonly PropertySet _matBlock = new();

    [Authored]
    private float _flareLightRadiusMultiplicator = 7;

    [Authored]
    private float _flareLightIntencityMultiplicator = 20;

    [Authored]
    private Renderer? _fluidFlareView = null;

    [Authored]
    private Light? _fluidLight = null;

    public void SetFlareBornTimeRadius(float time, float radius)
    {
        _matBlock.Clear();
        _matBlock.SetFloat(AnimationTimeId, time);
        _matBlock.SetFloat(RadiusId, radius);
        _matBlock.SetFloat(AlphaId, 0);
        _matBlock.SetVector(CenterId, new Vector4(Transform.Position, 0));
        if (_fluidFlareView is not null) _fluidFlareView.PropertyBlock = _matBlock;
        if (_fluidLight is not null) _fluidLight.Range = _flareLightRadiusMultiplicator * radius;
    }

    public void SetFlareAlpha(float alpha)
    {
        _matBlock.SetFloat(AlphaId, alpha);
        if (_fluidFlareView is not null) _fluidFlareView.PropertyBlock = _matBlock;
        if (_fluidLight is not null) _fluidLight.Intensity = _flareLightIntencityMultiplicator * alpha;
    }
}
