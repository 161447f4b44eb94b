using System.Numerics;

namespace Engine;

/// <summary>
/// Says what an object is like on the smallest canvas. Between that and the reference size it changes by degrees: what goes
/// sideways with the canvas's width, what goes upwards with its height. Leave out what an animation of the same object changes.
/// </summary>
[Tracked]
public sealed class Squeeze : Component
{
    private Vector2 _position;
    private Vector2 _size;
    private Vector3 _scale;
    private float _fontSize;
    private float _rowHeight;
    private float _spacing;
    private bool _ignoresLayout;
    private bool _knowsRest;

    public Vector2? Position;
    public Vector2? Size;

    /// <summary>Place and size follow the tighter side too: for what steps down where the canvas is narrow.</summary>
    public bool Together;

    /// <summary>Follows the tighter side, as <see cref="FontSize"/> does.</summary>
    public float? Scale;

    /// <summary>Of the text on the same object.</summary>
    public float? FontSize;

    /// <summary>What its <see cref="LayoutElement"/> asks of a column.</summary>
    public float? RowHeight;

    /// <summary>What lies between the children that its <see cref="StackLayout"/> places. Follows the tighter side.</summary>
    public float? Spacing;

    /// <summary>
    /// Above such a <see cref="Canvas.Tightness"/> of either side there is no room for it. With a <see cref="LayoutElement"/> it leaves
    /// its place in a row to the others.
    /// </summary>
    public Vector2? GoneFrom;

    internal void Apply()
    {
        if (Rect is not { } rect || GetComponentInParent<Canvas>() is not { Tightness: var tightness }) return;
        var (text, element, stack) = (GetComponent<Text>(), GetComponent<LayoutElement>(), GetComponent<StackLayout>());
        if (!_knowsRest)
        {
            (_position, _size, _scale) = (rect.AnchoredPosition, rect.SizeDelta, rect.LocalScale);
            (_fontSize, _rowHeight, _spacing) = (text?.FontSize ?? 0, element?.PreferredHeight ?? 0, stack?.Spacing ?? 0);
            (_ignoresLayout, _knowsRest) = (element?.IgnoresLayout ?? false, true);
        }

        var tighter = Math.Max(tightness.X, tightness.Y);
        var share = Together ? new Vector2(tighter) : tightness;
        if (Position is { } position) rect.AnchoredPosition = _position + ((position - _position) * share);
        if (Size is { } size) rect.SizeDelta = _size + ((size - _size) * share);
        if (FontSize is { } fontSize && text is not null) text.FontSize = MathF.Round(float.Lerp(_fontSize, fontSize, tighter));
        if (Spacing is { } spacing && stack is not null) stack.Spacing = MathF.Round(float.Lerp(_spacing, spacing, tighter));
        if (RowHeight is { } height && element is not null)
            element.MinHeight = element.PreferredHeight = MathF.Round(float.Lerp(_rowHeight, height, tightness.Y));
        // By its scale, since whether it is switched on belongs to its screen.
        var isGone = GoneFrom is { } limit && (tightness.X > limit.X || tightness.Y > limit.Y);
        if (GoneFrom is not null && element is not null) element.IgnoresLayout = isGone || _ignoresLayout;
        if (isGone) rect.LocalScale = Vector3.Zero;
        else if (Scale is not null || GoneFrom is not null) rect.LocalScale = _scale * float.Lerp(1, Scale ?? 1, tighter);
        Runtime.Layout.Mark(rect);
    }

    protected override void OnEnabled() => Apply();
}
