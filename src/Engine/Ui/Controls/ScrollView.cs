using System.Numerics;

namespace Engine;

public enum ScrollMovement
{
    Clamped,

    /// <summary>The content can be pulled over its end and springs back.</summary>
    Elastic,

    Unrestricted,
}

/// <summary>Moves its content behind a window. Override the drag steps for scrolling with a will of its own.</summary>
public class ScrollView : Component, IPointerDown, IBeginDrag, IDrag, IEndDrag, IWheel
{
    private Vector2 _velocity;
    private Vector2 _dragStart;
    private Vector2 _contentStart;
    private Vector2 _lastPosition;
    private bool _isDragging;

    /// <summary>The list around this one that a drag moves in its place.</summary>
    private ScrollView? _outer;

    public RectTransform? Content;

    /// <summary>The seen window; the own rectangle where none is named.</summary>
    public RectTransform? Viewport;

    public bool Horizontal = true;

    public bool Vertical = true;

    public ScrollMovement Movement = ScrollMovement.Elastic;

    /// <summary>Seconds that springing back takes, about.</summary>
    public float Elasticity = 0.1f;

    public bool HasInertia = true;

    /// <summary>The share of its speed that moving content keeps after a second.</summary>
    public float Deceleration = 0.135f;

    /// <summary>What a notch of the wheel moves: half a large card, or a whole small one.</summary>
    public float WheelStep = 120;

    public AuthoredEvent<Vector2> Changed = new();

    public Vector2 Velocity
    {
        get => _velocity;
        set => _velocity = value;
    }

    /// <summary>(0, 0) shows the content's lower left corner, (1, 1) its upper right.</summary>
    public Vector2 NormalizedPosition
    {
        get
        {
            var (hidden, below) = Extent();
            return new Vector2(Share(0), Share(1));

            float Share(int axis) => hidden[axis] <= 0.01f ? (below[axis] > 0 ? 1 : 0) : Math.Clamp(below[axis] / hidden[axis], 0, 1);
        }

        set
        {
            if (Content is null) return;
            Stop();
            var (hidden, below) = Extent();
            var move = below - (value * Vector2.Max(hidden, Vector2.Zero));
            MoveContent(Content.AnchoredPosition + move);
        }
    }

    /// <summary>The share of the content that is seen, along each axis: 1 where all of it is.</summary>
    public Vector2 ShownShare
    {
        get
        {
            var (min, max) = ContentBounds();
            return Vector2.Clamp(Window.Size / Vector2.Max(max - min, Vector2.One), Vector2.Zero, Vector2.One);
        }
    }

    private RectTransform Window => Viewport ?? Rect!;

    public void Stop() => _velocity = Vector2.Zero;

    public virtual void OnPointerDown(PointerEvent pointer) => Stop();

    public virtual void OnBeginDrag(PointerEvent pointer)
    {
        if (!IsActiveAndEnabled || Content is null) return;
        _outer = FindOuter(pointer, static (_, drag) => drag.Position - drag.PressPosition);
        if (_outer is not null)
        {
            _outer.OnBeginDrag(pointer);
            return;
        }

        _isDragging = true;
        _dragStart = Window.ScreenToLocal(pointer.PressPosition);
        _contentStart = Content.AnchoredPosition;
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (_outer is not null) _outer.OnDrag(pointer);
        if (!_isDragging || Content is null) return;
        var wanted = _contentStart + Free(Window.ScreenToLocal(pointer.Position) - _dragStart);
        var beyond = Beyond(wanted - Content.AnchoredPosition);
        if (Movement == ScrollMovement.Clamped) wanted += beyond;
        else if (Movement == ScrollMovement.Elastic) wanted += beyond - Rubber(beyond);
        MoveContent(wanted);
    }

    public virtual void OnEndDrag(PointerEvent pointer)
    {
        _isDragging = false;
        _outer?.OnEndDrag(pointer);
        _outer = null;
    }

    public virtual void OnWheel(PointerEvent pointer)
    {
        if (!IsActiveAndEnabled || Content is null) return;
        if (FindOuter(pointer, static (view, wheel) => view.WheelWay(wheel)) is { } outer)
        {
            outer.OnWheel(pointer);
            return;
        }

        var wanted = Content.AnchoredPosition + WheelWay(pointer);
        MoveContent(wanted + Beyond(wanted - Content.AnchoredPosition));
    }

    protected virtual void MoveContent(Vector2 position)
    {
        if (Content is null || position == Content.AnchoredPosition) return;
        Content.AnchoredPosition = position;
        Changed.Invoke(NormalizedPosition);
    }

    protected override void OnLateUpdate()
    {
        if (Content is null) return;
        var seconds = Clock.UnscaledDeltaTime;
        if (seconds <= 0) return;
        var beyond = Movement == ScrollMovement.Unrestricted ? Vector2.Zero : Beyond(Vector2.Zero);
        if (_isDragging)
        {
            if (HasInertia)
                _velocity = Vector2.Lerp(_velocity, (Content.AnchoredPosition - _lastPosition) / seconds, Math.Min(seconds * 10, 1));
        }
        else if (beyond.Length() > 0.5f && Movement == ScrollMovement.Elastic)
        {
            _velocity = Vector2.Zero;
            MoveContent(Content.AnchoredPosition + (beyond * (1 - MathF.Exp(-seconds / MathF.Max(Elasticity, 0.001f)))));
        }
        else if (beyond != Vector2.Zero)
        {
            MoveContent(Content.AnchoredPosition + beyond);
        }
        else if (_velocity != Vector2.Zero)
        {
            _velocity = HasInertia ? _velocity * MathF.Pow(Deceleration, seconds) : Vector2.Zero;
            if (_velocity.Length() < 1) _velocity = Vector2.Zero;
            var wanted = Content.AnchoredPosition + (_velocity * seconds);
            if (Movement == ScrollMovement.Clamped) wanted += Beyond(wanted - Content.AnchoredPosition);
            MoveContent(wanted);
        }

        _lastPosition = Content.AnchoredPosition;
    }

    protected override void OnDisabled()
    {
        _isDragging = false;
        Stop();
    }

    /// <summary>Where this list can't go that way: the next one around it that can.</summary>
    private ScrollView? FindOuter(PointerEvent pointer, Func<ScrollView, PointerEvent, Vector2> way)
    {
        if (CanMove(way(this, pointer))) return null;
        for (var at = Transform.Parent; at is not null; at = at.Parent)
        {
            if (at.SceneObject.GetComponent<ScrollView>() is { IsActiveAndEnabled: true, Content: not null } outer
                && outer.CanMove(way(outer, pointer)))
            {
                return outer;
            }
        }

        return null;
    }

    /// <summary>Towards oneself and to the right is onwards. A list that only goes sideways does so with the plain wheel, too.</summary>
    private Vector2 WheelWay(PointerEvent pointer)
    {
        var (sideways, away) = (pointer.Wheel.X, pointer.Wheel.Y);
        return Free(new Vector2(Vertical ? sideways : sideways + away, -away) * WheelStep);
    }

    private bool CanMove(Vector2 way)
    {
        var axis = MathF.Abs(way.X) > MathF.Abs(way.Y) ? 0 : 1;
        if (axis == 0 ? !Horizontal : !Vertical) return false;
        var (hidden, below) = Extent();
        return (way[axis] > 0 ? below[axis] : hidden[axis] - below[axis]) > 0.5f;
    }

    private Vector2 Free(Vector2 move) => new(Horizontal ? move.X : 0, Vertical ? move.Y : 0);

    /// <summary>Moves less the further the content is pulled over its end.</summary>
    private Vector2 Rubber(Vector2 beyond)
    {
        var size = Window.Size;
        return new Vector2(Soft(beyond.X, size.X), Soft(beyond.Y, size.Y));

        static float Soft(float way, float size) =>
            size <= 0 ? 0 : (1 - (1 / ((MathF.Abs(way) * 0.55f / size) + 1))) * size * MathF.Sign(way);
    }

    /// <summary>How much content is hidden in all, and how much of it below and left of the window.</summary>
    private (Vector2 Hidden, Vector2 Below) Extent()
    {
        var (min, max) = ContentBounds();
        return (max - min - Window.Size, Window.Min - min);
    }

    private (Vector2 Min, Vector2 Max) ContentBounds()
    {
        if (Content is null) return default;
        Span<Vector3> corners = stackalloc Vector3[4];
        Content.GetWorldCorners(corners);
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var corner in corners)
        {
            var local = Window.InverseTransformPoint(corner);
            min = Vector2.Min(min, new Vector2(local.X, local.Y));
            max = Vector2.Max(max, new Vector2(local.X, local.Y));
        }

        return (min, max);
    }

    /// <summary>The way back to a place without a gap, if the content were moved by so much.</summary>
    private Vector2 Beyond(Vector2 move)
    {
        var (min, max) = ContentBounds();
        var (windowMin, windowMax) = (Window.Min, Window.Max);
        var back = Vector2.Zero;
        for (var axis = 0; axis < 2; axis++)
        {
            if (axis == 0 ? !Horizontal : !Vertical) continue;
            var (low, high) = (min[axis] + move[axis], max[axis] + move[axis]);
            // Content smaller than the window sticks to its left or upper edge.
            var isSmall = high - low < windowMax[axis] - windowMin[axis];
            if (isSmall ? axis == 0 : low > windowMin[axis]) back[axis] = windowMin[axis] - low;
            else if (isSmall || high < windowMax[axis]) back[axis] = windowMax[axis] - high;
        }

        return back;
    }
}
