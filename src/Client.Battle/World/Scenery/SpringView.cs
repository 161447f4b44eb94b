using Engine;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>Below a damage zone: a pool that boils, steams and shines as far as the zone has risen.</summary>
public sealed class SpringView : Component
{
    private static readonly int HeatId = NameId.Of("_Heat");

    private DamageZone? _zone;

    [Authored]
    private Renderer? _pool = null;

    [Authored]
    private ParticleSystem? _steam = null;

    /// <summary>Puffs a second, calm and boiling.</summary>
    [Authored]
    private FloatRange _steamRate = 0;

    /// <summary>Spouts only while it boils.</summary>
    [Authored]
    private ParticleSystem? _jet = null;

    [Authored]
    private float _jetRate = 0;

    [Authored]
    private Light? _glow = null;

    [Authored]
    private float _glowIntensity = 1;

    /// <summary>From 0, where it harms nobody, to 1.</summary>
    public float Heat => _zone?.Visual is { } level && _zone.FirstStateHeight != _zone.SecondStateHeight
        ? Math.Clamp((level.LocalPosition.Y - _zone.SecondStateHeight) / (_zone.FirstStateHeight - _zone.SecondStateHeight), 0, 1)
        : 1;

    protected override void OnStarted()
    {
        _zone = SceneObject.GetComponentInParent<DamageZone>();
        _steam?.Reserve(_steam.MaxParticles);
        _jet?.Reserve(_jet.MaxParticles);
    }

    protected override void OnUpdate()
    {
        var heat = Heat;
        _pool?.Material?.Properties.SetFloat(HeatId, heat);
        _steam?.RateOverTime = _steamRate.At(heat);
        _jet?.RateOverTime = _jetRate * heat * heat;
        _glow?.Intensity = _glowIntensity * heat;
    }
}
