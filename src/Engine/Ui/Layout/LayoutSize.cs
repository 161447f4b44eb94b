/*
 * Works out how much room a rectangle asks for and lets a LayoutElement overrule the answer.
 * LayoutSize.Of and the Measure of a stack call each other down the tree, so one question at the
 * top can reach all nested layouts. LayoutPart serves the setters of all layout components: it
 * stores a value and marks the rectangle, and LayoutQueue does the work later.
 */
namespace Engine;

/// <summary>What a rectangle asks of the layout around it, along one axis.</summary>
public record struct LayoutSize(float Min, float Preferred, float Flexible)
{
    /// <summary>
    /// Takes the larger of what the layout and the enabled graphics prefer: 120 from a layout and
    /// 80 from an image give 120. Only a layout or an element can set a least or flexible size.
    /// </summary>
    public static LayoutSize Of(RectTransform rect, int axis)
    {
        var size = rect.Layout is { } layout ? layout.Measure(rect, axis) : default;
        LayoutElement? element = null;
        foreach (var component in rect.SceneObject.Components)
        {
            if (!component.Enabled) continue;
            // Only remembered here and applied after the loop, so it wins wherever it stands among
            // the components.
            if (component is LayoutElement own) element = own;
            else if (component is Graphic graphic) size.Preferred = Math.Max(size.Preferred, graphic.GetPreferredSize(axis));
        }

        if (element is not null)
        {
            var (min, preferred, flexible) = axis == 0
                ? (element.MinWidth, element.PreferredWidth, element.FlexibleWidth)
                : (element.MinHeight, element.PreferredHeight, element.FlexibleHeight);
            // Zero counts as a wish of its own; only a negative value keeps what was measured.
            if (min >= 0) size.Min = min;
            if (preferred >= 0) size.Preferred = preferred;
            if (flexible >= 0) size.Flexible = flexible;
        }

        // StackLayout relies on the preferred size being no smaller than the least: a text that
        // prefers 30 under a MinWidth of 50 asks for 50.
        size.Preferred = Math.Max(size.Min, size.Preferred);
        return size;
    }
}

/// <summary>Overrules what a layout would find out about its object. Negative values leave it to the content.</summary>
public sealed class LayoutElement : Component
{
    private float _minWidth = -1;
    private float _minHeight = -1;
    private float _preferredWidth = -1;
    private float _preferredHeight = -1;
    private float _flexibleWidth = -1;
    private float _flexibleHeight = -1;
    private bool _ignoresLayout;

    [Authored]
    public float MinWidth
    {
        get => _minWidth;
        set => LayoutPart.Set(this, ref _minWidth, value);
    }

    [Authored]
    public float MinHeight
    {
        get => _minHeight;
        set => LayoutPart.Set(this, ref _minHeight, value);
    }

    [Authored]
    public float PreferredWidth
    {
        get => _preferredWidth;
        set => LayoutPart.Set(this, ref _preferredWidth, value);
    }

    [Authored]
    public float PreferredHeight
    {
        get => _preferredHeight;
        set => LayoutPart.Set(this, ref _preferredHeight, value);
    }

    [Authored]
    public float FlexibleWidth
    {
        get => _flexibleWidth;
        set => LayoutPart.Set(this, ref _flexibleWidth, value);
    }

    [Authored]
    public float FlexibleHeight
    {
        get => _flexibleHeight;
        set => LayoutPart.Set(this, ref _flexibleHeight, value);
    }

    /// <summary>The layout around it passes over this object.</summary>
    [Authored]
    public bool IgnoresLayout
    {
        get => _ignoresLayout;
        set => LayoutPart.Set(this, ref _ignoresLayout, value);
    }

    /// <summary>
    /// Of skips disabled components, so switching this one on or off changes the answer and calls
    /// for a new layout.
    /// </summary>
    protected override void OnEnabled() => LayoutPart.Mark(this);

    protected override void OnDisabled() => LayoutPart.Mark(this);
}

internal static class LayoutPart
{
    /// <summary>
    /// Setting an equal value costs no layout, so callers may repeat it each frame. An inactive
    /// part only stores the value; the components here that build on it mark their rectangle when
    /// they are enabled.
    /// </summary>
    public static void Set<T>(Component part, ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        if (part.IsActiveAndEnabled) Mark(part);
    }

    public static void Mark(Component part)
    {
        if (part.Rect is { } rect) part.Runtime.Layout.Mark(rect);
    }
}
