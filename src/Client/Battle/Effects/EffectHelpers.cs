using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Lets the width of the line beside it change over time.</summary>
public sealed class LineRendererWidthAnim : Component
{
    private LineRenderer? _line;
    private float _time;

    /// <summary>The factor on the width, over seconds.</summary>
    [Authored]
    private Curve lw = Curve.Constant(1);

    protected override void OnEnabled() => _time = 0;

    protected override void OnStarted() => _line = GetComponent<LineRenderer>();

    protected override void OnUpdate()
    {
        _time += Clock.DeltaTime;
        if (_line is not null) _line.WidthFactor = lw.Evaluate(_time);
    }
}

/// <summary>Tells a material where its object is.</summary>
public sealed class EffectsPositionHelper : Component
{
    private static readonly int CenterId = NameId.Of("_Center");

    private Material? _material;

    /// <summary>The object never turns with its parent.</summary>
    [Authored]
    private bool identityOrientation = true;

    protected override void OnStarted() => _material = SceneObject.GetComponentInChildren<Renderer>()?.Material;

    protected override void OnUpdate()
    {
        _material?.Properties.SetVector(CenterId, new Vector4(Transform.Position, 0));
        if (identityOrientation) Transform.Rotation = Quaternion.Identity;
    }
}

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

/// <summary>Ends its object some seconds after the start.</summary>
public sealed class DelayedDestroy : Component
{
    [Authored]
    private float _delay = 0;

    protected override void OnStarted() => SceneObject.Destroy(_delay);
}
