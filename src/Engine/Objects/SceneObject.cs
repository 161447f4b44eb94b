using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// A named thing in a scene: a transform, further components and children. The same class serves as a template: a tree that is in
/// no scene, whose components never run, and of which <see cref="Instantiate(Transform?, bool)"/> makes living copies.
/// </summary>
public sealed class SceneObject : EngineObject
{
    private readonly List<Component> _components = new(4);
    private bool _active = true;
    private int _layer;

    /// <summary>Creates an object in the given parent's scene, or as a root of the active scene.</summary>
    public SceneObject(string name, Transform? parent = null) : this(name)
    {
        if (parent is { SceneObject.IsTemplate: true }) Transform.SetParent(parent, false);
        else EnterScene(parent?.SceneObject.Scene ?? Runtime.Current.Scenes.Active, parent, false);
    }

    public SceneObject(string name, Scene scene) : this(name) => EnterScene(scene, null, false);

    private SceneObject(string name)
    {
        Name = name;
        Transform = new Transform();
        Transform.AttachTo(this);
        _components.Add(Transform);
    }

    public Transform Transform { get; private set; }

    /// <summary>The rectangle of an object on a canvas; null for others.</summary>
    public RectTransform? Rect => Transform as RectTransform;

    public ReadOnlySpan<Component> Components => CollectionsMarshal.AsSpan(_components);

    /// <summary>Null for templates.</summary>
    public Scene? Scene { get; private set; }

    public Runtime Runtime => Scene?.Runtime ?? Runtime.Current;

    public bool IsTemplate => Scene is null;

    /// <summary>From 0 to 31; cameras and physics queries choose layers by bit mask.</summary>
    public int Layer
    {
        get => _layer;
        set =>
            _layer = value is >= 0 and < 32
                ? value
                : throw new ArgumentOutOfRangeException(nameof(value), value, "Layers go from 0 to 31.");
    }

    /// <summary>This object's own switch. It takes effect only while all parents are on as well.</summary>
    public bool Active
    {
        get => _active;
        set
        {
            if (_active == value) return;
            _active = value;
            RefreshActivity();
        }
    }

    public bool ActiveInHierarchy { get; private set; }

    /// <summary>A template that no scene shows: content readers and tools fill it, then instantiate it.</summary>
    public static SceneObject CreateTemplate(string name) => new(name);

    public T AddComponent<T>() where T : Component => (T)AddComponent(typeof(T));

    public Component AddComponent(Type type)
    {
        ObjectDisposedException.ThrowIf(IsDestroyed, this);
        var component = (Component)Activator.CreateInstance(type)!;
        Attach(component);
        if (!IsTemplate) Bring([component]);
        return component;
    }

    public T? GetComponent<T>() where T : class
    {
        foreach (var component in _components)
        {
            if (component is T found) return found;
        }

        return null;
    }

    public Component? GetComponent(Type type)
    {
        foreach (var component in _components)
        {
            if (type.IsInstanceOfType(component)) return component;
        }

        return null;
    }

    /// <summary>The first match on this object or below it, depth first.</summary>
    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy) return null;
        if (GetComponent<T>() is { } own) return own;
        foreach (var child in Transform.Children)
        {
            if (child.SceneObject.GetComponentInChildren<T>(includeInactive) is { } found) return found;
        }

        return null;
    }

    public List<T> GetComponentsInChildren<T>(bool includeInactive = false) where T : class
    {
        var results = new List<T>();
        GetComponentsInChildren(includeInactive, results);
        return results;
    }

    /// <summary>Appends all matches on this object and below it, depth first.</summary>
    public void GetComponentsInChildren<T>(bool includeInactive, List<T> results) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy) return;
        foreach (var component in _components)
        {
            if (component is T found) results.Add(found);
        }

        foreach (var child in Transform.Children) child.SceneObject.GetComponentsInChildren(includeInactive, results);
    }

    /// <summary>The first match on this object or the nearest parent that has one.</summary>
    public T? GetComponentInParent<T>(bool includeInactive = false) where T : class
    {
        for (var at = Transform; at is not null; at = at.Parent)
        {
            if ((includeInactive || at.SceneObject.ActiveInHierarchy) && at.SceneObject.GetComponent<T>() is { } found) return found;
        }

        return null;
    }

    /// <summary>
    /// Makes a living copy of this object and everything below it. References inside the copy point into the copy.
    /// </summary>
    public SceneObject Instantiate(Transform? parent = null, bool keepWorldPlacement = false) =>
        InstantiateIn(parent?.SceneObject.Scene ?? Runtime.Current.Scenes.Active, parent, keepWorldPlacement);

    public SceneObject Instantiate(Scene scene) => InstantiateIn(scene, null, false);

    public SceneObject Instantiate(System.Numerics.Vector3 position, System.Numerics.Quaternion rotation, Transform? parent = null)
    {
        var copy = Cloner.Clone(this);
        copy.Transform.LocalPosition = position;
        copy.Transform.LocalRotation = rotation;
        copy.EnterScene(parent?.SceneObject.Scene ?? Runtime.Current.Scenes.Active, parent, true);
        return copy;
    }

    /// <summary>Keeps this root object when other scenes replace the one it was made in.</summary>
    public void KeepAcrossScenes()
    {
        if (Transform.Parent is not null) Transform.SetParent(null, true);
        MoveToScene(Runtime.Scenes.Persistent);
    }

    public void MoveToScene(Scene scene)
    {
        if (Transform.Parent is not null)
            throw new InvalidOperationException($"Only root objects change scenes, and \"{Name}\" has a parent.");
        if (Scene == scene) return;
        Scene?.RemoveRoot(this);
        scene.AddRoot(this);
        SetScene(scene);
        RefreshActivity();
    }

    /// <summary>Ends this object and everything below it at the end of the frame, or after a delay in scaled seconds.</summary>
    public void Destroy(float delay = 0)
    {
        if (IsDestroyed) return;
        if (IsTemplate) DestroyNow();
        else Runtime.DestroyLater(this, delay);
    }

    public void DestroyNow()
    {
        if (IsDestroyed) return;
        _active = false;
        RefreshActivity();
        End();
        Transform.LeaveParent();
        Scene?.RemoveRoot(this);
    }

    internal static SceneObject CreateClone(SceneObject original) =>
        new(original.Name) { _active = original._active, _layer = original._layer };

    /// <summary>Puts a component on the object without running any of its steps.</summary>
    internal void Attach(Component component)
    {
        component.AttachTo(this);
        if (component is Transform placement)
        {
            if (component is not RectTransform || Transform is RectTransform)
                throw new InvalidOperationException($"\"{Name}\" has a {Transform.GetType().Name} already.");
            var old = Transform;
            placement.TakeOver(old);
            Transform = placement;
            _components[0] = placement;
            old.MarkDestroyed();
            return;
        }

        _components.Add(component);
    }

    internal void EnterScene(Scene scene, Transform? parent, bool keepWorldPlacement)
    {
        if (parent is null) scene.AddRoot(this);
        else Transform.SetParent(parent, keepWorldPlacement);
        SetScene(scene);
        SetActivity();
        var all = new List<Component>();
        Collect(all);
        Bring(all);
    }

    internal void Remove(Component component)
    {
        if (component is Transform) throw new InvalidOperationException("A transform ends with its object.");
        SwitchOff(component);
        Finish(component);
        _components.Remove(component);
    }

    /// <summary>Tells the component when it went on or off; does nothing where that is known already.</summary>
    internal void RefreshSwitch(Component component)
    {
        var shouldBeOn = component.Enabled && ActiveInHierarchy && component.Is(ComponentLife.Created) && !component.IsDestroyed;
        if (shouldBeOn == component.Is(ComponentLife.On)) return;
        if (!shouldBeOn)
        {
            SwitchOff(component);
            return;
        }

        component.Life |= ComponentLife.On;
        Runtime.Steps.Add(component);
        component.Run(Step.Enabled);
    }

    /// <summary>Call after the parent or the own switch changed.</summary>
    internal void RefreshActivity()
    {
        // It may also have left a tree that is just being switched, before its own turn. Its transform, the first to hear, tells.
        if (SetActivity() || Transform.Is(ComponentLife.On) != ActiveInHierarchy) RefreshSwitches();
    }

    internal void SetScene(Scene? scene)
    {
        Scene = scene;
        if (Transform is RectTransform rect) scene?.Runtime.Layout.Queue(rect);
        foreach (var child in Transform.Children) child.SceneObject.SetScene(scene);
    }

    private SceneObject InstantiateIn(Scene scene, Transform? parent, bool keepWorldPlacement)
    {
        ObjectDisposedException.ThrowIf(IsDestroyed, this);
        var copy = Cloner.Clone(this);
        if (parent is { SceneObject.IsTemplate: true }) copy.Transform.SetParent(parent, keepWorldPlacement);
        else copy.EnterScene(scene, parent, keepWorldPlacement);
        return copy;
    }

    private static void Bring(List<Component> components)
    {
        foreach (var component in components)
        {
            if (component.IsDestroyed || component.Is(ComponentLife.Created)) continue;
            component.Life |= ComponentLife.Created;
            component.Run(Step.Created);
        }

        foreach (var component in components)
        {
            if (!component.IsDestroyed) component.SceneObject.RefreshSwitch(component);
        }
    }

    private void Collect(List<Component> all)
    {
        all.AddRange(_components);
        foreach (var child in Transform.Children) child.SceneObject.Collect(all);
    }

    /// <summary>Whether anything has changed.</summary>
    private bool SetActivity()
    {
        var now = _active && Scene is not null && (Transform.Parent is null || Transform.Parent.SceneObject.ActiveInHierarchy);
        if (now == ActiveInHierarchy) return false;
        ActiveInHierarchy = now;
        // The layout around it gains or loses a member.
        if (Transform.Parent is RectTransform { HasLayout: true } parent) Runtime.Layout.Mark(parent);
        foreach (var child in Transform.Children) child.SceneObject.SetActivity();
        return true;
    }

    private void RefreshSwitches()
    {
        // By index: a step may add or remove components and children. Whoever comes up to the place of one that left has yet to hear.
        for (var index = 0; index < _components.Count;)
        {
            var component = _components[index];
            RefreshSwitch(component);
            if (index < _components.Count && _components[index] == component) index++;
        }

        for (var index = 0; index < Transform.ChildCount;)
        {
            var child = Transform.GetChild(index);
            child.SceneObject.RefreshSwitches();
            if (index < Transform.ChildCount && Transform.GetChild(index) == child) index++;
        }
    }

    private void SwitchOff(Component component)
    {
        if (!component.Is(ComponentLife.On)) return;
        component.Life &= ~ComponentLife.On;
        Runtime.Steps.Remove(component);
        component.Run(Step.Disabled);
    }

    private void End()
    {
        for (var index = _components.Count - 1; index >= 0; index--)
        {
            if (index < _components.Count) Finish(_components[index]);
        }

        for (var index = Transform.ChildCount - 1; index >= 0; index--)
        {
            if (index < Transform.ChildCount) Transform.GetChild(index).SceneObject.End();
        }

        IsDestroyed = true;
    }

    private static void Finish(Component component)
    {
        if (component.IsDestroyed) return;
        if (component.Is(ComponentLife.Created)) component.Run(Step.Destroyed);
        component.MarkDestroyed();
    }
}
