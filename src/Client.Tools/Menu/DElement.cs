using Engine;

namespace Client.Tools;

/// <summary>
/// A piece of a developers' menu. A menu is written as calls on the piece that holds the next one: each creates an element below it and
/// answers that, so that it can be filled or changed at once.
/// </summary>
public abstract class DElement(SceneObject template, SceneObject? parent)
{
    public SceneObject Self { get; } = template.Instantiate(parent?.Transform);

    /// <summary>Where its own elements go.</summary>
    public virtual SceneObject Root => Self;

    public static DMenuResources Prefabs => DMenuResources.Instance;

    /// <summary>The first active object of this name on or below another; that itself where there is none.</summary>
    public static SceneObject GetRoot(SceneObject self, string name) => self.Transform.FindActive(name)?.SceneObject ?? self;

    /// <summary>A part of a template, by its name.</summary>
    public static T? GetChild<T>(SceneObject self, string name) where T : class =>
        self.Transform.FindActive(name)?.SceneObject.GetComponent<T>();

    public SceneObject GetChild(string name) => GetRoot(Self, name);

    public DLabel Label(string text) => new DLabel(Root).SetText(text);

    public DToggle Toggle(string label, bool initialValue, Action<bool> action) => new(Root, label, initialValue, action);

    public DButton Button(string? label, Action? action) => new DButton(Root).SetText(label).SetAction(action);

    public DSlider Slider(string label, float value, float min, float max, Action<float> action) =>
        new(Root, label, value, min, max, action);

    /// <param name="step">Holds from the first change on.</param>
    public DSlider Slider(string label, float value, float min, float max, float step, Action<float> action) =>
        Slider(label, value, min, max, action).StepValue(step);

    public DList List(Action<DList>? content = null) => new DList(Root).Content(content);

    public DTableValue TableValue(string name, string value) => new DTableValue(Root).SetValue(name, value);

    public DHorizontal Horizontal() => new(Root);

    public DVertical Vertical() => new(Root);

    public DGrid Grid() => new(Root);

    /// <summary>What is not above 0 stays as it is.</summary>
    protected static void SetSize(RectTransform rect, float width, float height)
    {
        var element = rect.GetComponent<LayoutElement>();
        if (width > 0)
        {
            if (element is not null) element.PreferredWidth = width;
            rect.SetSizeAlong(0, width);
        }

        if (height <= 0) return;
        if (element is not null) element.PreferredHeight = height;
        rect.SetSizeAlong(1, height);
    }

    /// <param name="start">Gets the pointer's position, as <paramref name="now"/> does.</param>
    protected static void MakeDraggable(RectTransform trigger, Action<System.Numerics.Vector2> start, Action<System.Numerics.Vector2> now)
    {
        var drag = trigger.AddComponent<DragTrigger>();
        (drag.Start, drag.Now) = (start, now);
    }
}

/// <summary>Tells what the pointer drags its object by.</summary>
public sealed class DragTrigger : Component, IBeginDrag, IDrag, IEndDrag
{
    [NotAuthored]
    public Action<System.Numerics.Vector2>? Start;

    [NotAuthored]
    public Action<System.Numerics.Vector2>? Now;

    [NotAuthored]
    public Action? End;

    public void OnBeginDrag(PointerEvent pointer) => Start?.Invoke(pointer.Position);

    public void OnDrag(PointerEvent pointer) => Now?.Invoke(pointer.Position);

    public void OnEndDrag(PointerEvent pointer) => End?.Invoke();
}
