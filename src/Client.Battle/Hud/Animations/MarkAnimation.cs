/*
 * SetEnabled shows or hides the badge and lets it pop up, SetEffective sets how strongly it shows,
 * and MarkApplied plays the burst when the mark takes hold. Appearing and bursting share one slot,
 * so the later one replaces the earlier.
 */
using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The badge over a creature that the player has marked.</summary>
public sealed class MarkAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private CanvasGroup _canvas = null!;

    [Authored]
    private CanvasGroup _glow = null!;

    [Authored]
    private CanvasGroup _circleCanvas = null!;

    [Authored]
    private ColorStyleComponent _layout = null!;

    [Authored]
    private Text _text = null!;

    [Authored]
    private RectTransform _circle = null!;

    /// <summary>
    /// Null means not told yet, so the first call takes effect even when it says false.
    /// </summary>
    private bool? _isEnabled;
    private bool? _isEffective;

    public void SetEnabled(bool enabled)
    {
        if (_isEnabled == enabled) return;
        _isEnabled = enabled;
        SceneObject.Active = enabled;
        if (enabled) MarkAppear();
    }

    /// <summary>Fades the badge while the mark does nothing to the creature.</summary>
    public void SetEffective(bool effective)
    {
        if (_isEffective == effective) return;
        _isEffective = effective;
        _canvas.Alpha = effective ? 1 : 0.5f;
    }

    public void MarkApplied()
    {
        _text.Rect!.AnchoredPosition = new Vector2(0, 63);
        _layout.ApplyStyle(1);
        _circleCanvas.Alpha = 1;
        _text.Alpha = 1;
        _circle.LocalScale = Vector3.Zero;
        // The burst may cut off MarkAppear halfway, so the badge is set to full size here.
        _rect.LocalScale = Vector3.One;
        Restart(_sequence)
            .Alpha(_glow, 1, 0.5f).Ease(Ease.Flash(2))
            .At(0).Alpha(_text, 0, 0.6f).Ease(EaseKind.InQuad)
            .At(0).Y(_text.Rect, 132, 0.6f).Ease(EaseKind.InQuad)
            .At(0).Scale(_circle, 3, 0.7f).Ease(EaseKind.OutQuad)
            .At(0.3f).Alpha(_circleCanvas, 0, 0.4f).Ease(EaseKind.OutQuad);
    }

    protected override void OnEnabled() => _text.Alpha = _glow.Alpha = _canvas.Alpha = 0;

    protected override void OnHidden()
    {
        // OnEnabled sets the canvas to 0 and only SetEffective raises it. Without forgetting, a
        // badge that was at 0.5 and is told false again would return early and stay invisible.
        _isEffective = null;
        base.OnHidden();
    }

    private void MarkAppear()
    {
        _circleCanvas.Alpha = 0;
        _layout.ApplyStyle(0);
        _rect.LocalScale = Vector3.Zero;
        Restart(_sequence).Scale(_rect, 1, 0.2f);
    }
}
