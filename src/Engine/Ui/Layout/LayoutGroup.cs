/*
 * Sizes and places the children of a rectangle one axis at a time, 0 for x and 1 for y. An enabled
 * group or fitter registers itself on its RectTransform and marks it; LayoutQueue later runs Fit
 * and then Arrange from the topmost rectangle down, all widths before any height. Asking goes the
 * other way: a stack collects the wishes of its children through LayoutSize.Of, which measures the
 * layouts nested in them. Measure and Arrange have to count the same children, so both filter with
 * TakesPart.
 */
using System.Numerics;

namespace Engine;

/// <summary>Places the children of its object. Switch it off to move them freely, as during an animation.</summary>
public abstract class LayoutGroup : Component
{
    private Vector4 _padding;
    private HorizontalAlignment _horizontal;
    private VerticalAlignment _vertical;

    /// <summary>Free space inside: left, top, right, bottom.</summary>
    [Authored]
    public Vector4 Padding
    {
        get => _padding;
        set => LayoutPart.Set(this, ref _padding, value);
    }

    [Authored]
    public HorizontalAlignment Horizontal
    {
        get => _horizontal;
        set => LayoutPart.Set(this, ref _horizontal, value);
    }

    [Authored]
    public VerticalAlignment Vertical
    {
        get => _vertical;
        set => LayoutPart.Set(this, ref _vertical, value);
    }

    /// <summary>
    /// Finds what the content asks for along an axis, padding included. On axis 1 it can build on
    /// the width, since LayoutQueue finishes axis 0 for the whole tree first.
    /// </summary>
    internal abstract LayoutSize Measure(RectTransform rect, int axis);

    /// <summary>
    /// Moves the direct children along the given axis only. LayoutQueue then goes on to those with
    /// a layout of their own; Mark ignores calls while that runs.
    /// </summary>
    internal abstract void Arrange(RectTransform rect, int axis);

    protected override void OnEnabled()
    {
        if (Rect is not { } rect) return;
        rect.Layout = this;
        Runtime.Layout.Mark(rect);
    }

    protected override void OnDisabled()
    {
        if (Rect is not { } rect) return;
        // Marked before the group lets go of the rectangle, because Mark looks for rectangles that
        // have a layout. The entry is cleared only if no other group has taken it over.
        Runtime.Layout.Mark(rect);
        if (rect.Layout == this) rect.Layout = null;
    }

    /// <summary>The padding before and after the content along an axis; the y axis counts from the top.</summary>
    private protected (float Before, float After) PaddingAlong(int axis) => axis == 0 ? (_padding.X, _padding.Z) : (_padding.Y, _padding.W);

    /// <summary>Which share of free space lies before the content.</summary>
    private protected float AlignmentAlong(int axis) => (axis == 0 ? (int)_horizontal : (int)_vertical) * 0.5f;

    private protected static bool TakesPart(Transform child)
    {
        if (child is not RectTransform || !child.SceneObject.ActiveInHierarchy) return false;
        foreach (var component in child.SceneObject.Components)
        {
            // A disabled element has no say, so its child is laid out like the others.
            if (component is LayoutElement { IgnoresLayout: true, Enabled: true }) return false;
        }

        return true;
    }

    /// <summary>Puts a child at a distance from the left or upper edge; a negative size leaves its own.</summary>
    private protected static void Place(RectTransform child, int axis, float offset, float size)
    {
        // The edge that distances count from: left for x, top for y.
        var edge = axis == 0 ? 0 : 1;
        // The properties hand out copies of their vectors, so each is changed in a local and
        // written back. The other axis keeps its values.
        var (anchorMin, anchorMax) = (child.AnchorMin, child.AnchorMax);
        // Read before the anchors move, as the size of a stretched child depends on them.
        var own = size < 0 ? child.Size[axis] : size;
        // With both anchors on one edge the size no longer follows the parent, and SizeDelta alone
        // holds it.
        anchorMin[axis] = anchorMax[axis] = edge;
        child.AnchorMin = anchorMin;
        child.AnchorMax = anchorMax;
        var delta = child.SizeDelta;
        delta[axis] = own;
        child.SizeDelta = delta;
        var position = child.AnchoredPosition;
        // The position is that of the pivot, and y grows upwards, hence the minus signs. With
        // offset 10, size 40 and pivot 0.5, x becomes 30 and y becomes -30.
        position[axis] = axis == 0 ? offset + (own * child.Pivot.X) : -offset - (own * (1 - child.Pivot.Y));
        child.AnchoredPosition = position;
    }
}

/// <summary>Children one after another. Use <see cref="RowLayout"/> or <see cref="ColumnLayout"/>.</summary>
public abstract class StackLayout : LayoutGroup
{
    /// <summary>
    /// The axis on which children follow one another; on the other, each is placed by itself in the
    /// whole inner room.
    /// </summary>
    private readonly int _along;
    private float _spacing;
    private bool _controlsWidth = true;
    private bool _controlsHeight = true;
    private bool _expandsWidth;
    private bool _expandsHeight;

    private protected StackLayout(int along) => _along = along;

    [Authored]
    public float Spacing
    {
        get => _spacing;
        set => LayoutPart.Set(this, ref _spacing, value);
    }

    /// <summary>Gives children the width that they ask for; otherwise they keep their own.</summary>
    [Authored]
    public bool ControlsWidth
    {
        get => _controlsWidth;
        set => LayoutPart.Set(this, ref _controlsWidth, value);
    }

    [Authored]
    public bool ControlsHeight
    {
        get => _controlsHeight;
        set => LayoutPart.Set(this, ref _controlsHeight, value);
    }

    /// <summary>Shares free width among all children.</summary>
    [Authored]
    public bool ExpandsWidth
    {
        get => _expandsWidth;
        set => LayoutPart.Set(this, ref _expandsWidth, value);
    }

    [Authored]
    public bool ExpandsHeight
    {
        get => _expandsHeight;
        set => LayoutPart.Set(this, ref _expandsHeight, value);
    }

    internal override LayoutSize Measure(RectTransform rect, int axis)
    {
        var total = default(LayoutSize);
        var count = 0;
        foreach (var child in rect.Children)
        {
            if (!TakesPart(child)) continue;
            count++;
            var size = SizeOf((RectTransform)child, axis);
            // Along the stack the wishes add up; across it the largest of each kind decides.
            total = axis == _along
                ? new LayoutSize(total.Min + size.Min, total.Preferred + size.Preferred, total.Flexible + size.Flexible)
                : new LayoutSize(
                    Math.Max(total.Min, size.Min), Math.Max(total.Preferred, size.Preferred), Math.Max(total.Flexible, size.Flexible));
        }

        var (before, after) = PaddingAlong(axis);
        // Gaps lie only between children. Two of them, each with least size 10 and preferred 30,
        // with spacing 5 and padding 4 on both sides, ask for at least 33 and preferably 73.
        var extra = before + after + (axis == _along && count > 1 ? (count - 1) * _spacing : 0);
        return new LayoutSize(total.Min + extra, total.Preferred + extra, total.Flexible);
    }

    internal override void Arrange(RectTransform rect, int axis)
    {
        var (before, after) = PaddingAlong(axis);
        var controls = axis == 0 ? _controlsWidth : _controlsHeight;
        var room = rect.Size[axis];
        if (axis != _along)
        {
            var inner = room - before - after;
            foreach (var child in rect.Children)
            {
                if (!TakesPart(child)) continue;
                var asked = SizeOf((RectTransform)child, axis);
                // A flexible child fills the inner room, another stops at its preferred size, and
                // neither goes below its least size even if it then sticks out. With 80 inside, a
                // preferred 50 stays 50 or, if flexible, becomes 80. The inner Max keeps the upper
                // bound from falling below the lower, for which Clamp would throw.
                var size = Math.Clamp(inner, asked.Min, Math.Max(asked.Min, asked.Flexible > 0 ? room : asked.Preferred));
                Place((RectTransform)child, axis, before + ((inner - size) * AlignmentAlong(axis)), controls ? size : -1);
            }

            return;
        }

        var total = Measure(rect, axis);
        // The total already holds padding and gaps, so this is what remains once everybody has the
        // preferred size; it is negative where room is short.
        var free = room - total.Preferred;
        // Alignment matters only if nobody is flexible, as flexible children use up the free room
        // themselves.
        var offset = free > 0 && total.Flexible == 0 ? before + (free * AlignmentAlong(axis)) : before;
        // With room 200, a preferred total of 140 and flexible values of 1 and 2, each unit is
        // worth 20: the children grow by 20 and 40.
        var perFlexible = free > 0 && total.Flexible > 0 ? free / total.Flexible : 0;
        // Where room is short, everybody gives up the same share between preferred and least size.
        var share = total.Preferred > total.Min ? Math.Clamp((room - total.Min) / (total.Preferred - total.Min), 0, 1) : 0;
        foreach (var child in rect.Children)
        {
            if (!TakesPart(child)) continue;
            var asked = SizeOf((RectTransform)child, axis);
            // A share of 1 gives the preferred size and 0 the least. With room 80 between totals
            // of 40 and 120 the share is 0.5, so a child asking for 10 to 30 gets 20.
            var size = float.Lerp(asked.Min, asked.Preferred, share) + (asked.Flexible * perFlexible);
            // A child that keeps its own size is aligned within its slot: 40 wide in a slot of 60,
            // centred, it starts 10 further in.
            var rest = controls ? 0 : (size - asked.Preferred) * AlignmentAlong(axis);
            Place((RectTransform)child, axis, offset + rest, controls ? size : -1);
            // Advances by the slot, not by the child's own size, so the shared room stays between
            // the children.
            offset += size + _spacing;
        }
    }

    /// <summary>
    /// A child whose size isn't controlled reports its present size as both least and preferred, so
    /// a short row can't squeeze its slot. Expanding raises the flexible value to at least 1; a
    /// child that asks for 2 still gets twice the share.
    /// </summary>
    private LayoutSize SizeOf(RectTransform child, int axis)
    {
        var size = (axis == 0 ? _controlsWidth : _controlsHeight)
            ? LayoutSize.Of(child, axis)
            : new LayoutSize(child.Size[axis], child.Size[axis], 0);
        if (axis == 0 ? _expandsWidth : _expandsHeight) size.Flexible = Math.Max(size.Flexible, 1);
        return size;
    }
}

/// <summary>Children from left to right.</summary>
public sealed class RowLayout() : StackLayout(0);

/// <summary>Children from top to bottom.</summary>
public sealed class ColumnLayout() : StackLayout(1);

/// <summary>Children in rows of cells of one size.</summary>
public sealed class GridLayout : LayoutGroup
{
    private Vector2 _cellSize = new(100);
    private Vector2 _spacing;
    private int _columns;

    [Authored]
    public Vector2 CellSize
    {
        get => _cellSize;
        set => LayoutPart.Set(this, ref _cellSize, value);
    }

    [Authored]
    public Vector2 Spacing
    {
        get => _spacing;
        set => LayoutPart.Set(this, ref _spacing, value);
    }

    /// <summary>0 for as many as fit.</summary>
    [Authored]
    public int Columns
    {
        get => _columns;
        set => LayoutPart.Set(this, ref _columns, value);
    }

    internal override LayoutSize Measure(RectTransform rect, int axis)
    {
        var count = 0;
        foreach (var child in rect.Children) count += TakesPart(child) ? 1 : 0;
        var columns = ColumnsIn(rect, count);
        // Rounds up, so a last row that is only partly filled counts: 7 children in 3 columns need
        // 3 rows.
        var cells = axis == 0 ? columns : (count + columns - 1) / columns;
        var (before, after) = PaddingAlong(axis);
        var size = before + after + Extent(axis, cells);
        // Without a fixed number of columns the least width is a single cell, since a narrower
        // grid can wrap into more rows.
        return new LayoutSize(axis == 0 && _columns == 0 ? before + after + _cellSize.X : size, size, 0);
    }

    internal override void Arrange(RectTransform rect, int axis)
    {
        var count = 0;
        foreach (var child in rect.Children) count += TakesPart(child) ? 1 : 0;
        if (count == 0) return;
        var columns = ColumnsIn(rect, count);
        // Columns that stay empty are left out, so that a single short row is aligned by the cells
        // it really has.
        var cells = axis == 0 ? Math.Min(columns, count) : (count + columns - 1) / columns;
        var (before, after) = PaddingAlong(axis);
        var start = before + ((rect.Size[axis] - before - after - Extent(axis, cells)) * AlignmentAlong(axis));
        var index = 0;
        foreach (var child in rect.Children)
        {
            if (!TakesPart(child)) continue;
            // Only children that take part are counted, so the others leave no holes. In 3
            // columns, index 4 lands in column 1 of row 1, both counted from 0.
            var cell = axis == 0 ? index % columns : index / columns;
            Place((RectTransform)child, axis, start + (cell * (_cellSize[axis] + _spacing[axis])), _cellSize[axis]);
            index++;
        }
    }

    /// <summary>
    /// Three cells of 100 with gaps of 10 take 320. Without cells it is 0, not a negative gap.
    /// </summary>
    private float Extent(int axis, int cells) => cells <= 0 ? 0 : (cells * _cellSize[axis]) + ((cells - 1) * _spacing[axis]);

    private int ColumnsIn(RectTransform rect, int count)
    {
        if (_columns > 0) return _columns;
        var (before, after) = PaddingAlong(0);
        var step = _cellSize.X + _spacing.X;
        // One more gap is added because the last cell has none after it: 320 wide with cells of
        // 100 and gaps of 10 gives 330 / 110, so 3 columns. The small extra keeps rounding errors
        // from losing a column that just fits. Where a step has no width, all children go into one
        // row.
        var fitting = step > 0 ? (int)((rect.Width - before - after + _spacing.X + 0.001f) / step) : count;
        // At least 1, even in a rectangle narrower than a cell, because callers divide by it.
        return Math.Max(fitting, 1);
    }
}

/// <summary>Makes its own rectangle as large as its content asks for.</summary>
public sealed class ContentFitter : Component
{
    private bool _fitsWidth;
    private bool _fitsHeight = true;

    [Authored]
    public bool FitsWidth
    {
        get => _fitsWidth;
        set => LayoutPart.Set(this, ref _fitsWidth, value);
    }

    [Authored]
    public bool FitsHeight
    {
        get => _fitsHeight;
        set => LayoutPart.Set(this, ref _fitsHeight, value);
    }

    /// <summary>
    /// LayoutQueue calls this before the rectangle's own layout arranges, so the children are
    /// spread over the new size.
    /// </summary>
    internal void Fit(RectTransform rect, int axis)
    {
        if (axis == 0 ? _fitsWidth : _fitsHeight) rect.SetSizeAlong(axis, LayoutSize.Of(rect, axis).Preferred);
    }

    protected override void OnEnabled()
    {
        if (Rect is not { } rect) return;
        rect.Fitter = this;
        Runtime.Layout.Mark(rect);
    }

    protected override void OnDisabled()
    {
        // Leaves the entry alone if another fitter has registered since.
        if (Rect is { } rect && rect.Fitter == this) rect.Fitter = null;
    }
}
