using Client.View;
using Engine;

namespace ReactiveBindings;

/// <summary>Switches its own object on and off, and so watches from the object's beginning to its end.</summary>
public sealed class ActivationApplicator : BooleanApplicator
{
    /// <summary>The item that it belongs to is another one now.</summary>
    internal void Reconnect() => Connect();

    protected override void OnCreated() => Connect();

    protected override void OnEnabled()
    {
    }

    protected override void OnDisabled()
    {
    }

    protected override void OnDestroyed() => Disconnect();

    protected override void Show(bool value) => SceneObject.Active = value;
}

/// <summary>Switches another object on and off.</summary>
public sealed class GameObjectActiveApplicator : BooleanApplicator
{
    [Authored]
    private SceneObject _target = null!;

    protected override void Show(bool value) => _target.Active = value;
}

public sealed class InteractableApplicator : BooleanApplicator
{
    private Control? _selectable;

    protected override void Show(bool value)
    {
        if ((_selectable ??= GetComponent<Control>()) is { } control) control.Interactable = value;
    }
}

/// <summary>Shows the picture of that number in a style.</summary>
public sealed class ImageSpriteApplicator : IntegerApplicator
{
    [Authored]
    private Image? _image;

    [Authored]
    private SpriteStyle _spriteStyle = null!;

    protected override void Apply(int value) => (_image ??= GetComponent<Image>()!).Sprite = _spriteStyle[value].Value.Sprite;
}

/// <summary>Colours a graphic with the colour of that number in a style.</summary>
public sealed class GraphicColorApplicator : IntegerApplicator
{
    [Authored]
    private Graphic? _graphic;

    [Authored]
    private ColorStyle _style = null!;

    protected override void Apply(int value) => (_graphic ??= GetComponent<Graphic>()!).Color = _style[value].Value;
}

/// <summary>Gives a group of elements the state of that number.</summary>
public sealed class StateApplicator : IntegerApplicator
{
    [Authored]
    private StateStyleComponent? _state;

    protected override void Apply(int value) => (_state ??= GetComponent<StateStyleComponent>()!).ApplyStyle(value);
}

public sealed class SliderValueApplicator : FloatApplicator
{
    [Authored]
    private Slider? _target;

    protected override void Apply(float value) => (_target ??= GetComponent<Slider>()!).Value = value;
}

public enum Axis
{
    Horizontal,
    Vertical,
}

public sealed class RectTransformPivotApplicator : FloatApplicator
{
    [Authored]
    private Axis _axis;

    protected override void Apply(float value)
    {
        var pivot = Rect!.Pivot;
        pivot[(int)_axis] = value;
        Rect.Pivot = pivot;
    }
}

public sealed class RectTransformSizeApplicator : FloatApplicator
{
    [Authored]
    private Axis _axis;

    protected override void Apply(float value) => Rect!.SetSizeAlong((int)_axis, value);
}
