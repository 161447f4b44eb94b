using System.Numerics;
using Engine;

namespace Client.Battle.Hud;

/// <summary>One of the arrows that rise while the creature heals.</summary>
public sealed class RegenAnimation : Component
{
    private static readonly Vector2 Rise = new(0, 50);

    private Sequence? _sequence;
    private bool _anim;
    private Vector2 _initPos;

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private CanvasGroup _canvas = null!;

    [Authored]
    private float _interval = 0;

    /// <summary>Does nothing while the arrow still rises.</summary>
    public void Regen()
    {
        if (_anim) return;
        _anim = true;
        _rect.AnchoredPosition = _initPos - Rise;
        _canvas.Alpha = 0;
        _sequence = Sequence.New()
            .Wait(_interval).Position(_rect, _initPos + Rise, 1).With.Alpha(_canvas, 1, 0.1f)
            .At(0.4f).Alpha(_canvas, 0, 0.6f)
            .OnComplete(() => _anim = false);
    }

    protected override void OnCreated()
    {
        _initPos = _rect.AnchoredPosition;
        _canvas.Alpha = 0;
    }

    protected override void OnEnabled() => _canvas.Alpha = 0;

    protected override void OnDisabled()
    {
        _sequence?.Kill();
        _anim = false;
    }
}
