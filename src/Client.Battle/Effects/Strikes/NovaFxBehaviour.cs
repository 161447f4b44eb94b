using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>An outburst as large as the ability reaches, and as long as the effect lives.</summary>
public sealed class NovaFxBehaviour : AbilityFxBehavior
{
    [Authored]
    private ParticleSystem[] _particleSystems = [];

    /// <summary>Metres that it shall fill.</summary>
    [Authored]
    private float _size = 10;

    /// <summary>Metres that the template fills.</summary>
    [Authored]
    private float _particleBounds = 10;

    [Authored]
    private bool _enableTimeScale = false;

    public override void Play()
    {
        var scale = new Vector3(_size / _particleBounds);
        if (ParticleSystem is not null) ParticleSystem.Transform.LocalScale = scale;
        foreach (var system in _particleSystems)
        {
            system.Transform.LocalScale = scale;
            if (!_enableTimeScale || ParticleSystem is null || DestroyDelayS <= 0) continue;
            system.Stop();
            system.SimulationSpeed = ParticleSystem.Duration / (float)DestroyDelayS;
            system.Play();
        }
    }
}
