using System.Diagnostics;
using System.Globalization;
using Engine;

namespace Client.Tools;

/// <summary>Frames a second, as the mean of the last one. A click on it lets them run free.</summary>
public sealed class FpsCounter : CheatsGroup
{
    private const int FastRate = 120;

    private readonly Stopwatch _stopwatch = Stopwatch.StartNew();

    [Authored]
    private float _updateInterval = 1;

    [Authored]
    private Text _fpsText = null!;

    [Authored]
    private Button _button = null!;

    private int _frames;
    private int? _usualRate;

    public override void RegisterCheats()
    {
        _button.Clicked.AddListener(OnFpsClick);
        CheatsMenu.RegisterCheat(CheatsMenu.DefaultGroup, "FPS Counter", _ => SceneObject.Active = !SceneObject.Active);
    }

    public void OnFpsClick()
    {
        var clock = Runtime.Clock;
        if (_usualRate is { } rate) (clock.TargetRate, _usualRate) = (rate, null);
        else (_usualRate, clock.TargetRate) = (clock.TargetRate, FastRate);
    }

    protected override void OnUpdate()
    {
        _frames++;
        var seconds = _stopwatch.Elapsed.TotalSeconds;
        if (seconds <= _updateInterval) return;
        _fpsText.Value = (_frames / seconds).ToString("F1", CultureInfo.InvariantCulture);
        _stopwatch.Restart();
        _frames = 0;
    }
}
