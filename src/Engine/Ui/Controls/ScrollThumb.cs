using System.Numerics;

namespace Engine;

/// <summary>
/// Shows how much content a list has and which part of it is seen. Its object is the way of the thumb; nobody can drag it.
/// </summary>
public sealed class ScrollThumb : Component
{
    private const float Shortest = 0.06f;

    [Authored]
    private ScrollView _view = null!;

    [Authored]
    private Image _thumb = null!;

    protected override void OnLateUpdate()
    {
        var axis = _view.Vertical ? 1 : 0;
        var length = Math.Max(_view.ShownShare[axis], Shortest);
        _thumb.Enabled = _view.ShownShare[axis] < 0.999f;
        if (!_thumb.Enabled || _thumb.Rect is not { } rect) return;
        var start = _view.NormalizedPosition[axis] * (1 - length);
        var (min, max) = (Vector2.Zero, Vector2.One);
        (min[axis], max[axis]) = (start, start + length);
        (rect.AnchorMin, rect.AnchorMax) = (min, max);
    }
}
