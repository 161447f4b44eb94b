using Engine;

namespace Client.Battle;

/// <summary>Fires the first sub-emitter of some particles again and again.</summary>
public sealed class FX_SubEmmiter_Activation : Component
{
    private float _timer;

    [Authored]
    private ParticleSystem? _particleSystem = null;

    /// <summary>Seconds. Nothing fires where it is not above 0.</summary>
    [Authored]
    private float m_Interval = 1;

    protected override void OnUpdate()
    {
        if (m_Interval <= 0) return;
        AnrProfiler.Sample("fx_act_enter");
        for (_timer += Clock.DeltaTime; _timer >= m_Interval; _timer -= m_Interval) _particleSystem?.TriggerSubEmitter(0);
        AnrProfiler.Sample("fx_act_exit");
    }
}
