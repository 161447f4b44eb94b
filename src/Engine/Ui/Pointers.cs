using System.Numerics;

namespace Engine;

/// <summary>
/// Turns the mouse and touches into events for interface objects, and knows which object is selected. Runs before all updates.
/// </summary>
public sealed class Pointers
{
    /// <summary>Two presses at one place are a double click if no more seconds lie between them.</summary>
    private const double DoubleClickSeconds = 0.3;

    /// <summary>In a frame that took longer nobody could see what his first press has brought.</summary>
    private const float LongestFrame = 0.1f;

    private readonly Runtime _runtime;
    private readonly List<Press> _presses = [];
    private readonly List<Press> _unused = [];
    private readonly List<SceneObject> _hovered = [];
    private readonly List<SceneObject> _nowHovered = [];
    private readonly PointerEvent _hover = new();
    private double _now;
    private Button? _pressedByKey;

    /// <summary>The last press that counted.</summary>
    private (double At, Vector2 Position, SceneObject? Screen) _last = (double.NegativeInfinity, default, null);

    internal Pointers(Runtime runtime) => _runtime = runtime;

    /// <summary>Each press of a finger or of the mouse, wherever it is on the screen.</summary>
    public event Action<Vector2>? Pressed;

    /// <summary>What was clicked, after it has been told.</summary>
    public event Action<SceneObject>? Clicked;

    /// <summary>How many pixels a pressed pointer moves before it drags.</summary>
    public float DragThreshold { get; set; } = 10;

    public SceneObject? Selected { get; private set; }

    /// <summary>The topmost graphic that blocks input at a point.</summary>
    public Graphic? HitTest(Vector2 screenPoint)
    {
        Graphic? found = null;
        var order = int.MinValue;
        foreach (var canvas in _runtime.Tracked<Canvas>())
        {
            if (canvas.Order < order) continue;
            var items = canvas.Items;
            for (var index = items.Length - 1; index >= 0; index--)
            {
                ref readonly var item = ref items[index];
                if (!item.Blocks || item.Graphic.IsDestroyed || !item.Graphic.IsActiveAndEnabled) continue;
                var clip = item.Clip;
                if (screenPoint.X < clip.X || screenPoint.Y < clip.Y || screenPoint.X > clip.Z || screenPoint.Y > clip.W) continue;
                if (!item.Graphic.Rect!.ContainsScreenPoint(screenPoint)) continue;
                (found, order) = (item.Graphic, canvas.Order);
                break;
            }
        }

        return found;
    }

    public void Select(SceneObject? target)
    {
        if (target == Selected) return;
        var old = Selected;
        Selected = target;
        if (old.IsAlive()) Send<IDeselect>(old, static listener => listener.OnDeselect());
        if (target.IsAlive() && Selected == target) Send<ISelect>(target, static listener => listener.OnSelect());
    }

    /// <summary>
    /// For a key that is read in an update. Its press comes in the next frame, before the updates as the mouse's does: some of this
    /// frame's have run, and whoever asks for clicks there would never hear of it.
    /// </summary>
    public void PressByKey(Button button) => _pressedByKey = button;

    internal void Click(SceneObject? clicked, PointerEvent pointer)
    {
        Send<IPointerClick, PointerEvent>(clicked, pointer, static (listener, click) => listener.OnPointerClick(click));
        if (clicked.IsAlive()) Clicked?.Invoke(clicked);
    }

    internal void Update()
    {
        var input = _runtime.Input;
        var pressedByKey = _pressedByKey;
        _pressedByKey = null;
        if (pressedByKey.IsAlive()) pressedByKey.Press();
        _now += Math.Min(_runtime.Clock.UnscaledDeltaTime, LongestFrame);
        if (Selected is not null && (Selected.IsDestroyed || !Selected.ActiveInHierarchy)) Select(null);
        if (input.Touches.Length > 0)
        {
            foreach (var touch in input.Touches)
            {
                Move(
                    touch.FingerId, touch.Position, touch.Phase is TouchPhase.Began,
                    touch.Phase is TouchPhase.Ended or TouchPhase.Canceled);
            }
        }
        else
        {
            // A captured mouse has no place on the screen to press at.
            Move(0, input.MousePosition, input.WasPressed(Key.MouseLeft) && !input.WantsMouseCaptured, !input.IsDown(Key.MouseLeft));
            Hover(input.WantsMouseCaptured ? null : HitTest(input.MousePosition), input.MousePosition);
            if (input.Wheel != Vector2.Zero && Listener<IWheel>(_hover.HitObject) is { } listener)
            {
                _hover.Wheel = input.Wheel;
                Send<IWheel, PointerEvent>(listener, _hover, static (target, pointer) => target.OnWheel(pointer));
            }
        }
    }

    private static SceneObject? Listener<T>(SceneObject? from) where T : class
    {
        for (var at = from?.Transform; at is not null; at = at.Parent)
        {
            foreach (var component in at.SceneObject.Components)
            {
                if (component is T && component.IsActiveAndEnabled) return at.SceneObject;
            }
        }

        return null;
    }

    private static void Send<T>(SceneObject target, Action<T> call) where T : class =>
        Send(target, call, static (T listener, Action<T> send) => send(listener));

    private static void Send<T, TArgument>(SceneObject? target, TArgument argument, Action<T, TArgument> call) where T : class
    {
        if (target.IsGone()) return;
        for (var index = 0; index < target.Components.Length; index++)
        {
            if (target.Components[index] is not T listener || !target.Components[index].Enabled) continue;
            try
            {
                call(listener, argument);
            }
            catch (Exception exception)
            {
                EngineLog.Report(exception);
            }
        }
    }

    /// <summary>The object right below the canvas.</summary>
    private static SceneObject? ScreenOf(SceneObject? hit)
    {
        for (var at = hit?.Transform; at?.Parent is { } parent; at = parent)
        {
            if (parent.SceneObject.GetComponent<Canvas>() is not null) return at.SceneObject;
        }

        return null;
    }

    private void Hover(Graphic? over, Vector2 position)
    {
        _hover.Delta = position - _hover.Position;
        _hover.Position = position;
        _hover.HitObject = over?.SceneObject;
        _nowHovered.Clear();
        for (var at = over?.Transform; at is not null; at = at.Parent) _nowHovered.Add(at.SceneObject);
        for (var index = _hovered.Count - 1; index >= 0; index--)
        {
            if (_nowHovered.Contains(_hovered[index])) continue;
            Send<IPointerExit, PointerEvent>(_hovered[index], _hover, static (listener, pointer) => listener.OnPointerExit(pointer));
            _hovered.RemoveAt(index);
        }

        foreach (var entered in _nowHovered)
        {
            if (_hovered.Contains(entered)) continue;
            _hovered.Add(entered);
            Send<IPointerEnter, PointerEvent>(entered, _hover, static (listener, pointer) => listener.OnPointerEnter(pointer));
        }
    }

    private void Move(int id, Vector2 position, bool isPressed, bool isReleased)
    {
        Press? press = null;
        foreach (var candidate in _presses)
        {
            if (candidate.Event.PointerId == id) press = candidate;
        }

        if (isPressed && press is null) press = Begin(id, position);
        if (press is null) return;
        var pointer = press.Event;
        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
        if (pointer.Delta != Vector2.Zero || isReleased) pointer.HitObject = HitTest(position)?.SceneObject;
        if (!pointer.IsDragging && press.Dragged is not null && Vector2.Distance(position, pointer.PressPosition) > DragThreshold)
        {
            pointer.IsDragging = true;
            // What starts to move was not meant as a click on something else.
            if (press.Pressed != press.Dragged) Release(press, false);
            Send<IBeginDrag, PointerEvent>(press.Dragged, pointer, static (listener, drag) => listener.OnBeginDrag(drag));
        }

        if (pointer.IsDragging && pointer.Delta != Vector2.Zero)
            Send<IDrag, PointerEvent>(press.Dragged, pointer, static (listener, drag) => listener.OnDrag(drag));
        if (isReleased) End(press);
    }

    /// <summary>
    /// Null for the second half of a double click whose first half has opened or closed a screen: nobody meant what lies there now.
    /// </summary>
    private Press? Begin(int id, Vector2 position)
    {
        Pressed?.Invoke(position);
        var graphic = HitTest(position);
        var hit = graphic?.SceneObject;
        var screen = ScreenOf(hit);
        if (screen != _last.Screen && _now - _last.At <= DoubleClickSeconds
            && Vector2.Distance(position, _last.Position) <= DragThreshold)
        {
            return null;
        }

        _last = (_now, position, screen);
        var press = _unused.Count > 0 ? _unused[^1] : new Press();
        if (_unused.Count > 0) _unused.RemoveAt(_unused.Count - 1);
        _presses.Add(press);
        var pointer = press.Event;
        (pointer.PointerId, pointer.Position, pointer.PressPosition, pointer.IsDragging) = (id, position, position, false);
        pointer.HitObject = hit;
        (press.Shape, press.Place) = (graphic?.Rect, graphic?.Rect!.ScreenToLocal(position) ?? default);
        press.Pressed = Listener<IPointerDown>(hit) ?? Listener<IPointerClick>(hit);
        press.Clicked = Listener<IPointerClick>(hit);
        press.Dragged = Listener<IDrag>(hit);
        Select(Listener<ISelect>(hit));
        Send<IPointerDown, PointerEvent>(press.Pressed, pointer, static (listener, down) => listener.OnPointerDown(down));
        return press;
    }

    private void End(Press press)
    {
        var pointer = press.Event;
        Release(press, press.Clicked is not null && (IsMeant(pointer.HitObject) || IsMeant(FindPlace(press))));
        if (pointer.IsDragging) Send<IEndDrag, PointerEvent>(press.Dragged, pointer, static (listener, end) => listener.OnEndDrag(end));
        pointer.IsDragging = false;
        press.Dragged = null;
        press.Shape = null;
        _presses.Remove(press);
        _unused.Add(press);

        bool IsMeant(SceneObject? hit) => Listener<IPointerClick>(hit) == press.Clicked;
    }

    /// <summary>
    /// What lies where the pointer would be if it had gone along with what it pressed: many buttons shrink under it, away from whoever has
    /// pressed their edge.
    /// </summary>
    private SceneObject? FindPlace(Press press)
    {
        if (press.Shape is not { IsDestroyed: false } shape) return null;
        var place = shape.TransformPoint(new Vector3(press.Place, 0));
        return HitTest(new Vector2(place.X, place.Y) + press.Event.Position - press.Event.PressPosition)?.SceneObject;
    }

    private void Release(Press press, bool clicks)
    {
        var clicked = press.Clicked;
        Send<IPointerUp, PointerEvent>(press.Pressed, press.Event, static (listener, up) => listener.OnPointerUp(up));
        press.Pressed = press.Clicked = null;
        if (clicks) Click(clicked, press.Event);
    }

    private sealed class Press
    {
        public PointerEvent Event { get; } = new();

        /// <summary>The graphic that was pressed, and where in its own space.</summary>
        public RectTransform? Shape { get; set; }

        public Vector2 Place { get; set; }

        public SceneObject? Pressed { get; set; }

        public SceneObject? Clicked { get; set; }

        public SceneObject? Dragged { get; set; }
    }
}
