using System.Numerics;
using Client.View;
using Engine;

namespace Client.Kit;

/// <summary>A list of cells that glides to the chosen one, and after a drag to the nearest.</summary>
public class SmartScrollWidget : ScrollView
{
    private readonly List<RectTransform> _items = [];

    [Authored]
    private StackLayout _layoutGroup = null!;

    /// <summary>The layout always sets the width of the cells.</summary>
    [Authored]
    private bool _forceChangeSlotSize;

    /// <summary>It does so where there are few.</summary>
    [Authored]
    private bool _changeSlotSize;

    [Authored]
    private int _maxSlotNumber;

    [Authored]
    private bool _snappingOnSelect;

    [Authored]
    private bool _snappingOnDrag;

    [Authored]
    private bool _hasDecor;

    [Authored]
    private ScrollDecorWidget? _firstDecor;

    [Authored]
    private ScrollDecorWidget? _secondDecor;

    [Authored]
    private bool _returnToSelectedItem;

    /// <summary>Seconds after a drag.</summary>
    [Authored]
    private float _timeToReturn;

    /// <summary>Where the nearest cell comes to rest after a drag.</summary>
    [Authored]
    private RectTransform? _snappingPoint;

    /// <summary>At this distance from its place the list stops gliding.</summary>
    public float Delta = 1;

    private bool _isLerping;
    private bool _snappingOnCenter;

    /// <summary>The chosen cell has the middle, until something else moves the list.</summary>
    private bool _isCentered;
    private Vector2 _targetPosition;
    private double _returnAt = double.PositiveInfinity;

    public RectTransform? SelectedItem { get; private set; }

    public int SelectedItemId { get; private set; }

    /// <summary>The list stands where the chosen cell has brought it, or is on its way there.</summary>
    public bool IsAtSelected => SelectedItem.IsAlive()
        && (_isLerping || Vector2.Distance(Content!.AnchoredPosition, _targetPosition) < Delta);

    private Vector2 Seen => (Viewport ?? Rect!).Size;

    private Vector2 Hidden => Vector2.Max(Content!.Size - Seen, Vector2.Zero);

    public void Init(IReadOnlyCollection<RectTransform> items, bool snappingOnCenter)
    {
        _snappingOnCenter = snappingOnCenter;
        SceneObject.Active = true;
        var fits = _changeSlotSize && items.Count <= _maxSlotNumber;
        _layoutGroup.ControlsWidth = fits || _forceChangeSlotSize;
        Movement = fits ? ScrollMovement.Clamped : ScrollMovement.Elastic;
        Runtime.Layout.Run();
        _items.Clear();
        _items.AddRange(items);
        SelectedItem = null;
        RefreshDecor();
    }

    public void SelectSlot(RectTransform item, bool instant)
    {
        Select(item, CenterOf(PlaceOf(item)), instant);
        _isCentered = true;
    }

    public void SelectSlot(int index, bool instant)
    {
        if (_items.Count > 0) SelectSlot(_items[index], instant);
    }

    public void SelectSlotAndSnapOnLeft(RectTransform item) =>
        Select(item, Target(PlaceOf(item) - (item.Size / 2)), instant: false);

    public void SelectSlotAndSnapOnLeft(int index)
    {
        if (_items.Count > 0) SelectSlotAndSnapOnLeft(_items[index]);
    }

    public void MoveTo(float x, float y, bool instant)
    {
        (_targetPosition, _isCentered) = (new Vector2(x, y), false);
        if (!_snappingOnSelect) return;
        _isLerping = !instant;
        if (instant) MoveContent(_targetPosition);
    }

    public new void Stop()
    {
        _isLerping = false;
        base.Stop();
    }

    public void Dispose() => _items.Clear();

    public override void OnBeginDrag(PointerEvent pointer)
    {
        TakeHold();
        base.OnBeginDrag(pointer);
    }

    public override void OnWheel(PointerEvent pointer)
    {
        TakeHold();
        base.OnWheel(pointer);
    }

    public override void OnEndDrag(PointerEvent pointer)
    {
        base.OnEndDrag(pointer);
        if (_snappingOnDrag && _items.Count > 0)
        {
            SelectedItemId = FindNearest();
            var item = _items[SelectedItemId];
            Glide(CenterOf(PlaceOf(item) + (_snappingOnCenter ? item.Size / 2 : Vector2.Zero)));
        }

        if (_returnToSelectedItem) _returnAt = Clock.UnscaledTime + _timeToReturn;
    }

    protected override void OnCreated()
    {
        if (_hasDecor) Changed.AddListener(_ => RefreshDecor());
    }

    /// <summary>The window has another size.</summary>
    protected override void OnRectChanged()
    {
        if (_isCentered && IsAtSelected) SelectSlot(SelectedItem!, instant: !_isLerping);
    }

    protected override void OnLateUpdate()
    {
        if (Clock.UnscaledTime >= _returnAt)
        {
            _returnAt = double.PositiveInfinity;
            if (SelectedItem.IsAlive()) Glide(CenterOf(PlaceOf(SelectedItem)));
        }

        if (!_isLerping || Content is null)
        {
            base.OnLateUpdate();
            return;
        }

        var way = _targetPosition - Content.AnchoredPosition;
        _isLerping = way.Length() >= Delta;
        var left = MathF.Pow(1 - Math.Clamp(Deceleration, 0, 1), Clock.UnscaledDeltaTime * 60);
        MoveContent(_isLerping ? _targetPosition - (way * left) : _targetPosition);
        RefreshDecor();
    }

    /// <summary>From the content's upper left corner to the cell's place.</summary>
    private static Vector2 PlaceOf(RectTransform item) => Vector2.Abs(item.AnchoredPosition);

    private Vector2 CenterOf(Vector2 place) => Target(place - (Seen / 2));

    private Vector2 Target(Vector2 place)
    {
        var way = Vector2.Min(Vector2.Max(place, Vector2.Zero), Hidden);
        return new Vector2(-way.X, way.Y);
    }

    /// <summary>The hand has the last word: nothing pulls at a list that somebody moves.</summary>
    private void TakeHold() => (_isLerping, _returnAt) = (false, double.PositiveInfinity);

    private void Glide(Vector2 target)
    {
        base.Stop();
        (_targetPosition, _isLerping, _isCentered) = (target, true, false);
    }

    private void Select(RectTransform item, Vector2 target, bool instant)
    {
        SelectedItem = item;
        SelectedItemId = Math.Max(_items.IndexOf(item), 0);
        RefreshDecor();
        MoveTo(target.X, target.Y, instant);
    }

    private int FindNearest()
    {
        var along = NormalizedPosition;
        // Upright lists begin at the top, where the position is 1.
        var share = Horizontal ? along.X : 1 - along.Y;
        if (share <= 0) return 0;
        if (share >= 1) return _items.Count - 1;
        var point = (_snappingPoint ?? Viewport ?? Rect!).Position;
        var nearest = 0;
        for (var index = 1; index < _items.Count; index++)
        {
            if (Vector3.DistanceSquared(_items[index].Position, point) < Vector3.DistanceSquared(_items[nearest].Position, point))
                nearest = index;
        }

        return nearest;
    }

    private void RefreshDecor()
    {
        if (!_hasDecor || _items.Count == 0 || Content is null) return;
        var axis = Horizontal ? 0 : 1;
        var (at, size) = (MathF.Abs(Content.AnchoredPosition[axis]), Seen[axis]);
        var selected = SelectedItem.IsAlive() ? PlaceOf(SelectedItem)[axis] : 0;
        _firstDecor?.SetState(at <= PlaceOf(_items[0])[axis] ? 0 : at > selected ? 2 : 1);
        _secondDecor?.SetState(at >= PlaceOf(_items[^1])[axis] - size ? 0 : selected - size > at ? 2 : 1);
    }
}

/// <summary>Tells at one end of a list what lies beyond: 0 nothing, 1 more cells, 2 the chosen one.</summary>
public class ScrollDecorWidget : Component
{
    private int _state;

    public void SetState(int state)
    {
        if (state == _state) return;
        OnChangeState(state);
        _state = state;
    }

    protected virtual void OnChangeState(int state)
    {
    }
}

public sealed class DropteamScrollDecorWidget : ScrollDecorWidget
{
    [Authored]
    private BaseStyleComponent _style = null!;

    protected override void OnChangeState(int state) => _style.ApplyStyle(state);
}
