using Client.Texts;
using Engine;

namespace Client.Kit;

/// <summary>Time that is left, in its two largest units. Call it as often as you like: it writes once a second.</summary>
public sealed class TimerWidget : Component
{
    private long _seconds = long.MinValue;

    [Authored]
    private Text _text = null!;

    public void Show(TimeSpan left)
    {
        var seconds = (long)Math.Max(left.TotalSeconds, 0);
        if (seconds == _seconds) return;
        _seconds = seconds;
        _text.TimeSpanToTimer(TimeSpan.FromSeconds(seconds));
    }
}
