using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>Flashes when force protection is whole again; where it has a text, that flies up when the protection breaks.</summary>
public sealed class PowerShieldRegenAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private CanvasGroup _canvas = null!;

    [Authored]
    private Text? _text = null;

    public void Regen()
    {
        _canvas.Alpha = 0;
        Restart(_sequence).Alpha(_canvas, 1, 0.6f).Ease(Ease.Flash(2));
    }

    public void Broken()
    {
        if (_text is null) return;
        _text.Rect!.AnchoredPosition = new Vector2(0, 49);
        _text.Alpha = 1;
        Restart(_sequence).Alpha(_text, 0, 0.6f).Ease(EaseKind.InQuad).With.Y(_text.Rect, 118, 0.6f).Ease(EaseKind.InQuad);
    }

    protected override void OnEnabled()
    {
        if (_text is not null) _text.Alpha = 0;
        _canvas.Alpha = 0;
    }
}
