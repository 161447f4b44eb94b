using System.Numerics;
using Engine;

namespace Client.View;

/// <summary>
/// An opening that its template describes: parts pop up one after the other, and with the last of them others fade or fly in.
/// </summary>
public sealed class UniversalPopupAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private float _delayScale;

    [Authored]
    private Vector2 _startScale = new(0.9f);

    [Authored]
    private float _durationScale = 0.2f;

    [Authored]
    private List<RectTransform> _rectScale = [];

    [Authored]
    private float _durationFade = 0.2f;

    [Authored]
    private List<CanvasGroup> _canvasFade = [];

    [Authored]
    private float _durationMove = 0.2f;

    [Authored]
    private List<RectTransform> _rectMove = [];

    /// <summary>Where each of those that move comes from.</summary>
    [Authored]
    private List<Vector2> _fromMove = [];

    public void Animate()
    {
        // What is still on its way arrives first: that is where it belongs.
        _sequence.Kill(complete: true);
        var sequence = Restart(_sequence).Unscaled();
        foreach (var rect in _rectScale) rect.LocalScale = new Vector3(_startScale, 0);
        for (var index = 0; index < _rectScale.Count; index++)
            sequence.At(_delayScale + (index * _durationScale)).Scale(_rectScale[index], 1, _durationScale).Ease(EaseKind.OutBack);
        var last = _rectScale.Count == 0 ? 0 : _delayScale + ((_rectScale.Count - 1) * _durationScale);
        foreach (var group in _canvasFade)
        {
            group.Alpha = 0;
            sequence.At(last).Alpha(group, 1, _durationFade);
        }

        foreach (var (rect, from) in _rectMove.Zip(_fromMove))
        {
            var rest = rect.AnchoredPosition;
            rect.AnchoredPosition = from;
            sequence.At(last).Position(rect, rest, _durationMove).Ease(EaseKind.OutQuad);
        }
    }

    protected override void OnEnabled() => Animate();
}
