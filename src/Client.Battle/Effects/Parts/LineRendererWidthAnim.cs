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
