using System.Numerics;
using Engine;

namespace ReactiveBindings;

/// <summary>
/// Base of long lists in a <see cref="ScrollView"/>: only the items in its window have views. Each item tells its size along the list
/// in a property, so that nothing has to be measured.
/// </summary>
public abstract class LongCollectionApplicator : CollectionApplicator
{
    private readonly List<ISubViewModel> _frame = [];
    private readonly List<float> _offsets = [];
    private readonly List<float> _sizes = [];

    [Authored]
    private CollectionView _view = null!;

    [Authored]
    private ItemProperty _sizeProperty = new();

    private ScrollView? _scrollView;
    private ICollection? _collection;
    private int _start;
    private (int Index, float Alignment)? _focus;

    protected RectTransform Content => ScrollView.Content!;

    /// <summary>0 for a list that goes sideways, 1 for one that goes down.</summary>
    protected abstract int Axis { get; }

    protected abstract float Spacing { get; }

    protected abstract float HeadPadding { get; }

    protected abstract float TailPadding { get; }

    private ScrollView ScrollView => _scrollView ??= GetComponent<ScrollView>()!;

    private float Room => (ScrollView.Viewport ?? ScrollView.Rect!).Size[Axis];

    /// <summary>How much of the list has gone by.</summary>
    private float Scrolled
    {
        get
        {
            var hidden = Math.Max(Content.Size[Axis] - Room, 0);
            var share = ScrollView.NormalizedPosition[Axis];
            return hidden * (Axis == 0 ? share : 1 - share);
        }
    }

    /// <summary>Brings an item into view: at the window's beginning for an alignment of 0, at its end for 1.</summary>
    public void FocusAtIndex(int index, float alignment)
    {
        _focus = (index, Math.Clamp(alignment, 0, 1));
        Apply(_collection);
    }

    protected override void OnBound() => Lifetime.Retain(ScrollView.Changed.Subscribe(_ => UpdateFrame()));

    protected override void OnRectChanged() => UpdateFrame();

    protected override void Apply(ICollection? collection)
    {
        _collection = collection;
        ReleaseFrame();
        _offsets.Clear();
        _sizes.Clear();
        var offset = HeadPadding;
        for (var index = 0; index < collection?.Length; index++)
        {
            var size = _sizeProperty.Of(collection.GetItem(index)).GetValueOrDefault<float>();
            _offsets.Add(offset);
            _sizes.Add(size);
            offset += size + Spacing;
        }

        if (_sizes.Count == 0) return;
        Content.SetSizeAlong(Axis, offset - Spacing + TailPadding);
        if (_focus is var (focused, alignment)) Focus(Math.Clamp(focused, 0, _sizes.Count - 1), alignment);
        _focus = null;
        UpdateFrame();
    }

    /// <summary>The view got the item of that offset.</summary>
    protected abstract void Place(ISubViewModel view, int indexInFrame, float offset);

    /// <summary>The first view is that of the item with this offset.</summary>
    protected virtual void FrameMoved(int start, float offset)
    {
    }

    private void Focus(int index, float alignment)
    {
        var hidden = Content.Size[Axis] - Room;
        if (hidden <= 0) return;
        var share = Math.Clamp((_offsets[index] - (alignment * (Room - _sizes[index]))) / hidden, 0, 1);
        var position = ScrollView.NormalizedPosition;
        position[Axis] = Axis == 0 ? share : 1 - share;
        ScrollView.NormalizedPosition = position;
    }

    private void UpdateFrame()
    {
        if (_sizes.Count == 0) return;
        // A little more than the window, so that a view is there before it is seen. One item is always shown.
        var (from, to) = (Scrolled - Spacing, Scrolled + Room + Spacing);
        var start = 0;
        while (start < _sizes.Count - 1 && _offsets[start] + _sizes[start] < from) start++;
        var end = start + 1;
        while (end < _sizes.Count && _offsets[end] <= to) end++;
        if (start == _start && end == start + _frame.Count) return;

        if (start >= _start + _frame.Count || end <= _start) ReleaseFrame();
        if (_frame.Count == 0) _start = start;
        for (; _start < start; _start++) Release(0);
        while (_start + _frame.Count > end) Release(_frame.Count - 1);
        while (_start > start) Retain(--_start, 0);
        while (_start + _frame.Count < end) Retain(_start + _frame.Count, _frame.Count);
        FrameMoved(_start, _offsets[_start]);
    }

    private void Retain(int index, int indexInFrame)
    {
        var view = _view.Retain(_collection!, index) ?? throw new InvalidOperationException($"Item {index} of a long list has no view.");
        _frame.Insert(indexInFrame, view);
        Place(view, indexInFrame, _offsets[index]);
    }

    private void Release(int indexInFrame)
    {
        // Behind those that are still shown, or it would be counted among them.
        _frame[indexInFrame].SceneNode.SetAsLastSibling();
        _view.Release(_frame[indexInFrame]);
        _frame.RemoveAt(indexInFrame);
    }

    /// <summary>Views are used again in the order in which they come back, so each item keeps its own when the list changes.</summary>
    private void ReleaseFrame()
    {
        while (_frame.Count > 0) Release(0);
    }
}

/// <summary>A long list whose content is a row or a column; an empty element at its head takes the room of the items gone by.</summary>
public sealed class ScrollCollectionApplicator : LongCollectionApplicator
{
    private StackLayout? _layout;
    private RectTransform? _startFiller;

    protected override int Axis => Layout is RowLayout ? 0 : 1;

    protected override float Spacing => Layout.Spacing;

    protected override float HeadPadding => Axis == 0 ? Layout.Padding.X : Layout.Padding.Y;

    protected override float TailPadding => Axis == 0 ? Layout.Padding.Z : Layout.Padding.W;

    private StackLayout Layout => _layout ??= Content.SceneObject.GetComponent<StackLayout>()
        ?? throw new InvalidOperationException($"No horizontal or vertical layout group found on the scroll content \"{Content.Name}\".");

    private RectTransform StartFiller
    {
        get
        {
            if (_startFiller is not null) return _startFiller;
            var filler = new SceneObject("StartFiller", Content);
            _startFiller = filler.AddComponent<RectTransform>();
            _startFiller.SiblingIndex = 0;
            filler.AddComponent<LayoutElement>();
            return _startFiller;
        }
    }

    protected override void Place(ISubViewModel view, int indexInFrame, float offset) =>
        view.SceneNode.SiblingIndex = StartFiller.SiblingIndex + 1 + indexInFrame;

    protected override void FrameMoved(int start, float offset)
    {
        var element = StartFiller.SceneObject.GetComponent<LayoutElement>()!;
        element.IgnoresLayout = start == 0;
        var size = start == 0 ? 0 : offset - HeadPadding - Spacing;
        if (Axis == 0) element.MinWidth = size;
        else element.MinHeight = size;
        StartFiller.SetSizeAlong(Axis, size);
    }
}

/// <summary>A long list that places its items itself.</summary>
public sealed class ScrollLayoutCollectionApplicator : LongCollectionApplicator
{
    [Authored]
    private ListLayout _layout = new();

    /// <summary>Another one holds from the next change of the list on.</summary>
    public ListLayout ScrollLayout { get => _layout; set => _layout = value; }

    /// <summary>Where items lie across the list, and how they stretch there; null for what their template says.</summary>
    [Authored]
    private ListAnchors? _anchors;

    protected override int Axis => (int)_layout.Axis;

    protected override float Spacing => _layout.Spacing;

    protected override float HeadPadding => _layout.HeadPadding;

    protected override float TailPadding => _layout.TailPadding;

    protected override void Place(ISubViewModel view, int indexInFrame, float offset)
    {
        if (view.SceneNode is not RectTransform rect) return;
        // Distances count from the left or upper edge.
        var (min, max, pivot) = _anchors is { } given ? (given.Min, given.Max, given.Pivot) : (rect.AnchorMin, rect.AnchorMax, rect.Pivot);
        var position = rect.AnchoredPosition;
        min[Axis] = max[Axis] = pivot[Axis] = Axis;
        position[Axis] = Axis == 0 ? offset : -offset;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.AnchoredPosition) = (min, max, pivot, position);
    }

    public sealed class ListLayout
    {
        public Axis Axis;
        public float Spacing;
        public float HeadPadding;
        public float TailPadding;
    }

    public sealed class ListAnchors
    {
        public Vector2 Min;
        public Vector2 Max;
        public Vector2 Pivot;
    }
}

/// <summary>Brings the item of a bound number into view, each time that it changes.</summary>
public sealed class ScrollCollectionFocusApplicator : IntegerApplicator
{
    [Authored]
    private float _focusAlignment;

    protected override void Apply(int value) => GetComponent<LongCollectionApplicator>()?.FocusAtIndex(value, _focusAlignment);
}
