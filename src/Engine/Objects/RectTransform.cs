using System.Numerics;

namespace Engine;

/// <summary>
/// Placement of an object on a canvas: a rectangle tied to its parent's by two anchors (0 to 1 from the parent's lower left to its
/// upper right corner). Where the anchors part, the rectangle stretches with the parent. y points up.
/// </summary>
public sealed class RectTransform : Transform
{
    private Vector2 _anchorMin = new(0.5f);
    private Vector2 _anchorMax = new(0.5f);
    private Vector2 _pivot = new(0.5f);
    private Vector2 _anchoredPosition;
    private Vector2 _sizeDelta = new(100);
    private Vector2 _size;
    private bool _placementStale = true;

    internal bool IsQueued { get; set; }

    internal bool IsMarked { get; set; }

    /// <summary>Set while such a component is on.</summary>
    internal LayoutGroup? Layout { get; set; }

    internal ContentFitter? Fitter { get; set; }

    internal bool HasLayout => Layout is not null || Fitter is not null;

    internal Vector2 ReportedSize { get; set; } = new(float.NaN);

    public Vector2 AnchorMin
    {
        get => _anchorMin;
        set => Change(ref _anchorMin, value);
    }

    public Vector2 AnchorMax
    {
        get => _anchorMax;
        set => Change(ref _anchorMax, value);
    }

    /// <summary>The point of the rectangle (0 to 1) that is its position and the centre of turns and scaling.</summary>
    public Vector2 Pivot
    {
        get => _pivot;
        set => Change(ref _pivot, value);
    }

    /// <summary>The pivot's distance from its place between the anchors.</summary>
    public Vector2 AnchoredPosition
    {
        get => _anchoredPosition;
        set
        {
            if (value == _anchoredPosition) return;
            _anchoredPosition = value;
            if (!_placementStale) PlaceAt(new Vector3(Anchor(ParentSize) + value, StoredPosition.Z));
            Moved();
        }
    }

    /// <summary>How much larger the rectangle is than the space between its anchors; its size where the anchors meet.</summary>
    public Vector2 SizeDelta
    {
        get => _sizeDelta;
        set => Change(ref _sizeDelta, value);
    }

    public Vector2 Size
    {
        get
        {
            RefreshPlacement();
            return _size;
        }

        set => SizeDelta = value - ((_anchorMax - _anchorMin) * ParentSize);
    }

    public float Width => Size.X;

    public float Height => Size.Y;

    /// <summary>The lower left corner in the object's own space.</summary>
    public Vector2 Min => -_pivot * Size;

    /// <summary>The upper right corner in the object's own space.</summary>
    public Vector2 Max => (Vector2.One - _pivot) * Size;

    /// <summary>Distance of the lower left corner from the lower anchor.</summary>
    public Vector2 OffsetMin
    {
        get => _anchoredPosition - (_sizeDelta * _pivot);
        set
        {
            var change = value - OffsetMin;
            SizeDelta -= change;
            AnchoredPosition += change * (Vector2.One - _pivot);
        }
    }

    /// <summary>Distance of the upper right corner from the upper anchor.</summary>
    public Vector2 OffsetMax
    {
        get => _anchoredPosition + (_sizeDelta * (Vector2.One - _pivot));
        set
        {
            var change = value - OffsetMax;
            SizeDelta += change;
            AnchoredPosition += change * _pivot;
        }
    }

    /// <summary>Left, bottom, right and top on the screen; of a turned rectangle, the box around it.</summary>
    public Vector4 ScreenBounds
    {
        get
        {
            Span<Vector3> corners = stackalloc Vector3[4];
            GetWorldCorners(corners);
            var min = Vector3.Min(Vector3.Min(corners[0], corners[1]), Vector3.Min(corners[2], corners[3]));
            var max = Vector3.Max(Vector3.Max(corners[0], corners[1]), Vector3.Max(corners[2], corners[3]));
            return new Vector4(min.X, min.Y, max.X, max.Y);
        }
    }

    public Vector2 ParentSize => Parent is RectTransform parent ? parent.Size : Vector2.Zero;

    /// <summary>Fills the parent's rectangle.</summary>
    public void Stretch()
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        SizeDelta = AnchoredPosition = Vector2.Zero;
    }

    /// <summary>Sets the size along one axis (0 is x, 1 is y) whatever the anchors are.</summary>
    public void SetSizeAlong(int axis, float size)
    {
        var whole = Size;
        whole[axis] = size;
        Size = whole;
    }

    /// <summary>A point of the screen in the rectangle's own space.</summary>
    public Vector2 ScreenToLocal(Vector2 point)
    {
        var local = InverseTransformPoint(new Vector3(point, Position.Z));
        return new Vector2(local.X, local.Y);
    }

    public bool ContainsScreenPoint(Vector2 point)
    {
        var (local, min, max) = (ScreenToLocal(point), Min, Max);
        return local.X >= min.X && local.Y >= min.Y && local.X <= max.X && local.Y <= max.Y;
    }

    /// <summary>Lower left, upper left, upper right, lower right, in the world.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var (min, max) = (Min, Max);
        corners[0] = TransformPoint(new Vector3(min, 0));
        corners[1] = TransformPoint(new Vector3(min.X, max.Y, 0));
        corners[2] = TransformPoint(new Vector3(max, 0));
        corners[3] = TransformPoint(new Vector3(max.X, min.Y, 0));
    }

    internal override void CopyPlacement(Transform original)
    {
        if (original is RectTransform rect)
        {
            (_anchorMin, _anchorMax, _pivot) = (rect._anchorMin, rect._anchorMax, rect._pivot);
            (_anchoredPosition, _sizeDelta) = (rect._anchoredPosition, rect._sizeDelta);
        }

        base.CopyPlacement(original);
        SizeMayChange();
    }

    private protected override void RefreshPlacement()
    {
        if (!_placementStale) return;
        _placementStale = false;
        var parentSize = ParentSize;
        _size = _sizeDelta + ((_anchorMax - _anchorMin) * parentSize);
        PlaceAt(new Vector3(Anchor(parentSize) + _anchoredPosition, StoredPosition.Z));
    }

    private protected override void PositionSet(Vector3 position) =>
        _anchoredPosition = new Vector2(position.X, position.Y) - Anchor(ParentSize);

    private protected override void PlaceTaken(Vector3 position) => _anchoredPosition = new Vector2(position.X, position.Y);

    private protected override void ParentChanged() => SizeMayChange();

    private protected override void ChildrenChanged()
    {
        if (HasLayout && !SceneObject.IsDestroyed) SceneObject.Scene?.Runtime.Layout.Mark(this);
    }

    /// <summary>Where the pivot would be with an anchored position of zero, in the parent's space.</summary>
    private Vector2 Anchor(Vector2 parentSize)
    {
        var parentPivot = Parent is RectTransform parent ? parent._pivot : Vector2.Zero;
        return (_anchorMin + ((_anchorMax - _anchorMin) * _pivot) - parentPivot) * parentSize;
    }

    private void Change(ref Vector2 field, Vector2 value)
    {
        if (value == field) return;
        field = value;
        SizeMayChange();
    }

    private void SizeMayChange()
    {
        Moved();
        SceneObject.Scene?.Runtime.Layout.Queue(this);
        // What is stale has only stale children.
        if (_placementStale) return;
        _placementStale = true;
        foreach (var child in Children) (child as RectTransform)?.SizeMayChange();
    }
}
