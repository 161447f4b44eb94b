namespace Engine;

public enum ControlState
{
    Normal,
    Highlighted,
    Pressed,
    Selected,
    Disabled,
}

/// <summary>The colours that a control multiplies its graphic with, one for each state.</summary>
public sealed class ControlColors
{
    public Color Normal = Color.White;

    /// <summary>Lighter, as far as the graphic's own colour leaves room for that.</summary>
    public Color Highlighted = new(1.25f, 1.25f, 1.25f, 1.25f);

    public Color Pressed = new(0.78f, 0.78f, 0.78f);
    public Color Selected = new(0.96f, 0.96f, 0.96f);
    public Color Disabled = new(0.78f, 0.78f, 0.78f, 0.5f);

    /// <summary>Seconds of real time.</summary>
    public float FadeTime = 0.1f;

    public Color this[ControlState state] => state switch
    {
        ControlState.Highlighted => Highlighted,
        ControlState.Pressed => Pressed,
        ControlState.Selected => Selected,
        ControlState.Disabled => Disabled,
        _ => Normal,
    };
}

/// <summary>Base of what a person presses, drags or types into.</summary>
public abstract class Control : Component, IPointerDown, IPointerUp, IPointerEnter, IPointerExit, ISelect, IDeselect
{
    /// <summary>Seconds for which a key presses it.</summary>
    private const double KeyPress = 0.12;

    private bool _interactable = true;
    private bool _isOver;
    private bool _isPressed;
    private bool _isSelected;
    private double _keyPressEnd;

    /// <summary>Shows the state by its tint; the graphic on the same object where none is named.</summary>
    public Graphic? TargetGraphic;

    public ControlColors Colors = new();

    [Authored]
    public bool Interactable
    {
        get => _interactable;
        set => _interactable = value;
    }

    /// <summary>Its own switch and those of all groups above it.</summary>
    public bool IsInteractable
    {
        get
        {
            if (!_interactable) return false;
            for (var at = Transform; at is not null; at = at.Parent)
            {
                if (at.SceneObject.GetComponent<CanvasGroup>() is not { Enabled: true } group) continue;
                if (!group.Interactable) return false;
                if (group.IgnoresParents) return true;
            }

            return true;
        }
    }

    public ControlState State => !IsInteractable ? ControlState.Disabled
        : _isPressed || Clock.UnscaledTime < _keyPressEnd ? ControlState.Pressed
        : _isOver ? ControlState.Highlighted
        : _isSelected ? ControlState.Selected : ControlState.Normal;

    public virtual void OnPointerDown(PointerEvent pointer) => _isPressed = true;

    public virtual void OnPointerUp(PointerEvent pointer) => _isPressed = false;

    public virtual void OnPointerEnter(PointerEvent pointer) => _isOver = true;

    public virtual void OnPointerExit(PointerEvent pointer) => _isOver = false;

    public virtual void OnSelect() => _isSelected = true;

    public virtual void OnDeselect() => _isSelected = false;

    public void Select() => Runtime.Pointers.Select(SceneObject);

    /// <summary>Lets it look as under a pointer for a moment.</summary>
    protected void ShowKeyPress() => _keyPressEnd = Clock.UnscaledTime + KeyPress;

    protected override void OnEnabled()
    {
        TargetGraphic ??= GetComponent<Graphic>();
        if (TargetGraphic is not null) TargetGraphic.Tint = Colors[State];
    }

    protected override void OnLateUpdate()
    {
        if (TargetGraphic is not { } graphic) return;
        var wanted = Colors[State];
        if (graphic.Tint == wanted) return;
        var step = Colors.FadeTime <= 0 ? 1 : Clock.UnscaledDeltaTime / Colors.FadeTime;
        var (tint, goal) = (graphic.Tint.ToVector(), wanted.ToVector());
        var way = goal - tint;
        graphic.Tint = way.Length() <= step ? wanted : Color.FromVector(tint + (way * (step / way.Length())));
    }

    protected override void OnDisabled()
    {
        _isOver = _isPressed = _isSelected = false;
        _keyPressEnd = 0;
    }
}
